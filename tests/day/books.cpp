/*
 * Keeps one Sale for each guest's session and fills it from three sides: the bank's signals, the
 * kiosk's messages to the back office and the registrar's receipts. m_session, set by the last
 * SubmitBasket, decides where charges, refunds and receipts go, so closeVisit has to run before
 * the next guest submits a basket. In the end balance walks over the sales, compares each with the
 * back office's order book and reports what does not agree.
 */
#include "books.h"

#include "gauges.h"
#include "report.h"
#include "restaurant.h"

Books::Books(Restaurant &restaurant, Report &report)
    : m_restaurant(restaurant)
    , m_report(report)
{
    connect(&restaurant.backOffice, &BackOfficeServer::received, this, &Books::onMessage);
    // The bank emits this after sending its answer, so the clock measures the kiosk's work and not
    // the guest's time at the terminal.
    connect(&restaurant.bank, &Bank::charged, this, [this](qint64 amount) {
        m_sales[m_session].charged += amount;
        m_sinceApproval.start();
    });
    connect(&restaurant.bank, &Bank::refunded, this, [this](qint64 amount) { m_sales[m_session].refunded += amount; });
}

void Books::onMessage(const QJsonObject &message)
{
    const QString method = message["method"].toString();
    const QJsonValue params = message["params"];
    if (method == "SubmitBasket") {
        m_session = params["userSession"].toString();
    } else if (method == "finalize") {
        // Placings, resendings and cancellations name their session themselves, so they are booked
        // correctly even if m_session has moved on.
        m_sales[params["userSession"].toString()].placings.insert(message["id"].toString());
    } else if (method == "resendOrder") {
        m_sales[params["order"]["userSession"].toString()].resendings.insert(message["id"].toString());
    } else if (method == "addPayment" && m_sinceApproval.isValid()) { // which the kiosk calls once the order is stored
        m_storingTimes.append(double(m_sinceApproval.nsecsElapsed()) / 1e6);
        m_sinceApproval.invalidate();
    } else if (method == "cancelPayment") {
        m_sales[params["userSession"].toString()].isHoldCancelled = true;
    } else if (method == "AddMessage") {
        m_incidents.append(params["message"].toString());
    }
}

void Books::closeVisit(int number, const QString &kill)
{
    collectReceipts();
    // A kill can leave the clock running. Stopped here, it cannot time this approval against the
    // addPayment of a later visit.
    m_sinceApproval.invalidate();
    if (Sale &sale = m_sales[m_session]; sale.visit == 0) { // otherwise this guest got no session
        sale.visit = number;
        sale.kill = kill;
    }
}

void Books::collectReceipts()
{
    enum { SaleReceipt = 2, ReturnReceipt = 3 };
    const QList<PiritRegistrar::Document> receipts = m_restaurant.registrar.receipts();
    Sale &sale = m_sales[m_session];
    // The index carries over between calls: with 5 receipts seen and 7 in the list, the sixth and
    // seventh go to the current session.
    for (; m_receiptsSeen < receipts.size(); ++m_receiptsSeen) {
        const PiritRegistrar::Document &receipt = receipts[m_receiptsSeen];
        (receipt.type == SaleReceipt ? sale.receipts : sale.returnReceipts).append(receipt.sum);
    }
}

QString Books::refundable() const
{
    const OrderBook &orders = m_restaurant.backOffice.answers.orders;
    const bool byCardAlone = orders.payments(m_session).keys() == QStringList{"Card"};
    // An empty result means that there is nothing to refund. Points or SBP besides the card rule a
    // refund out, and so does a kill.
    return orders.isPlaced(m_session) && byCardAlone && m_sales[m_session].kill.isEmpty() ? m_session : QString();
}

void Books::expectRefund(const QString &session)
{
    m_sales[session].isRefundDue = true;
}

int Books::balance()
{
    const OrderBook &orders = m_restaurant.backOffice.answers.orders;
    int lostAndReported = 0;
    for (auto sale = m_sales.cbegin(); sale != m_sales.cend(); ++sale) {
        const QString &session = sale.key();
        // The bank sees cards alone, so SBP payments are added from the order book. In the
        // branches after the one for booked payments that share is 0, and paid is the card charge.
        const qint64 paid = sale->charged + orders.payments(session).value("SBP");
        if (paid > 0)
            m_report.count("orders paid");
        if (!orders.isPlaced(session) && !sale->receipts.isEmpty())
            fail(*sale, "a receipt for an order that was not placed");
        if (orders.isPlaced(session)) {
            checkPlaced(session, *sale);
        } else if (!orders.payments(session).isEmpty()) {
            fail(*sale, "a payment stays booked for an order that was not placed");
        } else if (paid > 0 && !sale->kill.isEmpty() && !m_incidents.filter(session).isEmpty()) {
            // With 50000 charged, no order and no payment booked, a killed visit lands here if an
            // incident names its session. Without such word it falls through to the failure below.
            m_report.say(
                QStringLiteral("LOST, and the staff were told: visit %1, killed %2").arg(sale->visit).arg(sale->kill));
            ++lostAndReported;
        } else if (paid > 0) {
            fail(*sale,
                 QStringLiteral("%1 was paid, and the back office has neither the order nor word of it").arg(paid));
        } else if (sale->isHoldCancelled && !m_incidents.filter(session).isEmpty()) {
            m_report.count("interrupted payments whose hold was cancelled after the restart");
        } else if (!m_incidents.filter(session).isEmpty()) {
            m_report.count("interrupted payments reported that had taken no money");
        }
    }
    // The guard also matters to max_element, which gives the end iterator for an empty list, and
    // that must not be read.
    if (!m_storingTimes.isEmpty()) {
        m_report.say(QStringLiteral("From the bank's approval until the order is stored: median %1 ms, longest %2 ms")
                         .arg(median(m_storingTimes), 0, 'f', 1)
                         .arg(*std::max_element(m_storingTimes.begin(), m_storingTimes.end()), 0, 'f', 1));
    }
    return lostAndReported;
}

void Books::checkPlaced(const QString &session, const Sale &sale)
{
    const OrderBook &orders = m_restaurant.backOffice.answers.orders;
    const QMap<QString, qint64> payments = orders.payments(session);
    m_report.count("orders placed");
    // A means of payment that was not used reads as 0, so an order paid by SBP passes with nothing
    // charged and no Card entry.
    if (payments.value("Card") != sale.charged || orders.rest(session) != 0) {
        fail(sale,
             QStringLiteral("the bank took %1, the back office booked %2 and lacks %3")
                 .arg(sale.charged)
                 .arg(payments.value("Card"))
                 .arg(orders.rest(session)));
    }

    // A kiosk that died before the answer cannot know that its order arrived, and offers it again under its session.
    if (sale.placings.size() > 1 || sale.resendings.size() > (sale.kill.isEmpty() ? 0 : 1))
        fail(sale,
             QStringLiteral("placed %1 times and resent %2 times")
                 .arg(sale.placings.size())
                 .arg(sale.resendings.size()));
    if (!sale.resendings.isEmpty())
        m_report.count(sale.placings.isEmpty() ? "orders that came only after the restart"
                                               : "orders offered again after the restart");

    const qint64 sum = std::accumulate(payments.begin(), payments.end(), qint64(0));
    // Points do not appear on the receipt: Card 47000 and loyalty 3000 make a sum of 50000 and one
    // receipt for 47000. Comparing whole lists checks number and amount together.
    const QList<qint64> receipt{sum - payments.value("loyalty")};
    if (sale.receipts.isEmpty() && !sale.kill.isEmpty() && !m_incidents.filter(session).isEmpty())
        m_report.count("orders left without a receipt by a kill, and the staff were told");
    else if (sale.receipts != receipt)
        fail(sale,
             QStringLiteral("%1 receipts, the first for %2, in place of one for %3")
                 .arg(sale.receipts.size())
                 .arg(sale.receipts.value(0))
                 .arg(receipt[0]));

    // A refund that is due has to return the whole charge and print one return receipt for the
    // amount of the sale. If none is due, any refunded money or return receipt is a failure.
    if (sale.refunded != (sale.isRefundDue ? sale.charged : 0)
        || sale.returnReceipts != (sale.isRefundDue ? receipt : QList<qint64>()))
        fail(sale,
             QStringLiteral("%1 of %2 refunded, with %3 receipts")
                 .arg(sale.refunded)
                 .arg(sale.charged)
                 .arg(sale.returnReceipts.size()));
}

void Books::fail(const Sale &sale, const QString &text)
{
    // The last two arguments go in together in one pass, so a percent sign followed by a digit in
    // the text is not taken for a placeholder.
    m_report.fail(
        QStringLiteral("visit %1%2: %3").arg(sale.visit).arg(sale.kill.isEmpty() ? "" : ", killed " + sale.kill, text));
}
