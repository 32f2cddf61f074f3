/*
 * Keeps the lines of an order together with the payments made for it, and derives the sums, the
 * remaining amount and the recommended dishes from them. A change of the lines raises
 * localSumChanged, from which the other sum signals follow, as do a higher revision and a restart
 * of the submit timer; when that runs out, a basket that is not empty asks for its submission.
 * Payments go another way, through paidSumChanged, and neither raise the revision nor start the
 * timer.
 */
#include "basket.h"

#include "money.h"
#include "relatedgood.h"

#include <QSet>

#include <algorithm>
#include <numeric>

Basket::Basket(QObject *parent)
    : ObjectListModel<Good>(parent, "name", "uuid")
    , m_relatedProducts(new ObjectListModel<Dish>(this, "name", "uuid"))
{
    m_submitTimer.setSingleShot(true);
    m_submitTimer.setInterval(200);

    connect(this, &Basket::countChanged, this, &Basket::localSumChanged);
    connect(this, &Basket::dataChanged, this, &Basket::localSumChanged);
    connect(this, &Basket::sumChanged, this, &Basket::remainingSumChanged);
    connect(this, &Basket::paidSumChanged, this, &Basket::remainingSumChanged);
    connect(this, &Basket::countChanged, this, &Basket::isSufficientChanged);
    connect(this, &Basket::localSumChanged, this, &Basket::sumChanged);
    connect(this, &Basket::localSumChanged, this, [this] {
        update_revision(m_revision + 1);
        // start() also restarts a running timer, so a burst of changes ends in one submission, one
        // interval after the last of them. With 200 ms, changes at 0, 150 and 300 ms are submitted
        // at 500 ms.
        m_submitTimer.start();
    });
    connect(&m_submitTimer, &QTimer::timeout, this, &Basket::trySubmitBasket);
}

double Basket::totalAmount() const
{
    double total = 0;
    for (const Good *good : *this)
        total += good->amount();
    return total;
}

// An empty basket is not sufficient; all_of alone would say it is, being true for an empty range.
bool Basket::isSufficient() const
{
    return !isEmpty() && std::all_of(begin(), end(), [](const Good *good) { return good->isSufficient(); });
}

// Two lines of 1.004 each count as 1.00 and come to 2.00, whereas their plain sum of 2.008 would
// become 2.01.
double Basket::sum() const
{
    // The back office prices each line in whole hundredths. What a weighed good costs beyond them must not add up.
    return std::accumulate(begin(), end(), dec::decimal<2>(),
                           [](dec::decimal<2> sum, const Good *good) { return sum + dec::decimal<2>(good->sum()); })
        .toDouble();
}

double Basket::localSum() const
{
    return std::accumulate(begin(), end(), 0.0, [](double sum, const Good *good) {
        return good->addedRemotely() ? sum : sum + good->localSum();
    });
}

// The start value is a qint64 because std::accumulate adds up in its type; a plain 0 would squeeze
// each partial sum into an int.
static qint64 paidHundredths(const QMultiHash<QString, PaymentData> &payments)
{
    return std::accumulate(payments.cbegin(), payments.cend(), qint64(0),
                           [](qint64 sum, const PaymentData &payment) { return sum + payment.amount; });
}

double Basket::paidSum() const
{
    return paidHundredths(m_payments) / 100.0;
}

// With a sum of 12.30, a payment of 1000 hundredths leaves (1230 - 1000) / 100.0 = 2.3, and a
// further 230 leaves exactly 0.
double Basket::remainingSum() const
{
    // Doubles would leave a guest who has paid everything with a tiny rest.
    return (dec::decimal<2>(sum()).hundredths() - paidHundredths(m_payments)) / 100.0;
}

void Basket::insertGood(int row, Good *good)
{
    connect(good, &Good::isSufficientChanged, this, &Basket::isSufficientChanged);
    connect(good, &Good::removeMe, this, &Basket::onDeleteGood);
    insert(row, good);
}

// The good has to be in the list by now, since the recommendations are gathered from the lines.
// Receivers of goodAdded find them up to date.
void Basket::finishAdding(Good *good)
{
    recaclRelatedProducts();
    good->saveState();
    emit goodAdded();
}

// A good that was deleted in the meantime leaves its QPointer null and is passed over.
void Basket::addGood(QPointer<Good> goodPointer)
{
    if (!goodPointer)
        return;
    insertGood(count(), goodPointer);
    finishAdding(goodPointer);
}

void Basket::replaceGood(QPointer<Good> goodPointer, const QString &targetUuid)
{
    Good *former = get(targetUuid);
    if (!goodPointer || !former)
        return;
    // The new good goes in while the former one still marks the row, and so the basket does not
    // run empty on the way. A former good in row 2 is pushed to row 3 and then removed by its
    // pointer.
    insertGood(indexOf(former), goodPointer);
    remove(former);
    finishAdding(goodPointer);
}

void Basket::onDeleteGood(Good *good)
{
    remove(good);
    recaclRelatedProducts();
}

// Unlike a change, this leaves a running timer alone: the submission that is already due serves
// this request too, and repeated calls cannot put it off.
void Basket::submitLater()
{
    if (!m_submitTimer.isActive())
        m_submitTimer.start();
}

// The basket may have lost its last line while the timer ran.
void Basket::trySubmitBasket()
{
    if (!isEmpty())
        emit submitBasket();
}

void Basket::clear()
{
    m_payments.clear();
    update_lastPayment(0);
    emit paidSumChanged();
    m_relatedProducts->clear();
    update_isLocked(false);
    ObjectListModel<Good>::clear();
}

// The amount is in hundredths: 1250 makes lastPayment 12.5. Several payments may share a name, and
// paidSum counts them all.
void Basket::addPayment(const PaymentData &payment)
{
    qInfo("Basket::addPayment: Adding payment type '%s' with amount %lli to payments", qUtf8Printable(payment.name),
          payment.amount);
    m_payments.insert(payment.name, payment);
    update_lastPayment(payment.amount / 100.0);
    emit paidSumChanged();
}

void Basket::removePayment(const QString &paymentType)
{
    qInfo("Basket::removePayment: Removing payment type '%s' from payments", qUtf8Printable(paymentType));
    // Takes out all payments of that type at once: with 500 and 300 under one name, paidSum falls
    // by 8.00. lastPayment keeps its value.
    if (m_payments.remove(paymentType) == 0) {
        qWarning("Basket::removePayment: No payment type '%s' in payments", qUtf8Printable(paymentType));
        return;
    }
    emit paidSumChanged();
}

/// The lists of goods that the dishes recommend for the basket: first the first list of each, then the second ones.
static QVector<QVector<QList<Good *>>> recommendations(const ObjectListModel<Good> &basket)
{
    QVector<QVector<QList<Good *>>> ranks;
    for (Good *good : basket) {
        const auto *dish = qobject_cast<const Dish *>(good);
        if (!dish)
            continue;
        // Counts only the basketRelated lists, so a skipped one leaves no gap. It never exceeds
        // ranks.size(), which is why one appended entry is enough. A dish with lists a1 and a2
        // followed by one with b1 gives {{a1, b1}, {a2}}.
        int rank = 0;
        for (const RelatedGood *list : *dish->relatedGoods()) {
            if (!list->basketRelated())
                continue;
            if (rank == ranks.size())
                ranks.append(QVector<QList<Good *>>());
            ranks[rank++].append(list->goods()->toList());
        }
    }
    return ranks;
}

/// The goods of all lists, which take turns with one good each.
static QList<Good *> inTurns(const QVector<QList<Good *>> &lists)
{
    int longest = 0;
    for (const QList<Good *> &list : lists)
        longest = std::max(longest, list.size());
    QList<Good *> goods;
    // A list that has run out is skipped while longer ones go on: {a, b, c} and {x} give a, x, b,
    // c.
    for (int turn = 0; turn < longest; ++turn) {
        for (const QList<Good *> &list : lists) {
            if (turn < list.size())
                goods.append(list[turn]);
        }
    }
    return goods;
}

// Goes through the ranks in order, so a dish that is recommended several times keeps its earliest
// place. Goods that are not dishes drop out.
void Basket::recaclRelatedProducts()
{
    QList<Dish *> dishes;
    QSet<QString> recommended;
    const auto ranks = recommendations(*this);
    for (const auto &lists : ranks) {
        const QList<Good *> goods = inTurns(lists);
        for (Good *good : goods) {
            auto *dish = qobject_cast<Dish *>(good);
            if (!dish || recommended.contains(dish->sourceUuid()))
                continue;
            recommended.insert(dish->sourceUuid());
            dishes.append(dish);
        }
    }
    // Most changes of the basket leave the recommendations alone, and then the guest's view of them does not jump.
    if (dishes == m_relatedProducts->toList())
        return;
    m_relatedProducts->clear();
    m_relatedProducts->append(dishes);
}
