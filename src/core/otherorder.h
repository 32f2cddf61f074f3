#pragma once

#include "ordersdb.h"

/// Turns the order store to an order of the past for as long as it lives. The store knows one current order, and that
/// has to be the present guest's again afterwards.
class OtherOrder
{
public:
    OtherOrder(OrdersDB *store, const QString &userSession)
        : m_store(store)
        , m_formerSession(store->userSession())
    {
        store->setUserSession(userSession);
    }
    OtherOrder(const OtherOrder &) = delete;
    ~OtherOrder() { m_store->setUserSession(m_formerSession); }

    OrdersDB *operator->() const { return m_store; }

private:
    OrdersDB *const m_store;
    const QString m_formerSession;
};
