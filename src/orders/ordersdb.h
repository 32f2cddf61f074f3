#pragma once

#include "operationparams.h"

#include <QLoggingCategory>
#include <QMetaEnum>
#include <QObject>
#include <QVariantMap>

#include <functional>
#include <optional>

Q_DECLARE_LOGGING_CATEGORY(OrdersDatabase)

/// Keeps every order that was charged for, until the back office has it and for two weeks of possible refunds.
///
/// All operations but `orderExists` act on the order of the current guest session. Trouble is told by the signals; a
/// write for a session that has no order changes nothing.
class OrdersDB : public QObject
{
    Q_OBJECT

public:
    enum class Databases { QSQLITE = 0 };
    Q_ENUM(Databases)

    enum class Operations {
        none,
        orderExists,
        addOrder,
        updateOrder,
        removeOrder,
        setPositions,
        setPayments,
        setSend,
        setFiscalized,
        setOrderParams,
        setBasketContent,
        setReturnNeeded,
        setReturned,
        setReturnFiscalized,
        setAllOrdersSend,
        getPositions,
        getPayments,
        getOrderParams,
        getBasketContent,
        getNotSendOrders,
        removeOld,
        tryFix,
        setSellReceiptData,
        getSellReceiptData,
        returnProgress,
        writeTogether,
        isFiscalized
    };
    Q_ENUM(Operations)
    static inline const QMetaEnum opMetaEnum = QMetaEnum::fromType<Operations>();

    /// How far an order has come, and its refund.
    struct ReturnProgress {
        bool isPaid = false; ///< prefiscal mode stores an order before that
        bool isReturned = false;
        bool isReturnFiscalized = false;
    };

    using QObject::QObject;
    ~OrdersDB() override = 0;

    /// The caller asks `isValid()`.
    static OrdersDB *create(Databases type, const QVariantMap &args, QObject *parent);

    bool isValid() const { return m_isValid; }
    QString userSession() const { return m_userSession; }
    void setUserSession(const QString &userSession);
    virtual bool orderExists(const QString &userSession) = 0;
    /// False also when the order cannot be read.
    virtual bool isFiscalized() = 0;
    /// Nothing when the order cannot be read.
    virtual std::optional<ReturnProgress> returnProgress() = 0;
    /// What `writes` does reaches the disk at once, and so waits for it only once.
    virtual void writeTogether(const std::function<void()> &writes) = 0;

public slots:
    virtual void addOrder() = 0;
    virtual void updateOrder() = 0;
    virtual void removeOrder() = 0;
    virtual void setPositions(const QList<veskfp::Position> &positions) = 0;
    virtual void setPayments(const QVariantList &payments) = 0;
    virtual void setSend() = 0;
    virtual void setFiscalized() = 0;
    virtual void setOrderParams(const QVariantMap &params) = 0;
    virtual void setBasketContent(const QVariantMap &basket) = 0;
    virtual void setReturnNeeded() = 0;
    virtual void setReturned() = 0;
    virtual void setReturnFiscalized() = 0;
    virtual void setAllOrdersSend() = 0;
    virtual void setSellReceiptData(const QVariantMap &receiptData) = 0;
    virtual void getPositions(QList<veskfp::Position> &positions) = 0;
    virtual void getPayments(QVariantList &payments) = 0;
    virtual void getOrderParams(QVariantMap &params) = 0;
    virtual void getBasketContent(QVariantMap &basket) = 0;
    /// Appends one map for each paid order that the back office does not have, unless its money went back.
    virtual void getNotSendOrders(QVariantList &orders) = 0;
    virtual void getSellReceiptData(QVariantMap &receiptData) = 0;
    /// Forgets the orders that are too old for a refund, but none that is still to be sent.
    virtual void removeOld() = 0;
    /// A file that turns out to be sound is kept; a damaged one is put aside.
    virtual void tryFix() = 0;

signals:
    /// The store has stopped and waits for `tryFix`.
    void queryError(const QString &message = {});
    void fixSuccess();
    void fixError();
    /// The money of that order went back.
    void returned(const QString &userSession);

protected:
    QString m_userSession;
    bool m_isValid = false;
    Operations m_operation = Operations::none;
};
