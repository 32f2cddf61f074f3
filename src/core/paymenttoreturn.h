#pragma once

#include "qmlproperty.h"

#include <QObject>
#include <QVariantList>

/// A refund that the back office has asked for. It is made once somebody enters its code at the kiosk.
class PaymentToReturn : public QObject
{
    Q_OBJECT

    QML_READONLY_AUTO_PROPERTY(QString, code)
    /// Names the order in the order store.
    QML_READONLY_AUTO_PROPERTY(QString, userSession)
    /// The one that registered the sale.
    QML_READONLY_AUTO_PROPERTY(QString, fiscalDevice)
    /// As the order store keeps them.
    QML_READONLY_AUTO_PROPERTY(QVariantList, payments)

public:
    /// The empty record, which stands for no refund.
    explicit PaymentToReturn(QObject *parent = nullptr);
    PaymentToReturn(const QString &code, const QString &userSession, const QString &fiscalDevice,
                    const QVariantList &payments, QObject *parent = nullptr);

    bool holdsRefund() const { return m_holdsRefund; }

private:
    const bool m_holdsRefund = false;
};
