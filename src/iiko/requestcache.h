#pragma once

#include "rpcmethod.h"

#include <QByteArray>
#include <QDeadlineTimer>
#include <QHash>
#include <QStringList>

#include <optional>

/// A message to the back office, complete as it is sent.
struct RequestInfo {
    QString id;
    RpcMethod method;
    QByteArray data;
    /// The guest session whose payment or order it is; empty for other methods.
    QString session;
    /// It has gone out, and `forgetWritten` has not been called since.
    bool written = false;
    /// Until then its answer may be arriving.
    QDeadlineTimer arrival = {};
};

/// The messages that still wait for their reply or could not be sent, and the order in which they are sent again.
class RequestCache
{
public:
    /// Files a message in place of those that its method replaces, and queues it. One that is filed already is only
    /// queued again, and one that has the very text of another is not filed.
    void insert(const QString &id, RpcMethod method, const QByteArray &data);
    bool contains(const QString &id) const { return m_byId.contains(id); }
    /// One without a method when it does not wait.
    RequestInfo value(const QString &id) const { return m_byId.value(id); }
    QList<RequestInfo> values() const { return m_byId.values(); }
    bool containsMethod(RpcMethod method) const { return !waiting(method).isEmpty(); }
    QList<RequestInfo> waiting(RpcMethod method) const;
    /// Ends the waiting of a message and returns it.
    std::optional<RequestInfo> take(const QString &id);
    /// Drops the messages of a group (`ReqData::groups`).
    void resetEntry(quint8 group);
    /// The message has gone out, and its answer may take that long to arrive.
    void giveTime(const QString &id, std::chrono::milliseconds time);
    bool isAnswerArriving() const;
    /// The message whose turn it is to be sent again. It leaves the queue and goes on waiting.
    std::optional<RequestInfo> dequeue();
    /// Takes its turn from a message, until `insert` queues it again.
    void unqueue(const QString &id) { m_queue.removeOne(id); }

    /// Notes that the message goes out now. Returns those that have to go out before it, the oldest first, and notes
    /// them too: a guest's payments and order must first arrive in the order in which they were made.
    QList<RequestInfo> beginWriting(const QString &id);
    /// Whatever went out and has no answer may never have arrived.
    void forgetWritten();

private:
    QHash<QString, RequestInfo> m_byId;
    QStringList m_queue;
    QStringList m_paymentSteps; ///< in the order in which they were made
};
