#include "qsqlite.h"

#include <QDateTime>
#include <QFile>
#include <QSqlError>
#include <QSqlRecord>

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <set>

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

QSQLite::QSQLite(const QVariantMap &, QObject *parent)
    : OrdersDB(parent)
{
    qCDebug(OrdersDatabaseQSQLITE, "QSQLite::QSQLite");
    m_database = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"));
    m_isValid = prepareFile();
}

QSQLite::~QSQLite()
{
    m_database.close();
}

bool QSQLite::openFile(const QString &path)
{
    m_database.setDatabaseName(path);
    if (!m_database.open())
        return false;
    // With less, a power cut can undo the last statement.
    QSqlQuery(m_database).exec(QStringLiteral("PRAGMA synchronous=EXTRA"));
    return true;
}

bool QSQLite::prepareFile()
{
    if (!openFile(databasePath)) {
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
    // SQLite opens a read-only file without complaint and fails with the first order.
    if (euidaccess(QFile::encodeName(databasePath), W_OK) != 0)
        return qt_error_string(errno);
    QSqlQuery query(m_database);
    if (query.exec(QStringLiteral("PRAGMA quick_check(1)")) && query.next()) {
        const QString result = query.value(0).toString();
        return result == QLatin1String("ok") ? QString() : result;
    }
    // Another program that holds the file says nothing about the orders in it.
    const QSqlError error = query.lastError();
    return error.nativeErrorCode() == QLatin1String("5") ? QString() : error.databaseText();
}

bool QSQLite::hasExpectedHeader()
{
    QStringList expected;
    for (const Column &column : columns())
        expected.append(column.enumToName());
    QSqlQuery query(m_database);
    if (!query.exec(QStringLiteral("PRAGMA table_info('orders')")))
        qCWarning(OrdersDatabaseQSQLITE, "Failed to get table header");
    QStringList names;
    while (query.next())
        names.append(query.value(QStringLiteral("name")).toString());
    return names == expected;
}

bool QSQLite::createTable()
{
    QStringList descriptions;
    for (const Column &column : columns())
        descriptions.append(QStringLiteral("%1 %2 %3").arg(column.enumToName(), column.type, column.constraint));
    return execute(QStringLiteral("CREATE TABLE orders (%1);").arg(descriptions.join(QStringLiteral(", ")))).isActive();
}

// The new file is built beside the old one, and both change places in one step, so that the unsent orders are in the
// store whenever the power goes.
bool QSQLite::recreateTable()
{
    const QString newPath
        = QStringLiteral("%1.%2").arg(databasePath, QString::number(QDateTime::currentMSecsSinceEpoch()));
    const char *failure = nullptr;
    if (!openFile(newPath))
        failure = "Failed to open db file";
    else if (!createTable() || !takeOverUnsentOrders())
        failure = "Failed to create table";
    m_database.close();
    if (!failure && !exchangeFiles(newPath))
        failure = "Failed to rename table";

    if (failure)
        QFile::remove(newPath);
    else if (!openFile(databasePath))
        failure = "Failed to open db file";
    if (failure)
        qCCritical(OrdersDatabaseQSQLITE, "QSQLite::recreateTable: %s", failure);
    return !failure;
}

/// Copies what can be read of the orders that were paid and that the back office does not have. False when the new file
/// does not take them.
bool QSQLite::takeOverUnsentOrders()
{
    const QString connection = QStringLiteral("formerOrders");
    bool done = true;
    {
        QSqlDatabase former = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), connection);
        former.setDatabaseName(databasePath);
        if (QFile::exists(databasePath) && former.open())
            done = copyUnsentOrders(former);
    }
    QSqlDatabase::removeDatabase(connection);
    return done;
}

/// The rows that a file has. A damaged page ends a reading, so the table and its index are both read from both ends.
static std::set<qint64> findRows(const QSqlDatabase &database)
{
    std::set<qint64> rows;
    for (const char *source : {"NOT INDEXED ORDER BY rowid", "NOT INDEXED ORDER BY rowid DESC", "ORDER BY userSession",
                               "ORDER BY userSession DESC"}) {
        QSqlQuery query(database);
        query.setForwardOnly(true);
        query.exec(QStringLiteral("SELECT rowid FROM orders %1").arg(QLatin1String(source)));
        while (query.next())
            rows.insert(query.value(0).toLongLong());
    }
    return rows;
}

bool QSQLite::copyUnsentOrders(const QSqlDatabase &former)
{
    const QSqlRecord header = former.record(QStringLiteral("orders"));
    QStringList names;
    QStringList placeholders;
    for (const Column &column : columns()) {
        if (header.contains(column.enumToName())) {
            names.append(column.enumToName());
            placeholders.append(QStringLiteral("?"));
        }
    }
    const QString list = names.join(QStringLiteral(", "));
    const QString insertion = QStringLiteral("INSERT OR IGNORE INTO orders (%1) VALUES (%2)")
                                  .arg(list, placeholders.join(QStringLiteral(", ")));
    QSqlQuery order(former);
    if (!order.prepare(QStringLiteral("SELECT %1 FROM orders WHERE rowid=? AND sendStatus=0").arg(list)))
        return true;

    int count = 0;
    m_database.transaction();
    for (qint64 row : findRows(former)) {
        order.bindValue(0, row);
        if (!order.exec() || !order.next())
            continue;
        QVariantList values;
        for (int i = 0; i < names.size(); ++i)
            values.append(order.value(i));
        const QSqlQuery copy = execute(insertion, values);
        if (!copy.isActive())
            return false;
        count += copy.numRowsAffected();
    }
    if (count > 0)
        qCInfo(OrdersDatabaseQSQLITE, "Unsent orders taken over: %d", count);
    return m_database.commit();
}

/// Puts the new file in the place of the store; the old one stays under the new one's name.
bool QSQLite::exchangeFiles(const QString &newPath)
{
    const QByteArray store = QFile::encodeName(databasePath);
    const QByteArray other = QFile::encodeName(newPath);
    // What SQLite left beside the old file belongs to it; it would destroy the new one.
    for (const char *suffix : {"-journal", "-wal", "-shm"})
        std::rename(store + suffix, other + suffix);
    return renameat2(AT_FDCWD, store, AT_FDCWD, other, RENAME_EXCHANGE) == 0;
}
