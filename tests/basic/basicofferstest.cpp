/*
 * Follows guests through offers and questions on the way to the basket: combos, size drawers,
 * banners, a promoted dish, scans and the age check. Each test opens a kiosk with the settings it
 * needs and mostly judges by the basket lines, which add up from step to step. The steps therefore
 * cannot be reordered freely, and a second visit begins only after the kiosk is idle again.
 */
#include "basicvisit.h"

class BasicOffersTest : public QObject
{
    Q_OBJECT

private slots:
    void asksTheAgeOnEveryWayIntoTheBasket();
    void offersFromStartPageAndDrawers();
    void startsWithAScan();
    void keepsTheCartThatIsTheOnlyPage();
};

void BasicOffersTest::asksTheAgeOnEveryWayIntoTheBasket()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Simple"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);

    // In a combo
    guest.tap("menuPage/category:Pizza");
    // The last part of the path is the name inside the card, so the tap lands there and not on the
    // quick add button.
    guest.tap("menuPage/good:Pepperoni/Pepperoni");
    guest.sees("triggerPackageDrawer", "combo offer");
    guest.tap("triggerPackageDrawer/good:Pizza and a drink");
    guest.tap("extendablePackageCard/good:Mushroom pizza");
    guest.tap("extendablePackageCard/good:Craft beer");
    guest.sees("ageVerificationPopup", "age");
    // Refusing leaves the combo unfinished, and the two Back taps then leave it without adding
    // anything.
    guest.tap("ageVerificationPopup/No");
    guest.tap("extendablePackageCard/Back");
    guest.tap("triggerPackageDrawer/Back");

    // A scan goes straight into the basket, and is stopped at "Pay".
    guest.seesNo("triggerPackageDrawer");
    scanIntoBasket(kiosk, guest, beerCode);
    goToCart(guest);
    guest.tap("cartPage/nextButton");
    guest.tap("ageVerificationPopup/No");
    guest.seesNo("ageVerificationPopup");
    // After "No" the kiosk must still be browsing and not on its way to payment. The next tap on
    // the same button asks again.
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("cartPage/nextButton");
    guest.tap("ageVerificationPopup/Yes");
    // Ends the visit after a "Yes", so the question to the next guest shows that the answer was
    // not kept.
    guest.tap("paymentSelectionPage/Cancel");
    guest.tap("quitConfirmingDrawer/Yes");
    kiosk.awaitIdle();

    // The next guest is asked again, here by the quick add.
    begin(kiosk, guest);
    guest.tap("menuPage/category:Snacks and desserts");
    guest.tap("menuPage/category:Drinks");
    guest.tap("menuPage/good:Cold drinks");
    guest.tap("menuPage/good:Craft beer/quickAddButton");
    guest.tap("ageVerificationPopup/Yes");
    kiosk.awaitLines({"1 Craft beer"});
}

void BasicOffersTest::offersFromStartPageAndDrawers()
{
    ShownKiosk kiosk({{"Menu/startPageType", "promo"},
                      {"Menu/quickAddMode", "Simple"},
                      {"Menu/productSizesDrawerEnabled", true},
                      {"Menu/productCardType", 3},
                      {"Menu/cartPreviewMode", "hide"}});
    // The first banner stays, however slow the machine is.
    QFile content(kiosk.folder.filePath("content.json"));
    QVERIFY(content.open(QIODevice::ReadWrite));
    const QByteArray cells = content.readAll().replace(R"("displayDuration": 6)", R"("displayDuration": 6000)");
    // Writes over the old text from the start. Each replacement makes the text three characters
    // longer, so nothing of the old file is left at the end.
    content.seek(0);
    content.write(cells);
    content.close();
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.sees("promoPage", "promo page");
    guest.tap("promoPage/bannerEntry");
    guest.tap("extendableProductCard/infoButton");
    guest.sees("productInfoPopup", "information");
    guest.tap("productInfoPopup/Ok");
    guest.tap("extendableProductCard/Close");
    guest.tap("menuPage/Back");

    guest.tap("promoPage/category:Snacks and desserts");
    guest.tap("menuPage/good:French fries/French fries");
    guest.sees("productSizesDrawer", "sizes drawer");
    guest.tap("productSizesDrawer/good:Large");
    kiosk.awaitLines({"1 French fries"});
    // The fries are the only line so far, so the sum is their price in the size picked in the
    // drawer.
    QCOMPARE(kiosk.basket().localSum(), 159);

    // The card of the combo's only coffee opens by itself.
    guest.tap("menuPage/category:Combos");
    guest.tap("menuPage/good:Coffee break/Coffee break");
    // This Add belongs to the coffee's card and fills its place in the combo. The combo itself
    // enters the basket only with the package card's Add, once the cake is chosen.
    guest.tap("extendableProductCard/Add");
    guest.tap("extendablePackageCard/good:Chocolate cake");
    guest.tap("extendablePackageCard/Add");
    kiosk.awaitLines({"1 French fries", "1 Coffee break"});

    goToCart(guest, false);
    // The promoted dish comes up on the way to the cart, and its Add must give a third line
    // without disturbing the other two.
    guest.sees("promoProductDrawer", "promoted dish");
    guest.tap("promoProductDrawer/Add");
    kiosk.awaitLines({"1 French fries", "1 Coffee break", "1 Classic burger"});
}

void BasicOffersTest::startsWithAScan()
{
    ShownKiosk kiosk(
        {{"Menu/startPageType", "category"}, {"Menu/scanQuickAddMode", "No"}, {"Idle/showOrderTypePage", true}});
    Guest &guest = kiosk.openForGuest();
    // Scanning at the idle screen leads straight to the product card, although order type page and
    // start page are switched on. The second visit below starts with a tap and meets both.
    guest.scan(doughnutCode);
    guest.tap("extendableProductCard/Add");
    kiosk.awaitLines({"1 Doughnut"});

    guest.scan("0000");
    guest.sees("scanErrorPopup/This code cannot be used*", "scan error");
    guest.tap("scanErrorPopup/Ok");
    // Back must lead to the start page even though this visit did not come through it.
    guest.tap("menuPage/Back");
    guest.sees("categoryPage", "category page");

    // Lets the timer run out at once, so the test need not sit through the real time.
    kiosk.expire("sessionWarnTimer");
    guest.sees("sessionExpiredWarningDrawer", "warning");
    guest.tap("sessionExpiredWarningDrawer/No");
    kiosk.awaitIdle();
    guest.tap("idleScreen");
    guest.sees("orderTypePage", "order type");
    guest.tap("orderTypePage/To Go");
    guest.sees("categoryPage");
}

void BasicOffersTest::keepsTheCartThatIsTheOnlyPage()
{
    ShownKiosk kiosk({{"Menu/showMenuPage", false}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.tap("promoProductDrawer/No, thanks");
    scanIntoBasket(kiosk, guest, doughnutCode);
    guest.tap("cartList/good:Doughnut/removeButton");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({});
    // With the menu page switched off there is no menu to return to, so the emptied cart stays and
    // asks for a scan.
    guest.sees("cartPage/Scan your goods", "empty");
    guest.tap("cartPage/Cancel");
    kiosk.awaitIdle();
}

QTEST_MAIN(BasicOffersTest)
#include "basicofferstest.moc"
