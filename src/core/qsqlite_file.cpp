#include "qsqlite.h"

#include <QDateTime>
#include <QFile>
#include <QSqlError>
#include <QSqlRecord>

#include <unistd.h>

#include <cstdio>

using Columns = tables::orders::Columns;
using Column = TableColumnDescription<Columns>;

QString QSQLite::databasePath = QStringLiteral("/etc/zet-iiko/orders.sqlite");

static const QList<Column> &columns()
{
    static const QString text = QStringLiteral("TEXT");
    static const QString integer = QStringLiteral("INTEGER");
    static const QString zero = QStringLiteral("DEFAULT 0");
    static const QList<Column> list{
        {Columns::userSession, text, QStringLiteral("PRIMARY KEY NOT NULL")},
        {Columns::timeStamp, integer, {}},
        {Columns::sendStatus, integer, zero},
        {Columns::fiscalizeStatus, integer, zero},
        {Columns::returnNeeded, integer, zero},
        {Columns::returnStatus, integer, zero},
        {Columns::returnFiscalized, integer, zero},
        {Columns::paymentInfo, text, {}},
        {Columns::orderInfo, text, {}},
        {Columns::orderParams, text, {}},
        {Columns::basketContent, text, {}},
        {Columns::sellReceiptData, text, {}},
    };
    return list;
}

/// The column names of the table that a file has.
static QStringList readHeader(const QSqlDatabase &database)
{
    QSqlQuery query(database);
    if (!query.exec(QStringLiteral("PRAGMA table_info('orders')")))
        qCWarning(OrdersDatabaseQSQLITE, "Failed to get table header");
    QStringList names;
    while (query.next())
        names.append(query.value(QStringLiteral("name")).toString());
    return names;
}

QSQLite::QSQLite(const QVariantMap &, QObject *parent)
    : OrdersDB(parent)
{
    qCDebug(OrdersDatabaseQSQLITE, "QSQLite::QSQLite");
    m_database = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"));
    m_database.setDatabaseName(databasePath);
    m_isValid = prepareFile();
}

QSQLite::~QSQLite()
{
    m_database.close();
}

bool QSQLite::prepareFile()
{
    if (!m_database.open()) {
        qCCritical(OrdersDatabaseQSQLITE, "Failed to open db file");
        return false;
    }
    qCInfo(OrdersDatabaseQSQLITE, "Database file opened");

    const QString problem = findProblem();
    if (problem.isEmpty() && m_database.tables().isEmpty()) {
        if (!createTable()) {
            qCCritical(OrdersDatabaseQSQLITE, "Failed to create table");
            return false;
        }
        qCInfo(OrdersDatabaseQSQLITE, "Table created");
        return true;
    }
    if (problem.isEmpty() && hasExpectedHeader()) {
        qCInfo(OrdersDatabaseQSQLITE, "Table already exists");
        return true;
    }
    if (problem.isEmpty())
        qCWarning(OrdersDatabaseQSQLITE, "Table header doesn't match. New table will be created");
    else
        qCWarning(OrdersDatabaseQSQLITE, "Database file can't be used (%s). New table will be created",
                  qUtf8Printable(problem));
    if (!recreateTable())
        return false;
    qCInfo(OrdersDatabaseQSQLITE, "New table created");
    return true;
}

/// Why the file cannot be read or written; empty when it can.
QString QSQLite::findProblem()
{
    QSqlQuery query(m_database);
    if (!query.exec(QStringLiteral("BEGIN IMMEDIATE")) || !query.exec(QStringLiteral("ROLLBACK"))
        || !query.exec(QStringLiteral("PRAGMA quick_check(1)")) || !query.next())
        return query.lastError().databaseText();
    const QString result = query.value(0).toString();
    return result == QLatin1String("ok") ? QString() : result;
}

bool QSQLite::hasExpectedHeader()
{
    QStringList expected;
    for (const Column &column : columns())
        expected.append(column.enumToName());
    return readHeader(m_database) == expected;
}

bool QSQLite::createTable()
{
    QStringList descriptions;
    for (const Column &column : columns())
        descriptions.append(QStringLiteral("%1 %2 %3").arg(column.enumToName(), column.type, column.constraint));
    return execute(QStringLiteral("CREATE TABLE orders (%1);").arg(descriptions.join(QStringLiteral(", ")))).isActive();
}

// The new file is built beside the old one and takes its place in one step, so that the unsent orders are in the store
// whenever the power goes.
bool QSQLite::recreateTable()
{
    const QString newPath = databasePath + QStringLiteral(".new");
    const auto fail = [this](const char *what) {
        m_database.close();
        m_database.setDatabaseName(databasePath);
        qCCritical(OrdersDatabaseQSQLITE, "QSQLite::recreateTable: %s", what);
        return false;
    };

    m_database.close();
    QFile::remove(newPath);
    m_database.setDatabaseName(newPath);
    if (!m_database.open())
        return fail("Failed to open db file");
    if (!createTable())
        return fail("Failed to create table");
    takeOverUnsentOrders();
    m_database.close();

    if (!replaceFile(newPath))
        return fail("Failed to rename table");
    m_database.setDatabaseName(databasePath);
    return m_database.open() || fail("Failed to open db file");
}

/// Moves the file aside and the new one in its place.
bool QSQLite::replaceFile(const QString &newPath)
{
    const QByteArray path = QFile::encodeName(databasePath);
    const QByteArray formerPath = path + '.' + QByteArray::number(QDateTime::currentMSecsSinceEpoch());
    if (link(path, formerPath) != 0)
        return false;
    // What SQLite left beside the old file belongs to it; it would destroy the new one.
    for (const char *suffix : {"-journal", "-wal", "-shm"})
        std::rename(path + suffix, formerPath + suffix);
    return std::rename(QFile::encodeName(newPath), path) == 0;
}

/// Copies what can be read of the orders that were paid and that the back office does not have.
void QSQLite::takeOverUnsentOrders()
{
    const QString connection = QStringLiteral("formerOrders");
    int count = 0;
    {
        QSqlDatabase former = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), connection);
        former.setConnectOptions(QStringLiteral("QSQLITE_OPEN_READONLY"));
        former.setDatabaseName(databasePath);
        if (former.open())
            count = copyUnsentOrders(former);
    }
    QSqlDatabase::removeDatabase(connection);
    if (count > 0)
        qCInfo(OrdersDatabaseQSQLITE, "Unsent orders taken over: %d", count);
}

int QSQLite::copyUnsentOrders(const QSqlDatabase &former)
{
    const QStringList header = readHeader(former);
    QStringList names;
    QStringList placeholders;
    for (const Column &column : columns()) {
        if (header.contains(column.enumToName())) {
            names.append(column.enumToName());
            placeholders.append(QStringLiteral("?"));
        }
    }
    if (!names.contains(Column::name(Columns::userSession)) || !names.contains(Column::name(Columns::sendStatus)))
        return 0;

    const QString list = names.join(QStringLiteral(", "));
    const QString insertion = QStringLiteral("INSERT OR IGNORE INTO orders (%1) VALUES (%2)")
                                  .arg(list, placeholders.join(QStringLiteral(", ")));
    int count = 0;
    m_database.transaction();
    // A damaged page ends the reading, so what lies behind it is read from the other end.
    for (const char *direction : {"ASC", "DESC"}) {
        QSqlQuery query(former);
        query.setForwardOnly(true);
        query.exec(QStringLiteral("SELECT %1 FROM orders WHERE sendStatus=0 ORDER BY rowid %2")
                       .arg(list, QLatin1String(direction)));
        while (query.next()) {
            QVariantList values;
            for (int i = 0; i < names.size(); ++i)
                values.append(query.value(i));
            count += qMax(0, execute(insertion, values).numRowsAffected());
        }
    }
    m_database.commit();
    return count;
}
