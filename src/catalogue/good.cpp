/*
 * Holds the basket state that goods share; each setter emits its signals only when the value
 * differs from the stored one.
 */
#include "good.h"

#include "product.h"

Good::Good(QObject *parent)
    : Entity(parent)
{
}

Good::~Good() = default;

Product *Good::product() const
{
    return m_product;
}

QVariantMap Good::mediaRoleInfoQml() const
{
    return m_product ? m_product->media().roleInfoQml() : QVariantMap();
}

void Good::setAmount(double amount)
{
    if (m_amount == amount)
        return;
    m_amount = amount;
    emit amountChanged();
}

void Good::setAddedRemotely(bool addedRemotely)
{
    if (m_addedRemotely == addedRemotely)
        return;
    m_addedRemotely = addedRemotely;
    emit addedRemotelyChanged();
}

void Good::setRemoteSum(double remoteSum)
{
    if (m_remoteSum == remoteSum)
        return;
    m_remoteSum = remoteSum;
    // externalPrice() is computed from the remote sum: going from -1 to 0 turns it from false to
    // true.
    emit remoteSumChanged();
    emit sumChanged();
    emit externalPriceChanged();
}
