/*
 * Shows the basic design's pages in a ShownKiosk and lets a scripted guest tap and type on them,
 * then checks the screen, the basket and the pages' properties. begin() starts a visit and fills
 * the basket straight through the storage, while show() puts a single page on top, whose handlers
 * report into `log`. Every test builds its own kiosk, and whatever hangs on it, such as a page, is
 * declared later and so destroyed earlier. Prices, scrolling and pictures arrive with a delay, so
 * the tests wait for a condition before they go on.
 */
#include "mediacache.h"
#include "shopping.h"

#include <QQuickWindow>
#include <QtTest>

class BasicPagesTest : public QObject
{
    Q_OBJECT

private slots:
    void cartWaitsForPricesAndShowsANewLine();
    void floatingFooterFoldsAndForgets();
    void keypadsKeepToTheirLimits();
    void keysTakeBothHalvesOfADoubleClick();
    void readsWellWithoutANameAndInTheDark();
    void orderNumberShowsThisOrdersPicture();
};

/// A page over the idle screen. Its handlers can write into `log`.
static std::unique_ptr<QQuickItem> show(ShownKiosk &kiosk, const QByteArray &type, const QByteArray &properties)
{
    // The properties are pasted into the QML source as they are, so they may hold bindings and
    // handlers. The object name is what lets paths such as "page/Next" find the page. The caller
    // owns the result.
    return std::unique_ptr<QQuickItem>(
        kiosk.create("import QtQuick 2.15\nimport 'qrc:/basic/qml/pages'\n" + type
                     + "{ objectName: 'page'; property string log; anchors.fill: parent\n" + properties + '}'));
}

// Expects the idle screen. The goods are added only once the session is there, and they bypass the
// menu, so no product card opens on the way.
static void begin(ShownKiosk &kiosk, Guest &guest, const QStringList &goods)
{
    guest.tap("Here");
    awaitSession(kiosk, guest);
    for (const QString &good : goods)
        kiosk.core().storage()->addGoodToBasket(good);
}

void BasicPagesTest::cartWaitsForPricesAndShowsANewLine()
{
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}, {"Loyalty/couponsEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest, {"bbq-burger", "cheesecake", "funghi"});
    guest.tap("Pay");
    guest.tap("promoProductDrawer/No, thanks");
    guest.sees("cartPage/Sum to pay: 1088 ₽", "cart");
    QQuickItem *cart = guest.find("cartPage");
    QVERIFY(cart);
    // Three lines still fit. Checked here so that the scroll bar seen further down is known to
    // come from the longer cart.
    guest.seesNo("cartScrollBar");

    // The line holds a single piece, so minus asks before removing it, and "No" has to leave all 3
    // pieces in the basket.
    guest.tap("cartPage/good:Mushroom pizza/minusButton");
    guest.tap("productRemovingPopup/No");
    guest.seesNo("productRemovingPopup");
    QCOMPARE(kiosk.basket().totalAmount(), 3);

    // A card that flies to the next line lands where that line then is.
    QVariant announced;
    // Asked before the dish is added, because the answer is about the line that does not exist
    // yet. A function written in QML without types returns a QVariant, hence the return type.
    QMetaObject::invokeMethod(cart, "nextDishItemGeometry", Q_RETURN_ARG(QVariant, announced));
    kiosk.core().storage()->addGoodToBasket("caesar");
    guest.waits("the line in its place", [&] {
        const QQuickItem *line = guest.find("cartList/good:Caesar salad");
        const qreal scrolled = guest.find("cartList")->property("contentY").toReal();
        // Mapping the point at y = contentY takes the scrolling back out. A line at 300 in a list
        // scrolled by 40 is drawn at 260, and 260 + 40 gives 300 again, which must match the
        // announced corner to within a pixel.
        return line && (line->mapToItem(cart, {0, scrolled}) - announced.toRectF().topLeft()).manhattanLength() < 1;
    });

    for (const char *good : {"juice", "brownie", "tomato-soup"})
        kiosk.core().storage()->addGoodToBasket(good);
    guest.waits("the last line in view", [&] { return guest.find("cartList")->property("atYEnd").toBool(); });
    guest.sees("cartScrollBar", "long cart");

    const QQuickItem *pay = guest.find("cartPage/nextButton");
    // The button has to be enabled first, or finding it disabled later would prove nothing.
    guest.waits("the prices", [&] { return pay->isEnabled(); });
    // From here on the changed basket gets no prices, so the button must stay disabled and busy.
    // The basket held 3 + 1 + 3 = 7 pieces, and the plus makes it 8.
    kiosk.tell("ignore SubmitBasket");
    guest.tap("cartList/good:Tomato soup/plusButton");
    QCOMPARE(kiosk.basket().totalAmount(), 8);
    guest.waits("the button to wait", [&] { return !pay->isEnabled() && pay->property("busy").toBool(); });
}

void BasicPagesTest::floatingFooterFoldsAndForgets()
{
    ShownKiosk kiosk({{"Menu/menuFooterMode", "singleFooter"},
                      {"Menu/cartPreviewMode", "showIfCartNotEmpty"},
                      {"Loyalty/authEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest, {});
    guest.sees("floatingFooter/Pay", "empty");
    QVERIFY(!guest.find("floatingFooter/nextButton")->isEnabled());

    for (const char *good : {"bbq-burger", "cheesecake", "funghi", "caesar", "juice", "brownie"})
        kiosk.core().storage()->addGoodToBasket(good);
    guest.sees("floatingFooter/basketPreview", "unfolded");
    guest.sees("floatingFooter/Total products: 6");
    // The preview can be folded by two controls. This one is tried with the first guest, and the
    // summary button with the second.
    guest.tap("floatingFooter/cartPreviewButton");
    guest.seesNo("floatingFooter/basketPreview");
    guest.shoot("folded");

    // What one guest has folded is open for the next.
    guest.tap("floatingFooter/Cancel");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();
    begin(kiosk, guest, {"juice"});
    guest.sees("floatingFooter/basketPreview");
    guest.tap("floatingFooter/basketSummaryButton");
    guest.seesNo("floatingFooter/basketPreview");
}

void BasicPagesTest::keypadsKeepToTheirLimits()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest, {"juice"});
    // Looks the button up on each call, so it works for whichever page is currently called "page".
    const auto canGoOn = [&] { return guest.find("page/nextButton")->isEnabled(); };
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });

    auto page = show(kiosk, "LocatorPage", "onNext: log += code");
    // The 9 must be gone after these keys: the code sent below is "012", not "901". It also shows
    // that a leading zero is kept and the fourth digit is dropped.
    guest.type("page", "<9X");
    QVERIFY(!canGoOn());
    guest.type("page", "0123");
    guest.tap("page/Next");
    QCOMPARE(page->property("log").toString(), "012");

    // The new page is created before the assignment destroys the old one. The handler raises the
    // error itself, in place of a back office that rejects the code.
    page = show(kiosk, "RefundPage", "onNext: { log += code + ';'; isError = true }");
    // Three of four digits appear as "12 3-", in pairs with a dash for the missing one. Of the
    // "45" that follows, only the 4 fits, which gives 1234.
    guest.type("page", "123");
    guest.sees("refundCode/12 3-");
    QVERIFY(!canGoOn());
    guest.type("page", "45");
    guest.tap("page/Next");
    guest.sees("Check that the code you entered is correct");
    // The first digit after an error clears the message and starts a new code, so 9 and 876 make
    // 9876 and nothing of 1234 remains.
    guest.type("page", "9");
    guest.seesNo("Check that the code you entered is correct");
    guest.type("page", "876");
    guest.tap("page/Next");
    QCOMPARE(page->property("log").toString(), "1234;9876;");

    // The guest has no account, so nothing can be spent.
    page = show(kiosk, "LoyaltyPayingPage", "onPayBonuses: log += bonuses + ';'");
    // The amount is capped at what the guest owns, here 0, so 75 turns into 0. Once the guest has
    // paid, the button is disabled and the log holds a single entry.
    guest.type("page", "75");
    guest.sees("bonusAmount/0");
    guest.tap("page/Accumulate bonuses and pay");
    QVERIFY(!canGoOn());
    QCOMPARE(page->property("log").toString(), "0;");
}

/// Many touch screens present themselves as a mouse, on which a digit typed twice is a double click.
void BasicPagesTest::keysTakeBothHalvesOfADoubleClick()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const auto doubleClick = [&](const QString &path) {
        // The double click goes straight to the window, past the guest's own waiting, so the key
        // must be touchable beforehand. If the wait fails, the check below avoids using a missing
        // key.
        guest.waits(path, [&] { return guest.find(path) && guest.canTouch(guest.find(path)); });
        if (const QQuickItem *key = guest.find(path))
            QTest::mouseDClick(key->window(), Qt::LeftButton, {}, key->mapToScene({10, 10}).toPoint());
    };
    const std::unique_ptr<QQuickItem> entry(
        kiosk.create("import 'qrc:/basic/qml/views'\nTextEntry { anchors.fill: parent; text: 'an' }"));
    guest.tap("key_n");

    // Both presses must count: two zeros are added to "ann", and the double click on backspace
    // takes exactly those two away.
    doubleClick("key_0");
    QCOMPARE(entry->property("text").toString(), "ann00");
    doubleClick("backspaceButton");
    QCOMPARE(entry->property("text").toString(), "ann");

    // Number() makes the plus add instead of joining text, where "1" would become "11". Two
    // counted clicks lead from 1 through 2 to 3.
    const std::unique_ptr<QQuickItem> counter(kiosk.create(
        "import 'qrc:/basic/qml/blocks'\nCounter { count: '1'; onPlusClicked: count = Number(count) + 1 }"));
    doubleClick("plusButton");
    QCOMPARE(counter->property("count").toString(), "3");
}

void BasicPagesTest::readsWellWithoutANameAndInTheDark()
{
    ShownKiosk kiosk({{"Loyalty/authEnabled", true}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest, {});
    const auto page = show(kiosk, "LocatorPage", "loyaltyIdentified: true");
    guest.sees("page/0 bonuses on the account");

    // The probe's colour is bound to Style.text, so it is worked out again when the background
    // changes. On a dark background the text must take the light colour given for it.
    const std::unique_ptr<QQuickItem> probe(kiosk.create(R"(import QtQuick 2.15
        import "qrc:/components"
        Item {
            readonly property color text: Style.text
            Component.onCompleted: { Style.background = "#121212"; Style.backgroundOn = "#EEEEEE" }
        })"));
    QCOMPARE(probe->property("text").value<QColor>(), QColor("#EEEEEE"));
}

void BasicPagesTest::orderNumberShowsThisOrdersPicture()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const auto page = show(kiosk, "OrderNumberPage", "state: 'printing'; visible: false");
    // A failed check in here leaves only this lambda, and the test itself runs on. The format is
    // named so that it does not depend on the file's extension.
    const auto paint = [](const QString &path, const QColor &colour) {
        QImage picture(100, 100, QImage::Format_RGB32);
        picture.fill(colour);
        QVERIFY(QDir().mkpath(QFileInfo(path).path()) && picture.save(path, "PNG"));
    };
    // Compares the pixel at the picture's centre in the grabbed window, so it proves what is drawn
    // and not just which source is set. The page is hidden again so that the next call shows it
    // anew.
    const auto showsPicture = [&](const QColor &colour) {
        page->setVisible(true);
        guest.waits("the picture in " + colour.name(), [&] {
            const QImage screen = page->window()->grabWindow();
            const QQuickItem *picture = guest.find("page/outcomePicture");
            return screen.pixelColor(picture->mapToScene({picture->width() / 2, picture->height() / 2}).toPoint())
                == colour;
        });
        page->setVisible(false);
    };

    const QString restaurants = kiosk.folder.filePath("img/orderNumber.png");
    paint(restaurants, Qt::red);
    showsPicture(Qt::red);

    // The back office sends each order's picture under the same id.
    page->setProperty("qrImageId", "final");
    // The second round is the one that matters: the path stays the same while its content changes
    // from green to blue, so a picture cached by its address would still be green.
    for (const QColor colour : {Qt::green, Qt::blue}) {
        paint(MediaCache::filePath("final"), colour);
        showsPicture(colour);
    }

    // The order's blue picture still exists, but a failed order must show the restaurants'
    // picture. Once that file is removed too, the built-in one is left.
    page->setState("placingError");
    showsPicture(Qt::red);

    QFile::remove(restaurants);
    page->setVisible(true);
    QCOMPARE(page->property("resolvedImageSource").toString(), "qrc:/basic/img/error.svg");
}

QTEST_MAIN(BasicPagesTest)
#include "basicpagestest.moc"
