#pragma once

#include <QMap>
#include <QMetaType>
#include <QObject>
#include <QVariantMap>

using StringMap = QMap<QString, QString>;

/// One payment of an order, taken by the card terminal or held by the back office.
struct PaymentData {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(qint64 amount MEMBER amount CONSTANT)
    Q_PROPERTY(bool hasReceipt MEMBER hasReceipt CONSTANT)
    Q_PROPERTY(QString receiptTemplate MEMBER receiptTemplate CONSTANT)
    Q_PROPERTY(StringMap receiptArgs MEMBER receiptArgs CONSTANT)
    Q_PROPERTY(QVariantMap transactionData MEMBER transactionData CONSTANT)

public:
    PaymentData() = default;
    PaymentData(const QString &name, qint64 amount, const QVariantMap &transactionData, const QString &receiptTemplate,
                const StringMap &receiptArgs)
        : name(name)
        , amount(amount)
        , hasReceipt(!receiptTemplate.isEmpty())
        , receiptTemplate(receiptTemplate)
        , receiptArgs(receiptArgs)
        , transactionData(transactionData)
    {
    }

    /// The key of the payment type, under which the basket files the payment.
    QString name;
    /// In hundredths.
    qint64 amount = 0;
    bool hasReceipt = false;
    QString receiptTemplate;
    StringMap receiptArgs;
    /// What the payment system needs for a refund.
    QVariantMap transactionData;
};

Q_DECLARE_METATYPE(PaymentData)
Q_DECLARE_METATYPE(StringMap)
