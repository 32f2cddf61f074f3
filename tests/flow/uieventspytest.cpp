/*
 * Sends mouse clicks and key strokes to a real Qt Quick window while a UIEventSpy filters the
 * events of the application. The window is made once and shared by the tests; init() empties its
 * text field and installs a new spy. A scan is typed as single keys with Return at the end. The
 * tests then check which signal carries the code, and in part what still reached the window.
 */
#include "uieventspy.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>
#include <QSignalSpy>
#include <QTest>

/// A guest touches a real screen, and a scanner types between the touches.
class UIEventSpyTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void init();
    void sendsCodeWhereModeSays_data();
    void sendsCodeWhereModeSays();
    void countsDoubleReadOnce();
    void staysOffUntilSwitchedOn();
    void keepsCodesOutOfLog();
    void returnsFromAdminCard();
    void quitsOnlyByItsChord();

private:
    void touch() { QTest::mouseClick(m_window.get(), Qt::LeftButton, {}, {50, 50}); }
    void scan(const QByteArray &code);
    QString typed() const { return m_window->property("typed").toString(); }

    // Declared before the window and so destroyed after it, because the engine must outlive what
    // it created.
    QQmlEngine m_engine;
    std::unique_ptr<QQuickWindow> m_window;
    std::unique_ptr<UIEventSpy> m_spy;
};

void UIEventSpyTest::initTestCase()
{
    QQmlComponent screen(&m_engine);
    screen.setData(R"(
        import QtQuick 2.15
        import QtQuick.Window 2.15
        Window {
            width: 200
            height: 200
            visible: true
            property alias typed: input.text
            property bool released: false
            TextInput { id: input; anchors.fill: parent; focus: true; Keys.onReleased: released = true }
        }
    )",
                   {});
    // Stays null when the QML doesn't load, and the next check then prints the reason.
    m_window.reset(qobject_cast<QQuickWindow *>(screen.create()));
    QVERIFY2(m_window, qPrintable(screen.errorString()));
    m_window->requestActivate();
    QVERIFY(QTest::qWaitForWindowActive(m_window.get()));
    // No spy is installed yet. This proves that keys and their releases do reach the field, or the
    // later checks for an empty field would pass for the wrong reason.
    touch();
    scan("keys arrive");
    QCOMPARE(typed(), "keys arrive");
    QVERIFY(m_window->property("released").toBool());
}

void UIEventSpyTest::init()
{
    m_window->setProperty("typed", QString());
    m_window->setProperty("released", false);
    m_spy = std::make_unique<UIEventSpy>();
    qApp->installEventFilter(m_spy.get());
}

void UIEventSpyTest::scan(const QByteArray &code)
{
    for (const char key : code)
        QTest::keyClick(m_window.get(), key);
    QTest::keyClick(m_window.get(), Qt::Key_Return);
}

void UIEventSpyTest::sendsCodeWhereModeSays_data()
{
    QTest::addColumn<ScanMode::Type>("mode");
    QTest::addColumn<QStringList>("received");
    QTest::newRow("nowhere") << ScanMode::Disabled << QStringList();
    QTest::newRow("goods") << ScanMode::Barcode << QStringList{"barcode 4600 117"};
    QTest::newRow("guest's card") << ScanMode::Loyalty << QStringList{"loyalty 4600 117"};
    QTest::newRow("payment") << ScanMode::ExtPayment << QStringList{"payment 4600 117"};
    QTest::newRow("staff's card") << ScanMode::Admin << QStringList{"admin 4600 117"};
}

void UIEventSpyTest::sendsCodeWhereModeSays()
{
    QFETCH(ScanMode::Type, mode);

    QStringList received;
    // The four signals write into one list with a prefix each, so a code sent to the wrong place,
    // or to two places, shows up as well.
    connect(m_spy.get(), &UIEventSpy::barcodeScanned, this, [&](auto code) { received << "barcode " + code; });
    connect(m_spy.get(), &UIEventSpy::loyaltyScanned, this, [&](auto code) { received << "loyalty " + code; });
    connect(m_spy.get(), &UIEventSpy::extPaymentScanned, this, [&](auto code) { received << "payment " + code; });
    connect(m_spy.get(), &UIEventSpy::adminCardScanned, this, [&](auto code) { received << "admin " + code; });
    QSignalSpy touches(m_spy.get(), &UIEventSpy::mouseEventDetected);

    m_spy->setActive(true);
    m_spy->update_scanMode(mode);
    touch();
    QCOMPARE(touches.count(), 2); // press and release
    scan("4600 117");
    touch();
    QTEST(received, "received");
    // The keys are kept from the field in each mode, even where the code is sent nowhere.
    QCOMPARE(typed(), QString());
    QVERIFY(!m_window->property("released").toBool()); // a button that is being touched would take it for the finger's
}

void UIEventSpyTest::countsDoubleReadOnce()
{
    QTimer *const pause = m_spy->findChild<QTimer *>();
    // Seconds become milliseconds here. Cutting off the fraction would give 1000, so the value has
    // to be rounded.
    m_spy->setDisabledTimeout(1.001); // times 1000, that is a little less than 1001
    QCOMPARE(pause->interval(), 1001);

    QSignalSpy scanned(m_spy.get(), &UIEventSpy::barcodeScanned);
    m_spy->update_scanMode(ScanMode::Barcode);
    // Long enough that the pause can't end between the two scans, however slow the machine is.
    pause->setInterval(100000);
    scan("1");
    scan("1");
    QCOMPARE(scanned.count(), 1);

    // Ends the pause at once instead of waiting for it.
    pause->start(0);
    QTRY_VERIFY(!pause->isActive());
    scan("2");
    QCOMPARE(scanned.count(), 2);
    QCOMPARE(scanned.last().value(0), "2");
}

void UIEventSpyTest::staysOffUntilSwitchedOn()
{
    QSignalSpy scanned(m_spy.get(), &UIEventSpy::barcodeScanned);
    // A new spy reads without being switched on, as countsDoubleReadOnce() shows, so it is
    // switched off first.
    m_spy->setActive(false);
    m_spy->update_scanMode(ScanMode::Barcode);
    scan("1");
    m_spy->setActive(true);
    scan("2");
    // The first code is neither sent later nor joined to the second, which would give 12.
    QCOMPARE(scanned, QList<QVariantList>({{"2"}}));
}

// Stands outside the class because a message handler is a plain function, and its lambda can
// capture nothing.
static QString logged;

void UIEventSpyTest::keepsCodesOutOfLog()
{
    logged.clear();
    const auto handler
        = qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &text) { logged += text; });
    for (const auto mode :
         {ScanMode::Barcode, ScanMode::Loyalty, ScanMode::ExtPayment, ScanMode::Admin, ScanMode::Disabled}) {
        m_spy->update_scanMode(mode);
        scan("4711");
        scan("4711"); // ignored, and yet read
    }
    // Put back before the checks: a failing one returns at once and would leave the handler
    // installed.
    qInstallMessageHandler(handler);

    // Proves that scans were logged at all; without it an empty log would satisfy the next check.
    QVERIFY(logged.contains("Done scanning: hidden"));
    QVERIFY2(!logged.contains("4711"), qPrintable(logged));
}

void UIEventSpyTest::returnsFromAdminCard()
{
    m_spy->update_scanMode(ScanMode::Loyalty);
    m_spy->stopAdminCardReading();
    QCOMPARE(m_spy->scanMode(), ScanMode::Loyalty);
    m_spy->startAdminCardReading();
    // The second start must not remember Admin as the mode to return to. One stop is enough after
    // both.
    m_spy->startAdminCardReading();
    QCOMPARE(m_spy->scanMode(), ScanMode::Admin);
    m_spy->stopAdminCardReading();
    QCOMPARE(m_spy->scanMode(), ScanMode::Loyalty);
}

void UIEventSpyTest::quitsOnlyByItsChord()
{
    QSignalSpy quit(m_spy.get(), &UIEventSpy::appQuit);
    const Qt::KeyboardModifiers chord = Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier;
    // Shift is missing here, and Meta is too much in the next line: the modifiers have to match
    // exactly.
    QTest::keyClick(m_window.get(), Qt::Key_Q, Qt::ControlModifier | Qt::AltModifier);
    QTest::keyClick(m_window.get(), Qt::Key_Q, chord | Qt::MetaModifier);
    QCOMPARE(quit.count(), 0);
    QTest::keyClick(m_window.get(), Qt::Key_Q, chord);
    QCOMPARE(quit.count(), 1);
}

// Needs a GUI application, unlike the kiosk tests, because it opens a window.
QTEST_MAIN(UIEventSpyTest)
#include "uieventspytest.moc"
