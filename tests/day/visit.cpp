/*
 * Plays a guest at the kiosk's screen. A wish says what the guest wants, a route says which steps
 * do that in the present theme, and `make` chains entering, shopping and paying or leaving. Each
 * stage gives false as soon as one step fails, and the stages after it are then skipped. Success
 * is judged from outside the screen too: by counts of calls that the restaurant has received and
 * by the state "IDLE" at the end.
 */
#include "visit.h"

#include "confidential.h"
#include "restaurant.h"

#include <QDeadlineTimer>
#include <QRandomGenerator>

// In milliseconds. A touch or scan that has had no effect is repeated after this time.
static const int timeToTryAgain = 500;

// What a theme lacks is not wished for. Some draws are skipped for such themes, so one seed gives
// different wishes on different routes.
Wish Wish::random(const Route &route, QRandomGenerator &random)
{
    const auto chance = [&random](int percent) { return random.bounded(100) < percent; };
    Wish wish;
    // `leaveMenu` needs an empty basket, so the dish and the snack, which are on by default, are
    // switched off.
    if (chance(10) && !route.leaveMenu.isEmpty())
        return {.ending = LeavesAtOnce, .tapsDish = false, .scansSnack = false};
    wish.choosesOptions = chance(12);
    wish.tapsDish = chance(40);
    // Whoever has chosen nothing else scans, so the basket of a guest who stays is not empty. That
    // makes about 67% scan: 30%, and 52.8% of the other 70%.
    wish.scansSnack = chance(30) || !(wish.tapsDish || wish.choosesOptions);
    wish.ending = random.bounded(150) == 0 ? WalksAway : chance(50) ? PaysByCard : PaysByQrCode;
    wish.scansBeer = !route.showAge.isEmpty() && chance(10);
    if (wish.ending == PaysByCard) {
        // Points and mail exclude each other, as `pay` takes a single list of steps for the
        // payment.
        wish.spendsPoints = !route.spendPoints.isEmpty() && chance(15);
        wish.wantsMail = !route.payByCardWithMail.isEmpty() && !wish.spendsPoints && chance(10);
        wish.isDeclinedFirst = chance(8);
    }
    return wish;
}

QStringList Wish::describe() const
{
    // In the order of `Wish::Ending`, whose value is the index.
    static const QStringList endings{"pays by card", "pays by QR code", "leaves at once", "walks away"};
    QStringList words{endings[ending]};
    for (const auto &[applies, word] : {std::pair{tapsDish, "taps a dish"},
                                        {choosesOptions, "chooses options"},
                                        {scansSnack, "scans"},
                                        {scansBeer, "needs the staff's card"},
                                        {spendsPoints, "spends points"},
                                        {wantsMail, "wants the receipt by mail"},
                                        {isDeclinedFirst, "is declined first"}}) {
        if (applies)
            words.append(word);
    }
    return words;
}

Visit::Visit(Restaurant &restaurant, const Route &route)
    : m_restaurant(restaurant)
    , m_route(route)
{
}

bool Visit::make(const Wish &wish)
{
    // Who walks away leaves the basket as it is, and the kiosk must find back to "IDLE" unaided.
    const bool isDone = enter() && shop(wish)
        && (wish.ending == Wish::WalksAway
            || (wish.ending == Wish::LeavesAtOnce ? take(m_route.leaveMenu) : pay(wish)));
    return isDone && m_restaurant.awaitState("IDLE");
}

bool Visit::refund(const QString &session)
{
    m_restaurant.tell("ReturnPayment " + Confidential::refundCode + ' ' + session);
    return take(m_route.refund) && m_restaurant.awaitState("IDLE");
}

/// The kiosk ignores the touch while the registrar is busy with the last guest.
bool Visit::enter()
{
    RemoteGuest &guest = m_restaurant.guest;
    // Counted before the first touch, so that only a call made for this guest ends the wait.
    const int baskets = m_restaurant.calls("SubmitBasket");
    QDeadlineTimer nextTouch(0);
    return guest.waits("the guest's session", [&] {
        if (nextTouch.hasExpired() && guest.finds(m_route.startButton) && !guest.finds("menuPage")) {
            guest.tap(m_route.startButton);
            nextTouch.setRemainingTime(timeToTryAgain);
        }
        return m_restaurant.calls("SubmitBasket") > baskets;
    });
}

bool Visit::shop(const Wish &wish)
{
    return (!wish.tapsDish || take(m_route.plainDish)) && (!wish.choosesOptions || take(m_route.dishWithOptions))
        && (!wish.scansSnack || scanGood("donut")) && (!wish.scansBeer || scanGood("beer"));
}

/// The scanner is off until the page of the last dish has closed.
bool Visit::scanGood(const QString &id)
{
    RemoteGuest &guest = m_restaurant.guest;
    const QString code = m_restaurant.backOffice.answers.menu.product(id)["barcodes"].toArray().at(0).toString();
    QDeadlineTimer nextScan(0);
    return guest.seesNo(m_route.dishPage) && guest.waits(id + " in the basket", [&] {
        // Looked up before each scan, so that a scan that has worked is not repeated.
        if (m_restaurant.isInBasket(id))
            return true;
        if (nextScan.hasExpired() && guest.scan(code))
            nextScan.setRemainingTime(timeToTryAgain);
        return false;
    });
}

bool Visit::pay(const Wish &wish)
{
    const Steps &payment = wish.ending == Wish::PaysByQrCode ? m_route.payByQrCode
        : wish.spendsPoints                                  ? m_route.payByCardWithAccount
        : wish.wantsMail                                     ? m_route.payByCardWithMail
                                                             : m_route.payByCard;
    const int orders = m_restaurant.calls("finalize");
    // Set for each payment, which also clears what an earlier guest may have left.
    m_restaurant.bank.declinesNextCard = wish.isDeclinedFirst;
    return take(m_route.checkOut) && (!wish.scansBeer || take(m_route.showAge))
        && take(wish.spendsPoints ? m_route.spendPoints : m_route.skipAccount) && take(payment)
        && (!wish.isDeclinedFirst || take(m_route.tryAnotherCard)) && m_restaurant.awaitCall("finalize", orders);
}

bool Visit::take(const Steps &steps)
{
    // An empty list succeeds, so a stretch that the theme lacks is passed over.
    RemoteGuest &guest = m_restaurant.guest;
    return std::all_of(steps.begin(), steps.end(), [&guest](const Step &step) {
        switch (step.kind) {
        case Step::Tap:
            return guest.tap(step.path);
        case Step::Type:
            return guest.type(step.path, step.text);
        case Step::Scan:
            return guest.sees(step.path) && guest.scan(step.text);
        case Step::See:
            return guest.sees(step.path);
        }
        return false;
    });
}
