/*
 * Keeps waiting messages by id, with two lists of ids beside them: the queue of repeats and the
 * payment steps in the order they were made. `insert` fills all three, and `take` and `resetEntry`
 * clear all three, so no listed id lacks its message. `dequeue` takes only the turn.
 */
#include "requestcache.h"

#include <QJsonDocument>

#include <algorithm>
#include <utility>

static bool isPaymentStep(RpcMethod method)
{
    return method.val() == RpcMethod::AddPayment || method.val() == RpcMethod::HoldPayment
        || method.val() == RpcMethod::CancelPayment || method.val() == RpcMethod::Finalize;
}

// A text without a session gives an empty string, and such steps count as one session in
// `beginWriting`.
static QString sessionOf(RpcMethod method, const QByteArray &data)
{
    if (!isPaymentStep(method))
        return {};
    return QJsonDocument::fromJson(data)[QLatin1String("params")][QLatin1String("userSession")].toString();
}

void RequestCache::insert(const QString &id, RpcMethod method, const QByteArray &data)
{
    if (!m_byId.contains(id)) {
        // A request has its own id in its text. Messages have none, and one of a kind is enough.
        const auto isEqual = [&data](const RequestInfo &request) { return request.data == data; };
        if (std::any_of(m_byId.cbegin(), m_byId.cend(), isEqual))
            return;
        // Must precede the insertion, or a method that belongs to its own group would drop the
        // message just filed.
        resetEntry(method.val());
        m_byId.insert(id, {id, method, data, sessionOf(method, data)});
        if (isPaymentStep(method))
            m_paymentSteps.append(id);
    }
    // Also reached for a known id, which regains a turn at the end while its filed data stays
    // unchanged.
    if (!m_queue.contains(id))
        m_queue.append(id);
}

QList<RequestInfo> RequestCache::waiting(RpcMethod method) const
{
    QList<RequestInfo> requests;
    std::copy_if(m_byId.begin(), m_byId.end(), std::back_inserter(requests),
                 [method](const RequestInfo &request) { return request.method.val() == method.val(); });
    return requests;
}

std::optional<RequestInfo> RequestCache::take(const QString &id)
{
    if (!m_byId.contains(id))
        return std::nullopt;
    m_queue.removeOne(id);
    m_paymentSteps.removeOne(id);
    return m_byId.take(id);
}

void RequestCache::resetEntry(quint8 group)
{
    for (auto entry = m_byId.begin(); entry != m_byId.end();) {
        if (entry->method.isInGroup(group)) {
            m_queue.removeOne(entry.key());
            m_paymentSteps.removeOne(entry.key());
            entry = m_byId.erase(entry);
        } else {
            ++entry;
        }
    }
}

void RequestCache::giveTime(const QString &id, std::chrono::milliseconds time)
{
    const auto request = m_byId.find(id);
    if (request != m_byId.end())
        request->arrival.setRemainingTime(time);
}

// A default `QDeadlineTimer` has already expired, so messages that were never given time do not
// count.
bool RequestCache::isAnswerArriving() const
{
    return std::any_of(m_byId.cbegin(), m_byId.cend(),
                       [](const RequestInfo &request) { return !request.arrival.hasExpired(); });
}

std::optional<RequestInfo> RequestCache::dequeue()
{
    if (m_queue.isEmpty())
        return std::nullopt;
    return m_byId.value(m_queue.takeFirst());
}

// With steps A, B and D of one session, C of another and only A written, sending D returns B.
// `std::exchange` marks B as it is picked, and C keeps its flag.
QList<RequestInfo> RequestCache::beginWriting(const QString &id)
{
    const int position = m_paymentSteps.indexOf(id);
    if (position < 0)
        return {};
    // The id is known to be filed, so `[]` adds no entry and the reference stays valid through the
    // loop.
    RequestInfo &request = m_byId[id];
    request.written = true;
    QList<RequestInfo> earlier;
    for (int i = 0; i < position; ++i) {
        RequestInfo &step = m_byId[m_paymentSteps.at(i)];
        if (step.session == request.session && !std::exchange(step.written, true))
            earlier.append(step);
    }
    return earlier;
}

void RequestCache::forgetWritten()
{
    for (RequestInfo &request : m_byId)
        request.written = false;
}
