/*
 * Plays whole visits to a kiosk with the quelm theme: a guest taps, types and scans, and the tests
 * compare the pages, the basket's lines and the sums that reach the terminal. Each test has a
 * kiosk of its own, and changes to the menu are made before openForGuest(). Commands passed to
 * tell() steer what the kiosk hears from outside, such as late prices or dishes that run out. Two
 * static helpers edit the menu's JSON for the tests that need awkward dishes.
 */
#include "quelmvisit.h"
#include "shopping.h"

class QuelmOrderTest : public QObject
{
    Q_OBJECT

private slots:
    void ordersFromTheKitchenAndLeavesAPhoneNumber();
    void startsAVisitByAScan();
    void keepsTheBasketSound();
    void copesWithAnUntidyMenu();
    void asksForWhatASizeLacks();
    void dropsWhatHasSoldOutBetweenTwoGuests();
};

// Leads one guest through menu, search, offer, basket, card and phone number, then begins a second
// visit to see that nothing was carried over. The steps build on each other: each awaitLines()
// names the whole basket so far.
void QuelmOrderTest::ordersFromTheKitchenAndLeavesAPhoneNumber()
{
    QuelmKiosk kiosk({{"Menu/quickAddMode", "Simple"}});
    Guest &guest = kiosk.openForGuest();
    guest.sees("idlePage", "start");
    guest.tap("Заказать Том Ям с кухни");
    guest.sees("menuPage/good:Классический бургер", "menu");
    QVERIFY(!guest.find("menuPage/nextButton"));

    // A dish that needs a choice opens its page also by the plus.
    // The whole height between two entries takes a finger.
    guest.tap("category:Бургеры");
    const QQuickItem *pizza = guest.find("category:Пицца");
    const qreal pitch = pizza->y() - guest.find("category:Бургеры")->y();
    // Touches 0.4 of the pitch above the centre of the entry. With a pitch of 100 that is 40 up,
    // still 10 short of the middle between the two entries, so the touch has to count for the
    // pizzas.
    guest.touch(pizza->mapToScene(QPointF(pizza->width() / 2, pizza->height() / 2 - 0.4 * pitch)));
    guest.tap("good:Маргарита/quickAddButton");
    guest.sees("dishPage/* (Выберите значение)", "choice missing");
    guest.waits("a disabled button", [&] { return !guest.find("dishPage/nextButton")->isEnabled(); });
    guest.tap("modifier:Сырный борт");
    guest.seesNo("dishPage/* (Выберите значение)");
    guest.tap("dishPage/В корзину");
    guest.tap("category:Напитки"); // all its goods lie in groups below it
    guest.tap("good:Апельсиновый сок/quickAddButton");
    kiosk.awaitLines({"1 Margherita", "1 Orange juice"});
    guest.sees("menuPage/nextButton/2", "menu with footer");

    guest.tap("searchButton");
    guest.sees("searchDrawer");
    // An empty search must not yet claim that nothing was found.
    QVERIFY(!guest.find("Ничего не найдено"));
    guest.type("searchDrawer", "БУР");
    guest.sees("searchDrawer/good:Двойной бургер", "search");
    guest.tap("searchDrawer/key_erase");
    guest.sees("Ничего не найдено", "nothing found");
    guest.type("searchDrawer", "Р");
    guest.tap("searchDrawer/good:Классический бургер");
    guest.tap("modifier:Бекон");
    guest.sees("dishPage", "options");
    guest.tap("dishPage/В корзину");

    guest.tap("menuPage/nextButton");
    guest.sees("promoProductDrawer", "promo");
    guest.tap("promoProductDrawer/В корзину");
    // The burger with bacon and the one from the offer stay two lines of 1 instead of becoming one
    // line of 2.
    kiosk.awaitLines({"1 Margherita", "1 Orange juice", "1 Classic burger", "1 Classic burger"});
    guest.sees("basketPage/good:*Бекон*", "basket");
    guest.sees("basketPage/scrollMark");
    guest.tap("basketPage/Оплатить");
    guest.sees("paymentSelectionPage", "selection");

    // The way back leads to the basket, without a second offer.
    guest.tap("paymentSelectionPage/Отмена");
    guest.tap("basketPage/good:Апельсиновый сок/plusButton");
    guest.tap("basketPage/Оплатить");
    // Has to be set before the tap, so that the card page stays up while its sum is compared.
    kiosk.terminal().holds = true;
    guest.tap("Оплата картой");
    guest.waits("the terminal", [&] { return kiosk.terminal().isHolding(); });
    // A failure inside waits() does not end this function. Without the return the test would go on
    // with a terminal that is not holding.
    if (QTest::currentTestFailed())
        return;
    // Read only now, because the second juice has changed the sum since the first look at the
    // payment page.
    const double sum = kiosk.basket().sum();
    guest.sees(QString("paymentPage/%1 ₽").arg(sum), "card");
    kiosk.terminal().release();

    guest.sees("postCheckoutPage", "order number");
    guest.sees("postCheckoutPage/" + kiosk.core().currentOrderNumber());
    // The terminal counts in hundredths. Rounding is needed because a product such as 0.29 * 100
    // comes out slightly below 29 in a double.
    QCOMPARE(kiosk.terminal().payments.value(0).amount, qRound(sum * 100));
    guest.tap("Сообщить о готовности заказа");
    // Nine digits are one too few, so the button stays off. Of the "91" typed next, the 9
    // completes the number and the 1 is surplus and must be ignored, which leaves +7 (912)
    // 345-67-89.
    guest.type("enterPhoneNumberDrawer", "912345678");
    guest.waits("a disabled button", [&] { return !guest.find("Жду!")->isEnabled(); });
    guest.type("enterPhoneNumberDrawer", "91");
    guest.sees("+7 (912) 345-67-89", "phone");
    guest.tap("Жду!");
    guest.sees("Спасибо! Начинаем готовить", "cooking");
    // The call arrives some time after the tap, so it is awaited before its content is compared.
    guest.waits("the number", [&] { return !kiosk.calls("notifyOnReady").isEmpty(); });
    QCOMPARE(kiosk.calls("notifyOnReady").value(0)["notifyId"].toString(), "+79123456789");
    guest.seesNo("enterPhoneNumberDrawer");
    kiosk.leave(guest);

    // Nothing is left of that guest.
    guest.tap("Отсканировать и оплатить");
    guest.sees("menuPage/good:Классический бургер");
    guest.tap("searchButton");
    guest.sees("searchDrawer");
    // "БУР" is what the first guest typed into the search.
    QVERIFY(!guest.find("searchDrawer/БУР"));
}

// With this scan mode a scanned dish opens its page instead of going straight into the basket.
// With no external payment types the guest gets from the basket to payment without choosing a way
// to pay.
void QuelmOrderTest::startsAVisitByAScan()
{
    QuelmKiosk kiosk({{"Menu/scanQuickAddMode", "No"}, {"General/externalPaymentTypes", ""}});
    kiosk.removeThemeFolder();
    Guest &guest = kiosk.openForGuest();

    // Even a code that matches no dish takes the guest from the idle page to the menu, where the
    // error appears.
    kiosk.scan(guest, "0000");
    guest.sees("menuPage");
    guest.sees("scanErrorPopup", "scan error");
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
    guest.seesNo("scanErrorPopup");

    // The visit ends with the dish page open, and the scanner is on again for the next one.
    kiosk.scan(guest, doughnutCode);
    guest.sees("dishPage/Это не то блюдо", "scanned dish");
    QVERIFY(kiosk.machine.isActive("MENU_BROWSING"));
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
    guest.seesNo("dishPage");

    kiosk.scan(guest, doughnutCode);
    guest.sees("dishPage/Пончик");
    // A scan while a dish page is open must change nothing: the basket below gets the doughnut
    // alone.
    kiosk.scan(guest, "4600000000017");
    guest.tap("dishPage/В корзину");
    kiosk.awaitLines({"1 Doughnut"});
    guest.tap("menuPage/nextButton");
    guest.tap("promoProductDrawer/Не хочу");
    guest.tap("basketPage/Оплатить");
    guest.sees("postCheckoutPageWithoutCooking", "thanks");
    kiosk.leave(guest);
    // The size is compared first, since a failure returns before the first entry is accessed. 8900
    // hundredths are the 89 ₽ of one doughnut.
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    QCOMPARE(kiosk.terminal().payments[0].amount, 8900);
}

// Follows the basket through changes that could leave it inconsistent: marked goods, late prices,
// removal of the last item, and a basket cleared while its rows are still on screen.
void QuelmOrderTest::keepsTheBasketSound()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);

    kiosk.scan(guest, "0104600000000109215abcde93dGVz");
    guest.sees("basketPage/good:Лимонад в бутылке/minusButton", "marked");
    // A marked bottle can be taken out but not multiplied, so it has a minus and no plus.
    QVERIFY(!guest.find("basketPage/good:Лимонад в бутылке/plusButton"));
    QVERIFY(!guest.find("basketPage/scrollMark"));
    guest.tap("basketPage/good:Лимонад в бутылке/minusButton");
    // The removal has to be priced first, or the prices awaited below could be those of the
    // earlier change.
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });

    bool wasPriced = false;
    // Notes at the very moment the state is entered whether the prices had arrived. A check after
    // the page appears would come too late to tell.
    kiosk.machine.connectToEvent("entered.LOYALTY_STATE", &kiosk,
                                 [&](const QScxmlEvent &) { wasPriced = kiosk.core().storage()->synchronized(); });
    // Prices now take longer than the guest needs to reach the pay button, so the kiosk has to
    // wait for them by itself. Two doughnuts make 2 * 89 = 178.
    kiosk.tell("delay SubmitBasket 3000");
    guest.tap("basketPage/good:Пончик/plusButton");
    guest.tap("basketPage/Оплатить");
    guest.sees("paymentSelectionPage/178 ₽");
    QVERIFY(wasPriced);

    guest.tap("paymentSelectionPage/Отмена");
    // Two taps take the two doughnuts out one by one, and the emptied basket closes its page.
    guest.tap("basketPage/good:Пончик/minusButton");
    guest.tap("basketPage/good:Пончик/minusButton");
    guest.seesNo("basketPage");

    // The theme cannot ask for a combo's dishes.
    guest.tap("category:Бургеры");
    // Waiting for a burger shows that the category is filled, so the absence of the combo below
    // means something.
    guest.sees("menuPage/good:Классический бургер");
    QVERIFY(!guest.find("menuPage/good:Обед с бургером"));
    QVERIFY(!guest.find("category:Комбо"));
    kiosk.scan(guest, doughnutCode);
    guest.tap("menuPage/Назад");
    // After the way back the basket has to be empty, and an empty basket has no button to go on.
    kiosk.awaitLines({});
    guest.seesNo("menuPage/nextButton");

    // A line or an offer is still there for a moment after its row, and a change of language evaluates its bindings.
    kiosk.core().storage()->addGoodToBasket("classic-burger");
    guest.tap("menuPage/nextButton");
    guest.sees("basketPage/relatedDishes/good:Картофель фри");
    // No events are processed between clearing and the signal, so the rows of the removed line
    // still exist when their texts are evaluated again.
    kiosk.core().storage()->clearBasket();
    emit kiosk.core().languageSwitched();
    guest.sees("basketPage/Отсканируйте товары", "empty");
}

/// Long names, a dish without a picture, one whose picture never comes, and dishes that sell out during the visit.
static void makeUntidy(QJsonObject &menu)
{
    const auto rename = [&](const QString &list, const QString &id, const QString &name) {
        // Replaces all translations of the name, so Russian is the only language left for it.
        editEntry(menu, list, id, [&](QJsonObject &entry) { entry["nameTranslations"] = QJsonObject{{"ru", name}}; });
    };
    rename("groups", "burgers", "Фирменные бургеры и сэндвичи на углях");
    rename("groups", "pizza", "Безалкогольные коктейли");
    rename("products", "chicken-burger",
           "Большой <b>острый</b> бургер с курицей, халапеньо, сыром и луковым мармеладом");
    rename("products", "cheese", "Двойная порция выдержанного фермерского чеддера с трюфелем и перцем чили");
    editEntry(menu, "products", "chicken-burger", [](QJsonObject &burger) {
        burger["descriptionTranslations"]
            = QJsonObject{{"ru", QStringLiteral("Сочная курица в хрустящей панировке, свежие овощи. ").repeated(6)}};
        burger["media"] = QJsonObject{{"defaultImage", ""}};
        // Five digits and a fraction make the price long as well.
        burger["price"] = 12345.5;
    });
    editEntry(menu, "products", "double-burger", [](QJsonObject &burger) {
        burger["media"] = QJsonObject{{"defaultImage", "lost"}};
    });
}

void QuelmOrderTest::copesWithAnUntidyMenu()
{
    QuelmKiosk kiosk({{"Menu/quickAddMode", "Sufficient"}});
    editMenu(kiosk, makeUntidy);
    Guest &guest = kiosk.openForGuest();
    // Repeats the update until the dish is off, because the message from the back office may not
    // have arrived at the first attempt.
    const auto sellOut = [&](const QString &id) {
        kiosk.tell("RemainingAmountsChanged " + id + " no");
        guest.waits("the stop list", [&] {
            kiosk.core().storage()->doProductChangeAvailability(); // by itself it waits for the end of the visit
            return !kiosk.core().storage()->menuGood(id)->isEnabled();
        });
    };

    guest.tap("Заказать Том Ям с кухни");
    guest.tap("menuPage/good:Двойной бургер/quickAddButton");
    guest.sees("menuPage/nextButton", "menu");
    guest.tap("menuPage/good:Большой*");
    guest.sees("dishPage/scrollMark", "long dish");
    guest.tap("modifier:Двойная порция*");
    guest.shoot("dish");
    guest.tap("dishPage/В корзину");
    guest.tap("menuPage/nextButton");
    guest.sees("promoProductDrawer");
    // The dish runs out while it is being offered. Accepting it has to close the drawer and leave
    // the basket at its two lines.
    sellOut("classic-burger");
    guest.tap("promoProductDrawer/В корзину");
    guest.seesNo("promoProductDrawer");
    QCOMPARE(kiosk.lines().size(), 2);

    // A pricing that is still to come would take the line out.
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    // From here on no pricing is answered, so the line stays in the basket and can be shown as
    // sold out.
    kiosk.tell("ignore SubmitBasket");
    sellOut("double-burger");
    guest.sees("basketPage/good:Закончилось", "sold out");
    const QQuickItem *plus = guest.find("basketPage/good:Закончилось/plusButton");
    // The pointer is tested first, as find() gives nothing when no item matches.
    QVERIFY(plus && !plus->isEnabled());
}

/// A pizza whose usual crust does not come in its usual size, and that has a group of hidden options.
static void addPickyPizza(QJsonObject &menu)
{
    QJsonObject sizes;
    editEntry(menu, "products", "pepperoni", [&](QJsonObject &pizza) {
        // Keeps a copy of the sizes outside the lambda. The pizza has its scale written back at
        // once, so the changes to the copy further down affect the crust alone.
        sizes = pizza["scale"].toObject();
        sizes["defaultSize"] = "pizza-25";
        pizza["scale"] = sizes;
    });
    // The crust costs nothing in any size, so the price of the pizza depends on its own size only.
    for (const char *size : {"pizza-25", "pizza-30", "pizza-40"})
        editEntry(sizes, "sizes", size, [](QJsonObject &entry) { entry["price"] = 0; });
    // The smallest size is the pizza's default but is not for sale for this crust, which creates
    // the conflict the test needs.
    editEntry(sizes, "sizes", "pizza-25", [](QJsonObject &entry) { entry["allowedForSale"] = false; });
    editEntry(menu, "products", "thin-crust", [&](QJsonObject &crust) { crust["scale"] = sizes; });
    editEntry(menu, "dishes", "pepperoni", [](QJsonObject &pizza) {
        QJsonArray groups = pizza["groupModifiers"].toArray();
        // The new option starts as a copy of an existing one, so it has all the usual fields. Only
        // its product and its visibility are changed.
        QJsonObject box = groups.at(0)["items"][1].toObject();
        box["productId"] = "ketchup";
        box["isHidden"] = true;
        QJsonObject boxes = groups.at(0).toObject();
        boxes["groupId"] = "boxes";
        boxes["nameTranslations"] = QJsonObject{{"ru", "Коробка"}};
        // Nobody can choose from a hidden group, so it must not demand a choice.
        boxes["minimumAmount"] = 0;
        boxes["items"] = QJsonArray{box};
        groups.append(boxes);
        // The array was a copy, so it has to be stored back into the dish.
        pizza["groupModifiers"] = groups;
    });
}

void QuelmOrderTest::asksForWhatASizeLacks()
{
    QuelmKiosk kiosk({{"Menu/quickAddMode", "Sufficient"}});
    editMenu(kiosk, addPickyPizza);
    Guest &guest = kiosk.openForGuest();
    guest.tap("Заказать Том Ям с кухни");
    guest.tap("category:Пицца");
    guest.sees("good:Пепперони/450 ₽", "small");
    // The usual crust does not come in the small size, so the plus cannot add the pizza and opens
    // its page to ask for a crust.
    guest.tap("good:Пепперони/quickAddButton");
    guest.sees("dishPage/Тесто (Выберите значение)", "choice missing");
    QVERIFY(!guest.find("dishPage/Коробка"));
    guest.tap("dishPage/Отменить");

    // The other crust has run out, and with it the small pizza.
    kiosk.tell("RemainingAmountsChanged cheese-crust no");
    // The visit has to end first, since the menu takes over what has run out between two guests.
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();
    guest.tap("Заказать Том Ям с кухни");
    guest.tap("category:Пицца");
    guest.sees("good:Пепперони/560 ₽", "medium");
    guest.tap("good:Пепперони/quickAddButton");
    // No crust is left for the small pizza, so the medium one is offered at 560. The usual crust
    // does come in that size, so this time the plus adds it without a question.
    expectBasket(kiosk, guest, {"1 Pepperoni"}, 560);
}

void QuelmOrderTest::dropsWhatHasSoldOutBetweenTwoGuests()
{
    QuelmKiosk kiosk;
    // The menu opens with a category whose goods all lie in those below it.
    editMenu(kiosk, [](QJsonObject &menu) {
        // Moves the drinks to the front of the menu.
        editEntry(menu, "groups", "drinks", [](QJsonObject &drinks) { drinks["menuIndex"] = -1; });
    });
    Guest &guest = kiosk.openForGuest();
    guest.tap("Заказать Том Ям с кухни");
    guest.sees("menuPage/good:Апельсиновый сок");
    kiosk.tell("RemainingAmountsChanged juice no");
    kiosk.expire("resetTimer");
    kiosk.awaitIdle();

    guest.tap("Заказать Том Ям с кухни");
    // Another drink is awaited first, which shows that the category has been filled before the
    // juice is found missing.
    guest.sees("menuPage/good:Капучино");
    guest.seesNo("menuPage/good:Апельсиновый сок");
}

QTEST_MAIN(QuelmOrderTest)
#include "quelmordertest.moc"
