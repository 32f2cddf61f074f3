#pragma once

#include "common/codetable.h"
#include "common/runningoperation.h"

#include <QStringList>

extern const CodeTable failuresDescUCS;

/// What the replies to one request of a transaction or reconciliation add up to.
class UcsExchange
{
public:
    explicit UcsExchange(RunningOperation::Type type);

    /// The text of a message, which is in Windows-1251, up to its zero byte.
    static QString textOf(const QByteArray &message);

    /// `message` is the library's whole reply buffer.
    void read(const QByteArray &message);

    RunningOperation::Result result() const;
    QString rrn() const { return m_rrn; }
    QStringList slip() const { return m_slip; }
    QString lastText() const { return textOf(m_lastMessage); }

private:
    void readSlipText(const QByteArray &message);
    void readError(const QByteArray &message);
    void readPaymentResult(const QByteArray &message);
    void readRefundResult(const QByteArray &message);

    RunningOperation::Type m_type;
    bool m_approved = false;
    bool m_declined = false;
    QString m_errorCode;
    QString m_rrn;
    QStringList m_slip;
    QByteArray m_lastMessage;
};
