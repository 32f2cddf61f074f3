/*
 * Takes an order from the idle screen to the order number in two designs, checking basket,
 * discount, receipt address and the amount sent to the terminal. A second test taps quick add
 * during and after a dish's flight to the basket, and cuts visits short while a dish is on its
 * way. The long test is one chain: the sum near its end depends on the sizes, options and removals
 * chosen before it.
 */
#include "basicvisit.h"

class BasicOrderTest : public QObject
{
    Q_OBJECT

private slots:
    void ordersAndPays_data();
    void ordersAndPays();
    void addsOncePerTapHoweverTheFlightEnds();
};

void BasicOrderTest::ordersAndPays_data()
{
    // The settings in which a row differs; the empty map of the first design leaves them at their
    // defaults.
    QTest::addColumn<QVariantMap>("design");

    QTest::newRow("first design") << QVariantMap{};
    QTest::newRow("second design") << QVariantMap{{"Menu/menuFooterMode", "singleFooter"},
                                                  {"Menu/productCardType", 2},
                                                  {"Menu/extendablePackageCardType", 2},
                                                  {"Menu/relatedProductsBlockType", 2},
                                                  {"Menu/cartPreviewMode", "showIfCartNotEmpty"}};
}

void BasicOrderTest::ordersAndPays()
{
    QFETCH(QVariantMap, design);
    // Adds the settings common to both rows. Inserting a map overwrites equal keys, so a row could
    // not change one of these.
    design.insert({{"Menu/quickAddMode", "Simple"},
                   {"Loyalty/couponsEnabled", true},
                   {"PostMenu/showLocatorPage", true},
                   {"General/allowedReceiptDeliveryMethods", QStringList{"email", "sms"}}});
    ShownKiosk kiosk(withLastingOrderNumber(design));
    Guest &guest = kiosk.openForGuest();
    guest.shoot("idle");
    begin(kiosk, guest);
    guest.sees("menuPage/good:Classic burger", "menu");

    // A combo
    guest.tap("menuPage/good:Burger lunch");
    guest.sees("extendablePackageCard", "combo");
    for (const char *dish : {"Hot chicken burger", "Chicken nuggets", "Tea"}) {
        guest.tap(QString("extendablePackageCard/good:") + dish);
        // dish is a plain char pointer, and comparing it with a literal would compare addresses.
        // The QLatin1String makes it a comparison of text. Only this dish has a further step
        // before Add.
        if (dish == QLatin1String("Hot chicken burger"))
            guest.tap("extendableProductCard/Next");
        guest.tap("extendableProductCard/Add");
    }
    guest.seesNo("extendableProductCard");
    guest.shoot("combo filled");
    guest.tap("extendablePackageCard/Add");
    kiosk.awaitLines({"1 Burger lunch"});

    // A dish with a size, options and a related good
    guest.tap("menuPage/category:Pizza");
    guest.tap("menuPage/good:Margherita");
    guest.tap("extendableProductCard/good:40 cm");
    guest.shoot("sizes");
    guest.tap("extendableProductCard/Next");
    guest.tap("extendableProductCard/good:Extra mozzarella");
    guest.tap("extendableProductCard/Next");
    guest.tap("extendableProductCard/good:Cheese crust");
    guest.shoot("options");
    guest.tap("extendableProductCard/Add");
    // The first Add does not close the card but leads on to the related goods. The second one
    // finishes, and pizza and cola arrive as separate lines.
    guest.sees("extendableProductCard/No, thanks", "related");
    guest.tap("extendableProductCard/good:Cola");
    guest.tap("extendableProductCard/Add");
    kiosk.awaitLines({"1 Burger lunch", "1 Margherita", "1 Cola"});

    guest.tap("menuPage/good:Mushroom pizza/quickAddButton");
    kiosk.awaitLines({"1 Burger lunch", "1 Margherita", "1 Cola", "1 Mushroom pizza"});
    guest.shoot("preview");

    // In the cart: another size, an edit that is given up, a removal and a coupon
    goToCart(guest);
    guest.shoot("cart");
    // The asterisk is needed because the name in the cart carries the size, as in "Margherita (25
    // cm)".
    guest.tap("cartList/good:Margherita*/editButton");
    guest.tap("extendableProductCard/good:25 cm");
    // The options are passed without a tap. The sum below still contains their 60 and 90, so they
    // must survive the change of size.
    for (const char *button : {"Next", "Next", "Save"})
        guest.tap(QString("extendableProductCard/") + button);
    guest.tap("cartList/good:Margherita (25 cm)/editButton");
    guest.tap("extendableProductCard/good:30 cm");
    // Closing drops the 30 cm just chosen. The sum below counts 390 for the pizza, the price at 25
    // cm.
    guest.tap("extendableProductCard/Close");
    guest.tap("cartList/good:Cola*/removeButton");
    guest.sees("productRemovingPopup", "removal");
    guest.tap("productRemovingPopup/Yes");
    kiosk.awaitLines({"1 Burger lunch", "1 Margherita", "1 Mushroom pizza"});

    guest.tap("cartPage/couponButton");
    guest.type("keyboardDrawer", "OLD");
    guest.tap("keyboardDrawer/Activate");
    guest.sees("Invalid code entered", "coupon");
    guest.type("keyboardDrawer", "1");
    guest.tap("keyboardDrawer/Activate");
    guest.tap("infoPopup/Ok");
    // (449 + 50 for the nuggets) + (390 + 60 + 90) + 520, less 10 %
    guest.sees("Sum to pay: 1403.10 ₽", "discount");

    guest.tap("cartPage/nextButton");
    guest.type("locatorPage", "42");
    guest.shoot("locator");
    guest.tap("locatorPage/Next");

    guest.sees("paymentSelectionPage", "payment selection");
    guest.tap("cardButton");
    guest.type("mailEntry", "an@");
    guest.tap("checkSendPopup/Continue");
    guest.sees("Incorrect email address", "e-mail");
    // Continues the text already typed: "an@" and "ex.org" make the address compared below.
    guest.type("mailEntry", "ex.org");
    guest.tap("checkSendPopup/Continue");
    // Must be set before the card button is tapped, so that the payment stays open while the
    // customer's data are checked.
    kiosk.terminal().holds = true;
    guest.tap("cardButton");
    guest.sees("paymentPage", "terminal");
    guest.waits("the terminal", [&] { return kiosk.terminal().isHolding(); });
    // Leaves after a failed wait, since the release below makes sense only for a terminal that is
    // holding.
    if (QTest::currentTestFailed())
        return;
    QCOMPARE(kiosk.core().customer()->receiptDeliveryAddress(), "an@ex.org");
    QCOMPARE(kiosk.core().customer()->locatorNum(), "42");
    kiosk.terminal().release();

    guest.sees("orderNumberPage");
    QCOMPARE(guest.find("orderNumberPage")->state(), "email");
    leaveOrderNumberPage(kiosk, guest, "order number");
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // The amount is in hundredths: 499 + 540 + 520 is 1559, less 10 % is 1403.10, hence 140310.
    QCOMPARE(kiosk.terminal().payments[0].amount, 140310);
    QCOMPARE(kiosk.calls("finalize").size(), 1);
}

void BasicOrderTest::addsOncePerTapHoweverTheFlightEnds()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Simple"}});
    Guest &guest = kiosk.openForGuest();
    begin(kiosk, guest);
    guest.tap("menuPage/category:Pizza");
    // Gives the item's centre in the scene, so the touch can go to a bare position. A missing item
    // yields the point 0, 0.
    const auto middleOf = [&](const QString &path) {
        const QQuickItem *item = guest.find(path);
        return item ? item->mapToScene({item->width() / 2, item->height() / 2}) : QPointF();
    };

    // During the flight, and after it has crossed the button
    for (const int pause : {150, 350, 600})
        guest.tapTwice("menuPage/good:Mushroom pizza/quickAddButton", pause);
    // Another dish's card does not take the flying one's place.
    guest.touch(middleOf("menuPage/good:Margherita"));
    guest.tap("extendableProductCard/Close");
    guest.seesNo("extendableProductCard");
    // Three pauses with two taps each make six, and each tap has to give a line of its own.
    QCOMPARE(kiosk.lines(), QStringList(QVector<QString>(6, "1 Mushroom pizza").toList()));

    // Neither a flight nor a closing card brings a dish to the next guest.
    for (const bool byCard : {false, true}) {
        // The first pass still stands at the pizzas. The second follows a fresh visit and has to
        // choose the category again.
        if (byCard) {
            guest.tap("menuPage/category:Pizza");
            guest.tap("menuPage/good:Mushroom pizza/Mushroom pizza");
        }
        guest.tap(byCard ? "extendableProductCard/Add" : "menuPage/good:Mushroom pizza/quickAddButton");
        // Ends the visit right after the tap, without waiting for the basket, so the dish is still
        // on its way.
        kiosk.machine.submitEvent("TO_IDLE");
        kiosk.awaitIdle();
        begin(kiosk, guest);
        // Gives a late dish two seconds to turn up; compared at once, the basket could be empty
        // merely because it was too early.
        guest.lingers(2000);
        QCOMPARE(kiosk.lines(), QStringList());
    }
}

QTEST_MAIN(BasicOrderTest)
#include "basicordertest.moc"
