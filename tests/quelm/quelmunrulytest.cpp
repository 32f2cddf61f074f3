/*
 * Plays one guest who touches the kiosk in awkward ways and then checks what is left: the basket's
 * lines, the machine's state and the payments at the terminal. Each test builds its own
 * `QuelmKiosk`, so no basket or payment passes from one test to the next. The two-finger tests run
 * once per row of a shared table, whose column holds a pointer to the `Guest` method that does the
 * tapping. Other tests hold back an answer of the back office with `tell()`, so that a tap falls
 * while the prices are still awaited.
 */
#include "quelmvisit.h"

using TwoFingers = void (Guest::*)(const QString &, const QString &, const Guest::Place &);
// `addColumn()` and QFETCH know a column by its meta type, so this pointer type has to be declared
// before a table can hold it.
Q_DECLARE_METATYPE(TwoFingers)

/// Guests who tap twice, use both hands, change their minds or walk away.
class QuelmUnrulyTest : public QObject
{
    Q_OBJECT

private slots:
    void secondFingerStartsNoSecondPayment_data() { addWaysToLift(); }
    void secondFingerStartsNoSecondPayment();
    void secondFingerAddsNothingAfterPay_data() { addWaysToLift(); }
    void secondFingerAddsNothingAfterPay();
    void secondFingerOpensNoSecondDish_data() { addWaysToLift(); }
    void secondFingerOpensNoSecondDish();
    void secondTapAnswersNothing();
    void impatientGuestHarmsNothing();
    void changeOfMindCallsOffTheWaitingPayment();
    void paysForNothingThatHasGoneSincePay();
    void guestWhoWalksAwayIsForgotten_data();
    void guestWhoWalksAwayIsForgotten();

private:
    // Shared by the two-finger tests, so that a new way to lift the fingers becomes a row in all
    // of them at once. The column must be called "way", because `tapWithBoth()` fetches it by that
    // name.
    static void addWaysToLift()
    {
        QTest::addColumn<TwoFingers>("way");
        QTest::newRow("in turn") << &Guest::tapBoth;
        QTest::newRow("together") << &Guest::tapTogether;
    }
};

// Works only in a test whose data function calls `addWaysToLift()`, since QFETCH reads the row
// that is running. A call through a pointer to a method knows no default arguments, so the place
// has to be passed on by hand.
static void tapWithBoth(Guest &guest, const QString &first, const QString &second,
                        const Guest::Place &place = Guest::Place::current())
{
    QFETCH(TwoFingers, way);
    (guest.*way)(first, second, place);
}

void QuelmUnrulyTest::secondFingerStartsNoSecondPayment()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    int qrPayments = 0;
    // Counting the signal also catches a QR payment that starts and ends between two checks, which
    // a look at the state would miss.
    connect(&kiosk.machine, &DieMaschine::enteredExtPProc, &kiosk, [&] { ++qrPayments; });
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");

    // Cancel comes first and must win: the selection page goes and the QR payment under the second
    // finger never starts.
    tapWithBoth(guest, "paymentSelectionPage/Отмена", "Оплата по QR");
    guest.seesNo("paymentSelectionPage");
    QCOMPARE(qrPayments, 0);

    guest.tap("basketPage/Оплатить");
    tapWithBoth(guest, "Оплата картой", "Оплата по QR");
    // Waits for the receipt and then for the idle screen, so a late QR payment would have had its
    // chance to start before the two counts are read.
    kiosk.leave(guest);
    QCOMPARE(qrPayments, 0);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
}

void QuelmUnrulyTest::secondFingerAddsNothingAfterPay()
{
    QuelmKiosk kiosk({{"General/preorderMode", true}});
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    // With the prices already in, an outstanding request cannot decide how the two taps turn out.
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });

    tapWithBoth(guest, "basketPage/Заказать", "basketPage/good:Пончик/plusButton");
    // If the second finger still counted, the line would read "2 Doughnut".
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
    guest.sees("postCheckoutPage*");
}

void QuelmUnrulyTest::secondFingerOpensNoSecondDish()
{
    QuelmKiosk kiosk({{"Menu/quickAddMode", "Sufficient"}});
    Guest &guest = kiosk.openForGuest();
    guest.tap("Заказать Том Ям с кухни");
    // The first finger opens one burger's page, the second would put another burger straight into
    // the basket. The single line awaited below shows that only the first one worked.
    tapWithBoth(guest, "menuPage/good:Двойной бургер", "menuPage/good:Классический бургер/quickAddButton");
    guest.tap("dishPage/В корзину");
    kiosk.awaitLines({"1 Double burger"});

    guest.tap("searchButton");
    // Typed in capitals although the dishes are written with small letters, so the search has to
    // ignore case to find both burgers.
    guest.type("searchDrawer", "БУР");
    tapWithBoth(guest, "searchDrawer/good:Двойной бургер", "searchDrawer/good:Классический бургер");
    guest.sees("dishPage/Двойной бургер");
    tapWithBoth(guest, "dishPage/Отменить", "dishPage/В корзину");

    guest.tap("menuPage/nextButton");
    tapWithBoth(guest, "promoProductDrawer/Не хочу", "promoProductDrawer/В корзину");
    guest.seesNo("promoProductDrawer");
    // Neither the burger whose page was cancelled nor the refused promo product may have joined
    // the first burger.
    QCOMPARE(kiosk.lines(), QStringList{"1 Double burger"});
}

void QuelmUnrulyTest::secondTapAnswersNothing()
{
    QuelmKiosk kiosk({{"Menu/quickAddMode", "Sufficient"}});
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);

    // The menu's "Назад", which empties the basket, comes up under each of these.
    guest.tapTwice("basketPage/Отменить", 330);
    guest.tap("searchButton");
    guest.tapTwice("searchDrawer/Назад", 330);
    guest.tap("menuPage/good:Классический бургер");
    guest.tapTwice("dishPage/Отменить", 330);
    guest.tap("category:Напитки");
    guest.tap("good:Апельсиновый сок");
    guest.tapTwice("dishPage/В корзину", 150);
    // The doughnut is still there, so none of the second taps reached the button that empties the
    // basket. One juice, not two, shows that the double tap on the dish page added it once.
    kiosk.awaitLines({"1 Doughnut", "1 Orange juice"});

    // The next line moves up under the finger.
    guest.tap("menuPage/nextButton");
    // The first tap takes the only doughnut away and its line disappears. The second must not take
    // the juice that has moved into its place.
    guest.tapTwice("basketPage/good:Пончик/minusButton", 200);
    QCOMPARE(kiosk.lines(), QStringList{"1 Orange juice"});
    // The minus removes the last juice, so the plus has no line left to act on and the basket has
    // to end up empty.
    guest.tapBoth("basketPage/good:Апельсиновый сок/minusButton", "basketPage/good:Апельсиновый сок/plusButton");
    kiosk.awaitLines({});
}

void QuelmUnrulyTest::impatientGuestHarmsNothing()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);

    // Set after the scan, so the promo drawer is still closed by ordinary taps.
    guest.tapsAgainAfter = 700;
    guest.tap("basketPage/Отменить");
    guest.tap("searchButton");
    guest.tap("searchDrawer/Назад");
    guest.tap("category:Бургеры");
    guest.tap("menuPage/good:Классический бургер");
    guest.tap("dishPage/Отменить");
    guest.sees("menuPage");
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});

    guest.tap("menuPage/nextButton");
    guest.tap("basketPage/Оплатить");
    kiosk.tell("refuse holdPayment");
    guest.tap("Оплата по QR");
    guest.tap("qrErrorPage/Повторить оплату");
    guest.sees("paymentSelectionPage");
    // The button on the error page leads back to the selection page. A repeated tap that chose a
    // way to pay there would move the state on or leave a payment at the terminal.
    QCOMPARE(kiosk.state(), "PAYMENT_SELECTION");
    QCOMPARE(kiosk.terminal().payments.size(), 0);
    QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
}

void QuelmUnrulyTest::changeOfMindCallsOffTheWaitingPayment()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    // The order matters: with the answers off, the forced sync stays open, and the tap on pay has
    // to wait for it.
    kiosk.tell("ignore SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.tap("basketPage/Оплатить");

    // Changing the basket while the payment waits must call it off. Otherwise the arriving prices
    // would open the payment, and the plus further down could not be tapped. The count is one
    // doughnut scanned and two added, hence 3.
    guest.tap("basketPage/good:Пончик/plusButton");
    kiosk.tell("answer SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });
    guest.tap("basketPage/good:Пончик/plusButton");
    kiosk.awaitLines({"3 Doughnut"});
}

void QuelmUnrulyTest::paysForNothingThatHasGoneSincePay()
{
    QuelmKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    kiosk.scan(guest, iceCreamCode);
    kiosk.awaitLines({"1 Doughnut", "1 Ice cream"});
    guest.waits("the prices", [&] { return kiosk.core().storage()->synchronized(); });

    // "Pay" waits for the prices, and one line goes with them.
    kiosk.tell("ignore SubmitBasket");
    kiosk.core().storage()->forceSyncBasket();
    guest.tap("basketPage/Оплатить");
    kiosk.tell("answer SubmitBasket");
    sellOutDoughnuts(kiosk, guest);
    // No page announces that a payment did not start, so the test gives it a second to do so
    // before it reads the state.
    guest.lingers(1000);
    QCOMPARE(kiosk.state(), "MENU_BROWSING");
    guest.tap("scanErrorPopup/Ок");
    // The ice cream is still in the basket, so a fresh tap on pay must work once the popup is
    // closed.
    guest.tap("basketPage/Оплатить");
    guest.sees("paymentSelectionPage");
}

void QuelmUnrulyTest::guestWhoWalksAwayIsForgotten_data()
{
    QTest::addColumn<bool>("isPrefiscal");
    QTest::newRow("receipt last") << false;
    QTest::newRow("receipt first") << true;
}

void QuelmUnrulyTest::guestWhoWalksAwayIsForgotten()
{
    QFETCH(bool, isPrefiscal);
    QuelmKiosk kiosk({{"General/prefiscalMode", isPrefiscal}});
    Guest &guest = kiosk.openForGuest();
    // Stays in force for the whole test. It brings up the QR error page, while the card payment at
    // the end still succeeds.
    kiosk.tell("refuse holdPayment");

    for (const QString page : {"qrErrorPage", "paymentSelectionPage"}) {
        kiosk.scanDoughnut(guest);
        guest.tap("basketPage/Оплатить");
        if (page == "qrErrorPage")
            guest.tap("Оплата по QR");
        guest.sees(page + "/Отмена");
        QCOMPARE(kiosk.lines(), QStringList{"1 Doughnut"});
        // A check that fails inside a helper returns from that helper only, so the loop has to ask
        // before it goes on.
        QVERIFY(!QTest::currentTestFailed());

        // Runs the timer out at once instead of waiting for it. The next round then starts from
        // the idle screen, where a forgotten line would show up beside the new doughnut.
        kiosk.expire("resetTimer");
        kiosk.awaitIdle();
        guest.seesNo(page);
    }

    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    guest.tap("Оплата картой");
    kiosk.leave(guest);
    QCOMPARE(kiosk.terminal().payments.size(), 1);
    // The amount is that of this guest's one doughnut. Anything left over from the two guests
    // before would raise it.
    QCOMPARE(kiosk.terminal().payments[0].amount, 8900);
}

QTEST_MAIN(QuelmUnrulyTest)
#include "quelmunrulytest.moc"
