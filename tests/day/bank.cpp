/*
 * Answers the kiosk's card requests: a payment waits for cardTime before its answer, other
 * commands are approved at once, and signals tell Books and Killer what has happened.
 */
#include "bank.h"

#include "confidential.h"

#include <QRegularExpression>
#include <QTimer>

// In milliseconds, as QTimer::singleShot takes it.
static const int cardTime = 50; // a guest's seconds at the terminal

static qint64 field(const QByteArray &request, const QString &id)
{
    // A field that is missing or not a number gives 0, so a request without a command is approved
    // and emits nothing.
    return QRegularExpression("<field id=\"" + id + "\">(\\d+)<").match(request).captured(1).toLongLong();
}

Bank::Bank()
{
    behave(Behaviour::StaysSilent);
    connect(this, &HttpPeer::requested, this, &Bank::onRequest);
}

void Bank::onRequest()
{
    enum { Payment = 1, Refund = 4 };
    const QByteArray request = requests().constLast();
    const qint64 command = field(request, "25");
    if (command != Payment) {
        answer(request, true);
        if (command == Refund)
            emit refunded(field(request, "00"));
        return;
    }

    // The refusal is used up when the request arrives, so it hits this card alone and not the next
    // attempt.
    QTimer::singleShot(cardTime, this, [this, request, approves = !std::exchange(declinesNextCard, false)] {
        answer(request, approves);
        if (approves)
            emit charged(field(request, "0"));
    });
    emit cardRequested();
}

void Bank::answer(const QByteArray &request, bool approves)
{
    const QByteArray card = "<field id=\"10\">" + Confidential::bankCard.toLatin1() + "</field>";
    send(response(replyTo(request, approves).replace("</response>", card + "</response>")));
}
