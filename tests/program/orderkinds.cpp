/*
 * Describes the orders to be played through on a kiosk, the devices to play them on and what
 * should come of each. An order is a row of functions that act as the guest: one fills the basket,
 * others change it, pay and leave, and each returns false as soon as a step fails. The sums that
 * the back office should see stand beside them, in hundredths. Order's methods combine a row with
 * the abilities of a registrar to tell which receipts and which paper to expect. Settings and menu
 * are made here too, because the steps and sums depend on them.
 */
#include "orderkinds.h"

#include "commands.h"
#include "demodata.h"

#include <QJsonDocument>

// A row names the registrar, the payment terminal beside it and the registrar's abilities. Each
// row has exactly one of ChecksCodes and RefusesCodes, which the orders "checked code" and
// "refused code" ask for in turn.
const QList<RegistrarKind> &registrarKinds()
{
    static const QList<RegistrarKind> kinds{
        {"Atol", "UCS", PrintsText | SendsReceipts | ChecksCodes | TakesNoSum | TakesNoPayment},
        {"Shtrikh", "SkyTech", PrintsText | RefusesCodes | TakesNoSum},
        {"RRElectro", "UCS", PrintsText | RefusesCodes | TakesNoSum},
        {"Pirit", "DualConnector", PrintsText | RefusesCodes | TakesNoSum},
        {"RAFP", "Mashreq", RefusesCodes},
        {"KSA+System", "UCS", PrintsText | RefusesCodes | TakesNoSum | TakesNoPayment},
        {"RAF+System", "Halyk", PrintsText | RefusesCodes},
        {"Atol+System", "UCS", PrintsText | SendsReceipts | ChecksCodes | TakesNoSum | TakesNoPayment},
        {"Dummy+Atol", "UCS", PrintsText | ChecksCodes | TakesNoSum | TakesNoPayment},
        {"Dummy", "Dummy", SendsReceipts | ChecksCodes | TakesNoSum | TakesNoPayment}, // on no paper but the log
    };
    return kinds;
}

// For a step that an order does not have. It must return true, or the order would count as failed
// at that point.
bool nothing(Restaurant &)
{
    return true;
}

static bool isInBasket(const Restaurant &r, const QString &good, int amount)
{
    const QList<QJsonObject> baskets = r.heard["SubmitBasket"];
    // Only the latest basket counts, as earlier ones show amounts that the guest has changed
    // since. Before the first one the object is empty, both loops have nothing to go through and
    // the answer is false.
    const QJsonObject content = baskets.isEmpty() ? QJsonObject() : baskets.last()["basketContent"].toObject();
    // A combo such as pizza-deal is sent as a package and not as a dish, so both lists are
    // searched.
    for (const char *list : {"dishes", "packages"}) {
        for (const QJsonValue &line : content[list].toArray()) {
            if (line["baseItemId"] == good && line["amount"] == amount)
                return true;
        }
    }
    return false;
}

// Waits until the basket has reached the back office, so that the next step does not start from an
// older state.
static bool gets(Restaurant &r, const QString &good, int amount = 1)
{
    return r.guest.waits(good + " in the basket", [&] { return isInBasket(r, good, amount); });
}

static bool takesDoughnut(Restaurant &r)
{
    return r.guest.scan("4600000000055") && gets(r, "donut");
}

static bool takesWater(Restaurant &r)
{
    return r.guest.scan("4600000000123") && gets(r, "water");
}

static bool takesLemonade(Restaurant &r)
{
    return r.guest.scan("010460000000010921abcdef") && gets(r, "lemonade");
}

// The same code as for the lemonade, but the kiosk shows an error that has to be closed. A
// doughnut is taken afterwards so that there is something to pay for: the order costs 10000, the
// price of the doughnut alone.
static bool takesNoLemonade(Restaurant &r)
{
    return r.guest.scan("010460000000010921abcdef") && r.guest.tap("scanErrorPopup/Ok") && takesDoughnut(r);
}

// Finds the combo and its water where menuForOrders() has put them.
static bool takesCombo(Restaurant &r)
{
    return r.guest.tap("menuPage/good:Pizza and a drink") && r.guest.tap("extendablePackageCard/good:Mushroom pizza")
        && r.guest.tap("extendablePackageCard/good:Still water") && r.guest.tap("extendablePackageCard/Add")
        && gets(r, "pizza-deal");
}

static bool leavesOutOnion(Restaurant &r)
{
    return r.guest.tap("menuPage/good:Garden burger") && r.guest.tap("extendableProductCard/good:Onion")
        && r.guest.tap("extendableProductCard/Add") && gets(r, "garden-burger");
}

static bool usesGiftCoupon(Restaurant &r)
{
    return r.guest.tap("menuPage/couponButton") && r.guest.type("keyboardDrawer", "GIFT")
        && r.guest.tap("keyboardDrawer/Activate") && r.guest.tap("infoPopup/Ok") && gets(r, "donut");
}

// The card number is scanned on the page for manual entry. With the account comes a discount of a
// tenth: the doughnut costs 90.00 instead of 100.00.
static bool logsIn(Restaurant &r)
{
    return r.guest.tap("menuPage/Get bonuses") && r.guest.tap("Loyalty card") && r.guest.sees("Enter manually")
        && r.guest.scan("12") && r.guest.sees("You have successfully logged*")
        && r.guest.tap("loyaltyChoicePopup/nextButton");
}

static bool takesDoughnutWithAccount(Restaurant &r)
{
    return logsIn(r) && takesDoughnut(r);
}

static bool takesWaterWithAccount(Restaurant &r)
{
    return logsIn(r) && takesWater(r);
}

static bool addsAnother(Restaurant &r)
{
    return r.guest.tap("cartPage/plusButton");
}

static bool addsTwo(Restaurant &r)
{
    // The second tap waits until the cart shows two, so that it does not come before the first has
    // taken effect. With the one already in the basket this makes three.
    return addsAnother(r) && r.guest.sees("cartPage/2*") && addsAnother(r);
}

static bool paysByCard(Restaurant &r)
{
    return r.guest.tap("paymentSelectionPage/cardButton");
}

static bool paysByCode(Restaurant &r)
{
    return r.guest.tap("paymentSelectionPage/sbpButton");
}

// isPaidHere() compares an order's step with this very function. If it were wrapped in another
// one, the order would count as paid at the kiosk.
static bool paysAtCashDesk(Restaurant &r)
{
    return r.guest.tap("paymentSelectionPage/preorderButton");
}

static bool spendsPoints(Restaurant &r, const QString &points)
{
    return r.guest.type("loyaltyPayingPage", points) && r.guest.tap("Spend bonuses and pay");
}

static bool paysByPoints(Restaurant &r)
{
    // Exactly the price of a doughnut with the discount, so nothing is left to pay by card.
    return spendsPoints(r, "90");
}

static bool paysByPointsAndCard(Restaurant &r)
{
    return spendsPoints(r, "20") && paysByCard(r);
}

static bool printsReceipt(Restaurant &r)
{
    // Opens the form for the address and goes back without filling it in, so the receipt is
    // printed although mail was on offer. hasNumberOnPaper() recognises this case by the function
    // itself.
    return r.guest.tap("sendCheckbox") && r.guest.tap("checkSendPopup/backButton") && paysByCard(r);
}

static bool entersAddress(Restaurant &r)
{
    return r.guest.type("mailEntry", "an@ex.org") && r.guest.tap("checkSendPopup/Continue");
}

static bool getsReceiptByMail(Restaurant &r)
{
    // The first tap on the card button brings up the form for the address. After that the way of
    // paying has to be chosen again.
    return paysByCard(r) && entersAddress(r) && paysByCard(r);
}

static bool paysByCodeWithMail(Restaurant &r)
{
    return paysByCode(r) && entersAddress(r) && paysByCode(r);
}

static bool paysForRefusedOrder(Restaurant &r)
{
    // The refusal must be in place before the guest pays, since the order is finalized after the
    // payment.
    return Commands(r.backOffice).run("refuse finalize") && paysByCard(r);
}

/// The back office gets the order behind the guest's back.
static bool readsThatOrderIsNotPlaced(Restaurant &r)
{
    // The message has to be seen before the back office answers again; only then can the order go
    // through and the kiosk return to its idle state.
    return r.guest.sees("orderNumberPage/The order cannot be placed*") && Commands(r.backOffice).run("answer finalize")
        && r.reaches("IDLE");
}

// The ordinary way to leave. hasNumberOnPaper() compares with this function, so an order that ends
// in any other way is expected to have no number on paper.
bool takesNumber(Restaurant &r)
{
    return r.handsOutNumber();
}

static bool beginsNewShift(Restaurant &r)
{
    const auto isClosed = [&r] { return r.kiosk.status().code == 423; };
    // The opening is sent only after the kiosk reports 423 for the closed shift. Sent at once, it
    // could arrive before the closing has had any effect.
    return Commands(r.backOffice).run("CafeSessionChanged closing") && r.guest.waits("the closed shift", isClosed)
        && Commands(r.backOffice).run("CafeSessionChanged opening") && r.reaches("IDLE");
}

// The fields are name, mode, shopping, paying and the payments in hundredths, followed where
// needed by a change in the cart and an ability the registrar must have. For "three marked,
// points" the sum is 3 × 62.10 = 186.30 after the discount, less 20.00 in points, which leaves
// 16630 for the card.
const QList<Order> &orderKinds()
{
    static const QList<Order> kinds{
        {"plain", PaysHere, takesDoughnut, paysByCard, {{"Card", 10000}}},
        {"combo", PaysHere, takesCombo, paysByCard, {{"Card", 57900}}},
        {"two combos", PaysHere, takesCombo, paysByCard, {{"Card", 115800}}, addsAnother},
        {"removed option", PaysHere, leavesOutOnion, paysByCard, {{"Card", 26900}}},
        {"marked", PaysHere, takesWater, paysByCard, {{"Card", 6900}}},
        {"two marked", PaysHere, takesWater, paysByCard, {{"Card", 13800}}, addsAnother},
        {"checked code", PaysHere, takesLemonade, paysByCard, {{"Card", 14900}}, nothing, ChecksCodes},
        {"refused code", PaysHere, takesNoLemonade, paysByCard, {{"Card", 10000}}, nothing, RefusesCodes},
        {"free", PaysHere, usesGiftCoupon, nothing, {}},
        {"points", PaysHere, takesDoughnutWithAccount, paysByPoints, {{"loyalty", 9000}}},
        // A third of what is left is no whole number of hundredths.
        {"three, points",
         PaysHere,
         takesDoughnutWithAccount,
         paysByPointsAndCard,
         {{"loyalty", 2000}, {"Card", 25000}},
         addsTwo},
        {"three marked, points",
         PaysHere,
         takesWaterWithAccount,
         paysByPointsAndCard,
         {{"loyalty", 2000}, {"Card", 16630}},
         addsTwo},
        {"QR code", PaysHere, takesDoughnut, paysByCode, {{"SBP", 10000}}},
        {"at the cash desk", PaysHere, takesDoughnut, paysAtCashDesk, {}},
        {.name = "not placed",
         .mode = PaysHere,
         .shops = takesDoughnut,
         .pays = paysForRefusedOrder,
         .payments = {{"Card", 10000}},
         .leaves = readsThatOrderIsNotPlaced},
        {.name = "refunded in the next shift",
         .mode = PaysHere,
         .shops = takesDoughnut,
         .pays = paysByCard,
         .payments = {{"Card", 10000}},
         .isFollowedBy = beginsNewShift},

        {"slip behind the receipt", MayGetMail, takesDoughnut, printsReceipt, {{"Card", 10000}}},
        {"mail", MayGetMail, takesDoughnut, getsReceiptByMail, {{"Card", 10000}}},
        {"mail, QR code", MayGetMail, takesDoughnut, paysByCodeWithMail, {{"SBP", 10000}}},

        {"receipt first", GetsReceiptFirst, takesDoughnut, paysByCard, {{"Card", 10000}}},
        {"receipt first, QR code", GetsReceiptFirst, takesDoughnut, paysByCode, {{"SBP", 10000}}},
        {"receipt first, free", GetsReceiptFirst, usesGiftCoupon, nothing, {}},
        {"receipt first, points", GetsReceiptFirst, takesDoughnutWithAccount, paysByPoints, {{"loyalty", 9000}}},
        {"receipt first, points and card",
         GetsReceiptFirst,
         takesDoughnutWithAccount,
         paysByPointsAndCard,
         {{"loyalty", 2000}, {"Card", 7000}}},
        {"receipt first, at the cash desk", GetsReceiptFirst, takesDoughnut, paysAtCashDesk, {}},

        {"preorder", PaysAtCashDesk, takesDoughnut, nothing, {}},
    };
    return kinds;
}

bool Order::isPaidHere() const
{
    return mode != PaysAtCashDesk && pays != paysAtCashDesk;
}

bool Order::hasNumberOnPaper(int abilities) const
{
    // Mail replaces the paper only if the registrar can send. The order "mail" has no number on
    // paper with Atol, but has one with Pirit, which prints but does not send.
    const bool isSentByMail = mode == MayGetMail && pays != printsReceipt && abilities & SendsReceipts;
    return abilities & PrintsText && !isSentByMail && leaves == takesNumber;
}

QStringList Order::receipts(int abilities) const
{
    const qint64 sum = payments.value("Card") + payments.value("SBP"); // for points a receipt names no money
    // An order without money needs a registrar that accepts a zero sum, and one without any
    // payment, points included, needs TakesNoPayment as well. With Pirit, which has only the first
    // ability, "points" gives "sale 0.00" and "free" gives no receipts.
    const int needed = (sum > 0 ? 0 : TakesNoSum) | (payments.isEmpty() ? TakesNoPayment : 0);
    if (!isPaidHere() || (abilities & needed) != needed)
        return {};
    // The refund is for the full sum of the sale: 25000 gives "sale 250.00" and "return 250.00".
    return {QString::asprintf("sale %.2f", sum / 100.0), QString::asprintf("return %.2f", sum / 100.0)};
}

QByteArray settingsFor(Mode mode)
{
    static const QMap<Mode, QByteArray> special{
        {MayGetMail, "printSlipsAfterReceipts=true\nallowedReceiptDeliveryMethods=email\n"},
        {GetsReceiptFirst, "printSlipsAfterReceipts=true\nprefiscalMode=true\n"},
        {PaysAtCashDesk, "preorderMode=true\n"},
    };
    // The lines for the mode must come directly after [General], since an entry belongs to the
    // group above it. PaysHere is not in the map, and reading a const map then gives an empty
    // array and inserts nothing.
    return "[General]\n" + special[mode] + R"(externalPaymentTypes=points, sbp, preorder
scanDelayTimeout=0
submitBasketTimeout=10
[Menu]
quickAddMode=Simple
showCounterForDishWithModifiers=true
forceCloneProductWhenMarked=false
[Loyalty]
authEnabled=true
cartAuthType=hide
couponsEnabled=true
customerIdentifierTypes=phone, card, manual
[PostMenu]
receiptShowMinimumTimeout=10m
)";
}

static void append(QJsonObject &object, const QString &list, const QJsonObject &entry)
{
    // toArray() gives a copy, so the longer list has to be written back. A list that does not
    // exist yet starts out empty and is created this way.
    QJsonArray entries = object[list].toArray();
    entries.append(entry);
    object[list] = entries;
}

/// The doughnut's price stays whole with the guest's discount. The combo is on the first page, with a marked drink.
QByteArray menuForOrders()
{
    QJsonObject menu = DemoMenu().directory();
    // The sums in orderKinds() rest on this price: 100.00 for a guest without an account and 90.00
    // with one, which is also what paysByPoints() spends.
    editEntry(menu, "products", "donut", [](QJsonObject &good) { good["price"] = 100; });
    editEntry(menu, "groups", "burgers", [](QJsonObject &group) {
        append(group, "childGoods", {{"id", "pizza-deal"}, {"order", 9}});
    });
    editEntry(menu, "dishPackages", "pizza-deal", [](QJsonObject &combo) {
        // The drinks are nested two levels down, in a group of the combo, so the inner edit works
        // on the entry that the outer one hands over.
        editEntry(combo, "groups", "deal-drink", [](QJsonObject &group) {
            append(group, "dishes", {{"id", "water"}, {"priceModificationAmount", 0}});
        });
    });
    return QJsonDocument(menu).toJson();
}
