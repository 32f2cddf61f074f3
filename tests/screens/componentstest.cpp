/*
 * Tries out the QML components inside a running kiosk, mostly by building small items from source
 * text and watching their properties. What the items do arrives through the event loop, so the
 * tests wait for a property to reach its value instead of reading it once. The table in
 * `behaves()` holds the cases that can be told by one text, while the other tests follow pictures,
 * the idle video, frames and waves over time. Each test starts a kiosk of its own, because
 * components rely on its theme, storage and media.
 */
#include "mediacache.h"
#include "mediafiles.h"
#include "shownkiosk.h"
#include "uprightphotograph.h"
#include "wholefile.h"

#include <QQmlComponent>
#include <QQuickWindow>
#include <QtTest>

// Goes in front of each snippet, which therefore names its types as in `Base.Flow`. The text must
// end with a line break, as QML wants an import closed before the root object begins.
static const QByteArray imports = R"(import QtQuick 2.15
    import "qrc:/components"
    import "qrc:/components/base" as Base
    import "qrc:/components/blocks" as Blocks
    import "qrc:/components/buttons" as Buttons
    import "qrc:/components/graphical_effects" as Effects
    import "qrc:/components/models" as Models
    import "qrc:/components/pages" as Pages
)";

class ComponentsTest : public QObject
{
    Q_OBJECT

private slots:
    void compilesEveryFile();
    void behaves();
    void showsPicturesThatArriveLate();
    void bringsBackPicturesThatWereRemoved();
    void playsTheIdleVideoOnlyWhileItIsSeen();
    void drawsNothingWhileNothingMoves();
    void leavesNoWaveOnAButton();
};

void ComponentsTest::compilesEveryFile()
{
    ShownKiosk kiosk;
    kiosk.openForGuest();
    int count = 0;
    // Walks through all resources linked into the program. `next()` both moves on and returns the
    // path, so it may be called only once per round, and `filePath()` then repeats the same path.
    for (QDirIterator files(":/", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        // Qt's own modules keep their QML files under this prefix.
        if (files.next().startsWith(":/qt-project.org"))
            continue;
        // The path begins with a colon, so ":/components/A.qml" becomes the URL
        // "qrc:/components/A.qml". Resources load synchronously, which is why the component can be
        // asked for its errors at once.
        const QQmlComponent component(kiosk.screens().engine(), QUrl("qrc" + files.filePath()));
        QVERIFY2(component.isReady(), qUtf8Printable(component.errorString()));
        ++count;
    }
    // Without resources the loop would not run at all and the test would pass without having
    // checked anything.
    QVERIFY(count > 0);
}

/// Each row is an item with a property `result`, which must come to the expected text.
void ComponentsTest::behaves()
{
    // The expected numbers follow from the sizes in the snippets. In the flow, three items of 300
    // and two gaps of 10 make 920 of 1000, so the row starts at 40. The lone fourth item starts at
    // (1000 - 300) / 2 = 350, below the highest item of 90 and a gap, at 100, and its own 30 make
    // 130. In the list, entry 4 begins at 400 and 40 more give 440. The end of the list is at 1000
    // - 300 = 700, and the extra 40 may not go past it.
    static const struct {
        // Also tells what was being waited for if the row fails.
        const char *name;
        const char *qml;
        // Kept as text so that number properties fit the same table: the garbage collection row
        // counts to the int 8 and is compared with "8".
        const char *result;
    } cases[] = {
        {"garbage can be collected in a loop that follows an assignment, also once the function is hot",
         R"(Item { id: root; property int result
                function collect() { gc(); return [] }
                function count() { root.result = result + 1; for (const each of collect()) Qt.callLater(() => each) }
                Component.onCompleted: { while (result < 8) count() } })",
         "8"},
        {"a flow centres its rows, each as high as its highest item",
         R"(Base.Flow { width: 1000
                property string result: [children[0].x, children[3].x, children[3].y, implicitHeight].join()
                Item { width: 300; height: 50 } Item { width: 300; height: 90 } Item { width: 300; height: 20 }
                Item { width: 300; height: 30 } })",
         "40,350,100,130"},
        {"a list stops beyond the item, but not beyond its end",
         R"(Base.ListView { width: 100; height: 300; model: 10; delegate: Item { width: 1; height: 100 }
                property string result
                Component.onCompleted: result = [moveToIndex(4, ListView.Beginning, 40), moveToIndex(9, ListView.End, 40)].join() })",
         "440,700"},
        {"a filter follows new items and, when told, changed ones",
         R"(Repeater { id: view
                property string result: Array.from({ length: count }, (_, i) => filter.groups[2].get(i).model.n).join()
                model: Models.FilterModel { id: filter; filterAcceptsItem: item => item.n % 2 === 1; delegate: Item {}
                    model: ListModel { id: list; ListElement { n: 1 } ListElement { n: 2 } ListElement { n: 4 } } }
                Component.onCompleted: { list.append({ n: 5 }); list.setProperty(1, "n", 3); filter.update() } })",
         "1,3,5"},
        {"a popup calls back once, after it has closed, and also when it was not open",
         R"(Blocks.Popup { property string result
                onClosed: { result += "closed "; if (result.length < 20) open() }
                onOpened: closeAndThen(() => result += "then ")
                Component.onCompleted: { closeAndThen(() => result += "idle "); open() } })",
         "idle closed then closed then "},
        {"a timeline that is turned round reports only where it arrives",
         R"(Base.TimelineItem { property string result
                onMovingToFinishCompleted: result += "finish"
                onMovingToStartCompleted: result += "start at " + timeline.currentFrame
                Component.onCompleted: { moveToFinishImmediately(); moveToFinish(); moveToStart() } })",
         "start at 0"},
        {"pictures rotate up to the first missing number",
         R"(Blocks.RotatingImage { property string result
                template: Style.imagePath + "background_%1.png"; isRotationMode: true; rotationInterval: 20
                sourceSize.width: 8; running: result.length < 4; onNumberChanged: result += number })",
         "2312"},
        {"the restaurant's photographs stand as they were taken",
         R"(Item { property string result: [rounded.image, media.image, header].map(ratio).join()
                function ratio(picture) { return picture.implicitHeight / picture.implicitWidth }
                Base.RoundedImage { id: rounded; width: 64; height: 64; source: Style.imagePath + "upright.png" }
                Blocks.RotatingMedia { id: media; mode: "image"; imageSource: Style.imagePath + "upright.png" }
                Blocks.HeaderLogoBlock { id: header; source: Style.imagePath + "upright.png" } })",
         "2,2,2"},
        {"a banner plays its entries in a ring",
         R"(Base.Banner { property string result; autoPlay: result.length < 2
                model: [{ source: "logo.png", displayDuration: 0.02 }, { source: "none.png", displayDuration: 0.02 }]
                Connections { target: pathView; function onCurrentIndexChanged() { result += pathView.currentIndex } } })",
         "10"},
        {"the time for a QR code runs out once",
         R"(Item { property string result
                Base.QrCountdown { total: 1; onExpired: result += text; Component.onCompleted: start() } })",
         "00:00"},
        {"what only other themes show",
         R"(Item { id: all; property string result: tags.children[0].children.length
                Pages.FixedPaymentPage { isProcess: true } Pages.PrintedAfterErrorPage {} Base.Progress { running: true }
                Buttons.OrderTypeButton {} Buttons.ItemForSvgButton { pathToImage: Style.logoPath }
                Buttons.ImageWithFloatingTextButton { width: 90; height: 90; imageSource: Style.logoPath }
                Base.ColumnItem { Item {} } Base.WaveShape { shape: Rectangle { id: glass } mask: Rectangle {} }
                Effects.MateGlass { width: 90; height: 90; sourceItem: glass; blurRadius: 8 }
                Base.TagItem { id: tags; readonly property var dish: storage.menuGood("chicken-burger")
                    tagModel: dish.tags; iconModel: dish.icons } })",
         "2"},
    };

    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // Has to be in the theme's picture folder before the row that loads it is created. That row
    // expects each of its three items to be twice as high as wide.
    writeWholeFile(kiosk.folder.filePath("img/upright.png"), uprightPhotograph());
    for (const auto &[name, qml, result] : cases) {
        // The item lives for one round, so timers and animations of one row do not run on into the
        // next.
        const std::unique_ptr<QQuickItem> item(kiosk.create(imports + qml));
        // A lambda in C++17 cannot capture a structured binding itself, so `result` is captured as
        // a copy of its own.
        guest.waits(name, [&, result = result] { return item->property("result") == result; });
        // Ends the test at the first row that did not arrive, and shows the text the item had
        // reached by then.
        QCOMPARE(item->property("result").toString(), result);
        // Draws the item once before it is deleted, as some faults appear only in rendering. The
        // spy has to exist before the update is asked for, or the frame could be missed.
        QSignalSpy frame(kiosk.screens().window(), &QQuickWindow::frameSwapped);
        kiosk.screens().window()->update();
        QVERIFY(frame.wait(30000));
    }
}

void ComponentsTest::showsPicturesThatArriveLate()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const QQuickItem *image = kiosk.create(imports + R"(Item { property string source: Style.mediaImage("late") })");
    // Checked before the picture is stored. The same binding must change later by itself, without
    // the item being built again.
    QCOMPARE(image->property("source"), "image://media/defaultImage");
    // The bytes need not form a real picture, since only the address in `source` is compared.
    kiosk.core().mediaManager()->storeMedia({"late"}, QByteArray("picture").toBase64());
    guest.waits("the picture", [&] { return image->property("source") == "image://media/late"; });

    // On its first day the kiosk builds the menu page before it has any picture.
    guest.tap("Here");
    guest.sees("menuPage/good:Classic burger");
    // Looks up the items afresh at each attempt, since the page may replace them. Items without a
    // `source` give an empty text and pass. So would an empty list, which is why the page has to
    // be seen first.
    guest.waits("the menu's pictures", [&] {
        const QList<QQuickItem *> items = guest.findAll("menuPage/*");
        return std::none_of(items.begin(), items.end(), [](const QQuickItem *item) {
            return item->property("source").toString().endsWith("defaultImage");
        });
    });
}

void ComponentsTest::bringsBackPicturesThatWereRemoved()
{
    ShownKiosk kiosk; // without its screens, which would ask for the pictures in between
    kiosk.confirmsTheme = true;
    QVERIFY(kiosk.start());
    const MediaFiles files;
    QSignalSpy arrived(&files, &MediaFiles::arrived);
    // Asks for a dish's picture and for the substitute, so both kinds have to be there at the
    // start and come back after the removal.
    const auto hasPictures
        = [] { return MediaFiles::has("double-burger") && MediaFiles::has(MediaFiles::substitute()); };
    QVERIFY(kiosk.waitUntil(hasPictures));

    QVERIFY(QDir(MediaCache::folder).removeRecursively()); // as staff do to make room
    // Drops the signals of the first download, so that the wait below can be met only by a picture
    // that has arrived since.
    arrived.clear();
    QVERIFY(kiosk.waitUntil([&] { return hasPictures() && !arrived.isEmpty(); }));
}

void ComponentsTest::playsTheIdleVideoOnlyWhileItIsSeen()
{
    ShownKiosk kiosk({{"Idle/idlePageDisplayMode", "video"}});
    Guest &guest = kiosk.openForGuest();
    // Goes down property by property from the idle screen to the player, so the names must match
    // those in the QML files.
    const auto *media = guest.find("idleScreen")->property("mediaComponent").value<QObject *>();
    const auto *player = media->property("video").value<QObject *>()->property("source").value<QObject *>();

    // A position above zero shows that the video really advances.
    guest.waits("the video to play", [&] { return player->property("position").toInt() > 0; });
    guest.shoot("video");
    guest.tap("Here");
    // In Qt's media player 2 is the paused state. A stopped player, state 0, would not pass.
    guest.waits("the video to pause", [&] { return player->property("playbackState").toInt() == 2; });
}

void ComponentsTest::drawsNothingWhileNothingMoves()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    guest.tap("Here");
    guest.sees("menuPage/good:Classic burger");

    QSignalSpy frames(kiosk.screens().window(), &QQuickWindow::frameSwapped);
    // `wait()` returns true as soon as a frame arrives, which starts another attempt. The
    // condition holds once 500 ms pass with no frame at all, so the last movements of the page may
    // fade out, but an endless animation makes the test fail.
    guest.waits("half a second without a frame", [&] { return !frames.wait(500); });
}

void ComponentsTest::leavesNoWaveOnAButton()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // The button keeps the highest number of waves itself, because a wave may come and go before
    // the test looks.
    const std::unique_ptr<QQuickItem> button(kiosk.create(imports + R"(Base.FilledButton { text: "Press"
        readonly property int waves: waveItem.children.length
        property int mostWaves: 0
        onWavesChanged: mostWaves = Math.max(mostWaves, waves) })"));

    guest.tap("Press");
    guest.tap("Press");
    // Without this a button that never shows a wave would pass the last check as well.
    QVERIFY(button->property("mostWaves").toInt() > 0);
    guest.waits("the waves to fade", [&] { return button->property("waves") == 0; });
}

QTEST_MAIN(ComponentsTest)
#include "componentstest.moc"
