#pragma once

#include <QStringList>

#include <algorithm>

/// The references that a driver gave its latest requests. An answer that comes after its time-out, or a second time,
/// must not pay for the next guest, and the reference that it quotes gives it away.
///
/// No terminal promises to quote one, so an answer without a known reference counts for the running request.
class RequestReferences
{
public:
    /// Empty for a request that carries none.
    void beginRequest(const QString &reference)
    {
        if (!m_current.isEmpty())
            m_earlier.prepend(m_current);
        if (m_earlier.size() > remembered)
            m_earlier.removeLast();
        m_current = reference;
    }

    QString current() const { return m_current; }

    bool namesCurrentRequest(const QString &text) const { return !m_current.isEmpty() && text.contains(m_current); }

    bool namesEarlierRequest(const QString &text) const
    {
        const auto isNamed = [&text](const QString &reference) { return text.contains(reference); };
        return !namesCurrentRequest(text) && std::any_of(m_earlier.begin(), m_earlier.end(), isNamed);
    }

private:
    static constexpr int remembered = 16;

    QString m_current;
    QStringList m_earlier;
};
