/*
 * Picks the storage backend behind the order store interface and keeps the current guest session,
 * whose key the backend puts into its statements.
 */
#include "ordersdb.h"

#include "enumname.h"
#include "qsqlite.h"

Q_LOGGING_CATEGORY(OrdersDatabase, "zet.ordersdb")

OrdersDB::~OrdersDB() = default;

OrdersDB *OrdersDB::create(Databases type, const QVariantMap &args, QObject *parent)
{
    qCDebug(OrdersDatabase, "OrdersDB::create(dbType)");
    switch (type) {
    case Databases::QSQLITE:
        return new QSQLite(args, parent);
    }
    // Ends the program, so no value needs to be returned here.
    qFatal("Unimplemented error: OrdersDB subclass %s not handled in 'create' method", enumName(type));
}

void OrdersDB::setUserSession(const QString &userSession)
{
    qCDebug(OrdersDatabase, "OrdersDB::setUserSession");
    qCInfo(OrdersDatabase, "Setting userSession to '%s'", qUtf8Printable(userSession));
    m_userSession = userSession;
}
