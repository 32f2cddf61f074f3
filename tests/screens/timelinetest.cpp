/*
 * Builds a small QML scene with four animated properties, moves the timeline's current frame and
 * reads the properties back. init() makes a new scene for each test function and each data row, so
 * a changed goal, frame or switch does not reach the next one. The engine is shared, and
 * Timeline::registerTypes() runs once before the first scene is parsed.
 */
#include "timeline.h"

#include <QColor>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QTest>

#include <memory>

// The keyframes of size are written in the order 80, 20, 40, so they have to be sorted by frame
// before use. Its initial 7 is no keyframe's value, which tells an untouched property from an
// animated one. The keyframe at 80 is bound to goal, so a test can change it while the scene runs.
static const char scene[] = R"(
import QtQml 2.15
import QtQuick 2.15
import QtQuick.Timeline 1.0

QtObject {
    id: root

    property real size: 7
    property real eased: 0
    property color tint: "red"
    property bool shown: true
    property real goal: 300

    property Timeline timeline: Timeline {
        enabled: true

        KeyframeGroup {
            target: root; property: "size"
            Keyframe { frame: 80; value: root.goal }
            Keyframe { frame: 20; value: 100 }
            Keyframe { frame: 40; value: 200 }
        }
        KeyframeGroup {
            target: root; property: "eased"
            Keyframe { frame: 0; value: 0; easing.type: Easing.OutExpo }
            Keyframe { frame: 100; value: 100; easing.type: Easing.InQuad }
        }
        KeyframeGroup {
            target: root; property: "tint"
            Keyframe { frame: 0; value: "#00000000" }
            Keyframe { frame: 100; value: "#c8006400" }
        }
        KeyframeGroup {
            target: root; property: "shown"
            Keyframe { frame: 10; value: false }
            Keyframe { frame: 60; value: true }
        }
    }
})";

class TimelineTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { Timeline::registerTypes(); }
    void init();
    void valueAtFrame_data();
    void valueAtFrame();
    void followsAKeyframeThatChanges();
    void leavesPropertiesAloneWhileDisabled();

private:
    // Declared before m_root, so that it is destroyed after the objects it created.
    QQmlEngine m_engine;
    std::unique_ptr<QObject> m_root;
    // Belongs to the scene in m_root, so init() fetches it anew after each build.
    QObject *m_timeline = nullptr;
};

void TimelineTest::init()
{
    QQmlComponent component(&m_engine);
    component.setData(scene, {});
    m_root.reset(component.create());
    // Leaves the function when the scene cannot be built, before the next line would use a null
    // root.
    QVERIFY2(m_root, qPrintable(component.errorString()));
    m_timeline = m_root->property("timeline").value<QObject *>();
}

void TimelineTest::valueAtFrame_data()
{
    QTest::addColumn<int>("frame");
    QTest::addColumn<QByteArray>("property");
    QTest::addColumn<QString>("value");

    QTest::newRow("before the first keyframe") << 0 << QByteArray("size") << "100";
    QTest::newRow("between two") << 30 << QByteArray("size") << "150";
    QTest::newRow("on one") << 40 << QByteArray("size") << "200";
    // A quarter of the way from 200 at frame 40 to 300 at frame 80: 200 + 100 / 4 = 225.
    QTest::newRow("towards one that is written earlier") << 50 << QByteArray("size") << "225";
    QTest::newRow("after the last") << 100 << QByteArray("size") << "300";
    // InQuad at half the way gives 0.5 * 0.5 = 0.25, hence 25. OutExpo, which stands at the
    // keyframe behind, would give about 97.
    QTest::newRow("easing of the keyframe ahead") << 50 << QByteArray("eased") << "25";
    // Each channel runs by itself: opacity c8 (200) is halved to 64 (100), green 64 (100) to 32
    // (50).
    QTest::newRow("colour with its opacity") << 50 << QByteArray("tint") << "#64003200";
    // A bool has no values in between, so the false of frame 10 holds until frame 60 is reached.
    QTest::newRow("switch before its frame") << 59 << QByteArray("shown") << "false";
    QTest::newRow("switch at its frame") << 60 << QByteArray("shown") << "true";
}

void TimelineTest::valueAtFrame()
{
    QFETCH(int, frame);
    QFETCH(QByteArray, property);
    QFETCH(QString, value);

    m_timeline->setProperty("currentFrame", frame);
    // Comparing as text lets one column hold numbers, colours and switches.
    QCOMPARE(m_root->property(property).toString(), value);
}

void TimelineTest::followsAKeyframeThatChanges()
{
    m_timeline->setProperty("currentFrame", 60);
    m_root->setProperty("goal", 400);
    // Frame 60 is halfway between 200 at 40 and the goal at 80, so size goes from 250 to 300. The
    // frame is not set again; the new goal alone has to bring this about.
    QCOMPARE(m_root->property("size").toReal(), 300);
}

void TimelineTest::leavesPropertiesAloneWhileDisabled()
{
    m_timeline->setProperty("currentFrame", 30);
    m_timeline->setProperty("enabled", false);
    m_timeline->setProperty("currentFrame", 80);
    m_root->setProperty("goal", 400);
    // Size was 150 at frame 30. Disabling has to bring back the value from before the animation,
    // not just stop at the last one.
    QCOMPARE(m_root->property("size").toReal(), 7);

    m_timeline->setProperty("enabled", true);
    // Both the frame and the goal changed while the timeline was off, and enabling it has to take
    // up both.
    QCOMPARE(m_root->property("size").toReal(), 400);
}

QTEST_GUILESS_MAIN(TimelineTest)
#include "timelinetest.moc"
