#pragma once

#include "argument.h"
#include "money.h"

#include <QObject>
#include <QStringList>

Q_DECLARE_LOGGING_CATEGORY(Payment)

/// A card terminal. The kiosk makes one from its settings and drives it with the operations below.
///
/// An operation that returns bool tells whether it was accepted. An accepted one ends with exactly one of its outcome
/// signals, whatever happens to the device or the line, and that on a later turn of the event loop: the caller changes
/// its own state after the call. A refused one has failed already; nobody waits for a signal, and if a terminal sends
/// one all the same, it is never a success.
///
/// "Success" is a completed operation, "Failed" a definite refusal by the card, the bank or the host, "Error" a fault
/// or an answer that makes no sense. The receipt data are the lines of the terminal's slip.
class VeskPayment : public QObject
{
    Q_OBJECT

public:
    enum class Processors { Dummy, DualConnector, Mashreq, Sabb, Sberbank, SkyTech, UCS, QNB, Halyk, Arcus };
    Q_ENUM(Processors)

    using QObject::QObject;
    ~VeskPayment() override = 0;

    /// The terminal named by "type", made from the whole map; null without a known type. The caller asks `isValid()`.
    static VeskPayment *create(const QVariantMap &args, QObject *parent);
    static VeskPayment *create(Processors type, const QVariantMap &args, QObject *parent);
    static QStringList processors();
    static QList<Argument> arguments(const QString &name);

    virtual bool isValid() = 0;
    /// Ends with `initializeOK` or `initializeError`.
    virtual void initialize() = 0;
    virtual bool testConnection() = 0;
    virtual void showServiceMenu() = 0;
    virtual bool makePayment(dec::decimal<2> amount) = 0;
    /// `transactionData` is what `paymentSuccess` gave for the payment that is refunded.
    virtual bool makePaymentReturn(dec::decimal<2> amount, const QVariantMap &transactionData) = 0;
    virtual bool makePaymentCancelLast() = 0;
    virtual bool makeReconciliation() = 0;
    virtual bool selfMaintenance() = 0;

    QString processorName() const;
    /// Keeps a slip as a file of its own: type "P" for a payment, "C" for a refund or cancellation, "R" for a
    /// reconciliation. False when it could not be written, which must not stop the operation.
    bool saveSlip(const QStringList &lines, const QString &type) const;

    static QString slipPath;

signals:
    void initializeOK();
    void initializeError();
    void connectionOK();
    void connectionError();
    void paymentSuccess(const QVariantMap &transactionData, const QStringList &receiptData = {});
    void paymentError(const QStringList &receiptData = {});
    void paymentFailed(const QStringList &receiptData = {});
    void paymentReturnSuccess(const QStringList &receiptData = {});
    void paymentReturnError(const QStringList &receiptData = {});
    void paymentReturnFailed(const QStringList &receiptData = {});
    void paymentCancelLastSuccess(const QStringList &receiptData = {});
    void paymentCancelLastError(const QStringList &receiptData = {});
    void paymentCancelLastFailed(const QStringList &receiptData = {});
    void reconciliationSuccess(const QStringList &receiptData = {});
    void reconciliationError(const QStringList &receiptData = {});
    void selfMaintenanceSuccess();
    void selfMaintenanceError();
};
