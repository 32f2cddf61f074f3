#pragma once

#include "dish.h"
#include "paymentdata.h"
#include "qmlproperty.h"

#include <QMultiHash>
#include <QTimer>

/// What the guest orders and has paid for it so far. The back office prices the order: every change asks for its
/// submission, and an answer counts only while `revision` still is the one that was sent.
class Basket : public ObjectListModel<Good>
{
    Q_OBJECT
    /// Dishes that go well with those in the basket.
    Q_PROPERTY(ObjectListModelBase *relatedProducts READ relatedProducts CONSTANT)
    QML_READONLY_AUTO_PROPERTY(double, lastPayment)
    /// Never falls, so that a late answer is told from the current one even after the basket was cleared.
    QML_READONLY_AUTO_PROPERTY(qulonglong, revision)
    QML_READONLY_AUTO_PROPERTY(bool, isLocked)
    Q_PROPERTY(bool isSufficient READ isSufficient NOTIFY isSufficientChanged)
    Q_PROPERTY(double sum READ sum NOTIFY sumChanged)
    Q_PROPERTY(double localSum READ localSum NOTIFY localSumChanged)
    Q_PROPERTY(double paidSum READ paidSum NOTIFY paidSumChanged)
    Q_PROPERTY(double remainingSum READ remainingSum NOTIFY remainingSumChanged)
    /// The amounts of all lines, added up.
    Q_PROPERTY(double totalAmount READ totalAmount NOTIFY sumChanged)

public:
    explicit Basket(QObject *parent = nullptr);

    ObjectListModel<Dish> *relatedProducts() const { return m_relatedProducts; }
    bool isSufficient() const;
    double sum() const;
    /// Without the lines that the back office added.
    double localSum() const;
    double paidSum() const;
    /// Negative when more was paid than the order costs.
    double remainingSum() const;
    double totalAmount() const;

    /// By the key of their payment type.
    const QMultiHash<QString, PaymentData> &payments() const { return m_payments; }
    /// The key of every payment, so a key may come several times.
    Q_INVOKABLE QList<QString> paymentsKeys() const { return m_payments.keys(); }

    /// How long the basket waits for further changes before it asks for its submission.
    void setSubmitTimeout(int milliseconds) { m_submitTimer.setInterval(milliseconds); }
    /// Asks for its submission once more, after the same time as behind a change.
    void submitLater();
    /// Finds the recommendations anew.
    void recaclRelatedProducts();

public slots:
    void addGood(QPointer<Good> goodPointer);
    /// Puts the good in the place of the one with that uuid.
    void replaceGood(QPointer<Good> goodPointer, const QString &targetUuid);
    void lock() { update_isLocked(true); }
    void clear() override;
    void addPayment(const PaymentData &payment);
    void removePayment(const QString &paymentType);

signals:
    void isSufficientChanged();
    void sumChanged();
    void localSumChanged();
    void paidSumChanged();
    void remainingSumChanged();
    void goodAdded();
    /// The back office should price the basket.
    void submitBasket();

private slots:
    void onDeleteGood(Good *good);
    void trySubmitBasket();

private:
    void insertGood(int row, Good *good);
    void finishAdding(Good *good);

    ObjectListModel<Dish> *const m_relatedProducts;
    QTimer m_submitTimer{this};
    QMultiHash<QString, PaymentData> m_payments;
};
