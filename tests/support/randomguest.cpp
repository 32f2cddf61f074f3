/*
 * Drives a shown kiosk with random taps, scans, expired timers, lost links and declined cards, and
 * checks its state on the way. letGuestRoam() draws one event per step from a seeded generator,
 * lets time pass and, once a visit has ended, waits for IDLE and calls checkIdleScreenIsAlone().
 * Handlers on the state machine meanwhile count the visits and check the age question. A failed
 * check in a helper or handler only returns from there, so the loop asks QTest whether the test
 * has failed.
 */
#include "randomguest.h"

#include "rules.h"
#include "shownkiosk.h"

#include <QRandomGenerator>
#include <QtTest>

/// Dishes with and without a card, one for adults, a marked one by its barcode and by its code, and two unknown ones.
static const QStringList codes{
    "4600000000017", "4600000000055", "4600000000116", "4600000000109", "0104600000000109215abcde93dGVz",
    "9990001",       "0000"};

static void letTimeRunOut(ShownKiosk &kiosk, const QStringList &timerNames)
{
    for (const QString &name : timerNames) {
        const auto *timer = kiosk.machine.findChild<QTimer *>(name);
        if (timer && timer->isActive())
            kiosk.expire(name);
    }
}

static void checkIdleScreenIsAlone(ShownKiosk &kiosk, Guest &guest, const char *idleScreen)
{
    const auto isAlone = [&] {
        const QQuickItem *page = guest.find(idleScreen);
        const QList<QQuickItem *> items = guest.findAll("*");
        // A page that is still fading or sliding in does not count. Items that draw nothing may
        // lie anywhere, and so may siblings of the page with a negative z.
        return page && page->opacity() == 1 && page->position().isNull()
            && std::none_of(items.begin(), items.end(), [page](QQuickItem *item) {
                   const bool isOnPage = item == page || page->isAncestorOf(item) || item->isAncestorOf(page);
                   const bool isBehindPage = item->z() < 0 && item->parentItem() == page->parentItem();
                   return !isOnPage && !isBehindPage && item->flags().testFlag(QQuickItem::ItemHasContents);
               });
    };
    // Leaving IDLE ends the wait too, as there is then no idle screen to look at.
    guest.waits("the idle screen to be alone", [&] { return !kiosk.machine.isActive("IDLE") || isAlone(); });
    QVERIFY(!kiosk.core().customer()->isAdult());
    QVERIFY(!kiosk.core().removingMarked());
    QCOMPARE(kiosk.lines(), QStringList());
}

void letGuestRoam(ShownKiosk &kiosk, quint32 seed, int steps, const char *idleScreen)
{
    QRandomGenerator random(qEnvironmentVariableIsSet("ZET_SEED") ? qEnvironmentVariableIntValue("ZET_SEED") : seed);
    if (qEnvironmentVariableIsSet("ZET_STEPS"))
        steps = qEnvironmentVariableIntValue("ZET_STEPS");
    Guest &guest = kiosk.openForGuest();

    // The handlers refer to local variables, so their connections must end with this function, as
    // they do with `listener`.
    QObject listener;
    bool visitHasEnded = false;
    int visits = 0;
    QObject::connect(&kiosk.machine, &DieMaschine::enteredIdle, &listener, [&] { visitHasEnded = true; });
    QObject::connect(&kiosk.machine, &DieMaschine::enteredMenuBrowsing, &listener, [&] { ++visits; });
    const bool checksAge = kiosk.core().theme()->layout() != QLatin1String("quelm");
    for (const char *state : {"LOYALTY_STATE", "PLACING_ORDER"}) {
        kiosk.machine.connectToState(
            state, &listener, QScxmlStateMachine::onEntry([&] {
                QVERIFY(!checksAge || !Rules::needsAgeCheck(&kiosk.basket(), kiosk.core().customer()->isAdult()));
            }));
    }

    for (int step = 0; step < steps && !QTest::currentTestFailed(); ++step) {
        // Of the 100 numbers, 0 to 5 scan, 6 to 9 stand for one rare event each, and the other 90
        // tap.
        const int fate = random.bounded(100);
        if (fate < 6)
            guest.scan(codes[random.bounded(codes.size())]);
        else if (fate < 7)
            letTimeRunOut(kiosk, {"resetTimer", "tryFixTimer"});
        else if (fate < 8)
            letTimeRunOut(kiosk, {"sessionWarnTimer"});
        else if (fate < 9)
            kiosk.backOffice.dropLink();
        else if (fate < 10)
            kiosk.terminal().outcomes << ScriptedTerminal::Declined;
        else
            guest.tapAnything(random);

        // Some touches come in the middle of an animation.
        guest.lingers(random.bounded(4) == 0 ? random.bounded(300) : 700);
        letTimeRunOut(kiosk, {"afterErrorTimer", "showReceiptTimer"});
        // The flag keeps this from running again in every step that the kiosk stays at IDLE.
        if (kiosk.machine.isVisitOver() && visitHasEnded) {
            kiosk.awaitIdle();
            visitHasEnded = false;
            checkIdleScreenIsAlone(kiosk, guest, idleScreen);
        }
    }
    QVERIFY2(QTest::currentTestFailed() || visits > 1, "The idle screen has started no second visit");
}
