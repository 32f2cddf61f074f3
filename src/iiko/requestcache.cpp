#include "requestcache.h"

void RequestCache::insert(const QString &id, RpcMethod method, const QByteArray &data)
{
    if (!m_byId.contains(id)) {
        resetEntry(method.val());
        m_byId.insert(id, {id, method, data});
    }
    if (!m_queue.contains(id))
        m_queue.append(id);
}

std::optional<RequestInfo> RequestCache::take(const QString &id)
{
    if (!m_byId.contains(id))
        return std::nullopt;
    m_queue.removeOne(id);
    return m_byId.take(id);
}

void RequestCache::resetEntry(quint8 group)
{
    for (auto entry = m_byId.begin(); entry != m_byId.end();) {
        if (entry->method.isInGroup(group)) {
            m_queue.removeOne(entry.key());
            entry = m_byId.erase(entry);
        } else {
            ++entry;
        }
    }
}

std::optional<RequestInfo> RequestCache::dequeue()
{
    if (m_queue.isEmpty())
        return std::nullopt;
    return m_byId.value(m_queue.takeFirst());
}
