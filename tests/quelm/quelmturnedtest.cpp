/*
 * Tests refunds on a screen turned by 90 degrees, where the guest's up and down are the window's
 * right and left. After one paid order the refund is asked for three times: the drawer is dragged
 * away, the code is entered wrongly too often, and at last it is right. Only the last request may
 * reach the terminal.
 */
#include "quelmvisit.h"

#include <QQuickWindow>

class QuelmTurnedTest : public QObject
{
    Q_OBJECT

private slots:
    void refundsOnAScreenMountedOnItsSide();
};

// In scene coordinates, with the rotation applied. A missing item gives an empty rectangle, so a
// wait simply goes on.
static QRect placeOf(const QQuickItem *item)
{
    return item ? item->mapRectToScene(item->boundingRect()).toRect() : QRect();
}

// Moves in steps of 100, as a finger would: from 1400 down to 200, with the release at 100.
static void dragToLeftEdge(QQuickWindow *window, QPoint from)
{
    QTest::mousePress(window, Qt::LeftButton, {}, from);
    for (; from.x() > 100; from.rx() -= 100)
        QTest::mouseMove(window, from);
    QTest::mouseRelease(window, Qt::LeftButton, {}, from);
}

void QuelmTurnedTest::refundsOnAScreenMountedOnItsSide()
{
    QuelmKiosk kiosk(QVariantMap{{"General/externalPaymentTypes", ""}});
    // The theme has to be changed before the kiosk opens.
    kiosk.backOffice.answers.theme["rotation"] = 90;
    Guest &guest = kiosk.openForGuest();
    kiosk.scanDoughnut(guest);
    guest.tap("basketPage/Оплатить");
    kiosk.leave(guest);

    const auto askForRefund = [&] {
        kiosk.tell("ReturnPayment 43");
        guest.waits("the drawer to fill the guest's lower three quarters",
                    [&] { return placeOf(guest.find("enterCodePage")) == QRect(0, 0, 1440, 1080); });
    };
    const auto acknowledge = [&](const QString &page) {
        guest.sees(page, page);
        guest.tap(page + "/Оки");
        kiosk.awaitIdle();
    };

    askForRefund();
    // Starts near the drawer's upper edge as the guest sees it, so the drag pulls it down and out.
    dragToLeftEdge(kiosk.screens().window(), {1400, 100});
    acknowledge("errorRefundPage");

    // After the fourth wrong code not even the right one is taken.
    askForRefund();
    // Four wrong codes, after which 3, 2, 1 and 0 attempts are left.
    for (int left = 3; left >= 0; --left) {
        guest.type("enterCodePage", "1");
        guest.tap("Готово");
        guest.sees(QString("Введённый код не верен, количество попыток ввода: %1").arg(left));
    }
    guest.shoot("wrong code");
    guest.type("enterCodePage", "C43");
    guest.sees("количество попыток ввода: 0");
    guest.waits("a disabled button", [&] { return !guest.find("Готово")->isEnabled(); });
    guest.tap("enterCodePage/Не хочу");
    acknowledge("errorRefundPage");
    QCOMPARE(kiosk.terminal().refunds.size(), 0);

    askForRefund();
    // Holds the terminal so that the card page can be seen before the refund is complete.
    kiosk.terminal().holds = true;
    guest.type("enterCodePage", "43");
    guest.shoot("code");
    guest.tap("Готово");
    guest.seesNo("enterCodePage");
    guest.sees("refundPage", "card");
    guest.waits("the terminal", [&] { return kiosk.terminal().isHolding(); });
    if (QTest::currentTestFailed())
        return;
    kiosk.terminal().release();
    acknowledge("successfulRefundPage");
    QCOMPARE(kiosk.terminal().refunds.size(), 1);
    QCOMPARE(kiosk.terminal().refunds[0].amount, 8900);
}

QTEST_MAIN(QuelmTurnedTest)
#include "quelmturnedtest.moc"
