#include "qsqlite.h"

#include "systempath.h"
#include "wholefile.h"

#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QSqlError>
#include <QSqlRecord>
#include <QUuid>

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <set>

using Columns = tables::orders::Columns;
using Column = TableColumnDescription<Columns>;

QString QSQLite::databasePath = systemPath("/etc/zet-iiko/orders.sqlite");

/// Where a repair builds the new file.
static const char *const newSuffix = ".new";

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

/// The store and all that lies beside it: journals, a repair's new file, a damaged one that was put aside, the note of
/// a payment. SQLite gives a new journal the rights of its store.
static void hideFiles()
{
    const QFileInfo store(QSQLite::databasePath);
    const QStringList names = store.dir().entryList({store.fileName() + QLatin1Char('*')}, QDir::Files);
    for (const QString &name : names)
        hideFromOthers(store.dir().filePath(name));
}

bool QSQLite::openFile()
{
    // A repair that was cut off has left its new file. It is complete when the old one has gone.
    if (QFile::exists(databasePath))
        QFile::remove(databasePath + newSuffix);
    else if (QFile::exists(databasePath + newSuffix))
        exchangeFiles();

    m_database.setDatabaseName(databasePath);
    if (!m_database.open())
        return false;
    hideFiles();
    // No write-ahead log: people copy, move and put back this one file, so it has to be the whole store. Only EXTRA
    // keeps the last statement through a power cut.
    for (const char *setting : {"journal_mode=DELETE", "synchronous=EXTRA"})
        QSqlQuery(m_database).exec(QStringLiteral("PRAGMA %1").arg(QLatin1String(setting)));
    return true;
}

bool QSQLite::prepareFile()
{
    if (!openFile()) {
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
    query.exec(QStringLiteral("PRAGMA integrity_check(1)"));
    const QString result = query.next() ? query.value(0).toString() : query.lastError().databaseText();
    return result == QLatin1String("ok") ? QString() : result;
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

/// Opens the file anew, since another one may lie in its place by now.
bool QSQLite::isSound()
{
    return QFile::exists(databasePath) && openFile() && findProblem().isEmpty() && hasExpectedHeader();
}

/// Tries it with an order that is gone again when the file is written, and makes up for what the store has missed.
bool QSQLite::takesOrders()
{
    const auto makeUp = [this](const auto &missed) {
        const QString error = execute(missed.first, missed.second).lastError().nativeErrorCode();
        const bool isThereAlready = error == QLatin1String("19"); // nobody could look before it was added
        return error.isEmpty() || isThereAlready;
    };
    const QString session = QUuid::createUuid().toString();
    // Up to the first failure: a full disk ends the transaction, and a locked file lets each statement wait anew.
    const bool written = m_database.transaction()
        && execute(QStringLiteral("INSERT INTO orders (userSession) VALUES (?)"), {session}).isActive()
        && execute(QStringLiteral("DELETE FROM orders WHERE userSession=?"), {session}).isActive()
        && std::all_of(m_missed.cbegin(), m_missed.cend(), makeUp) && m_database.commit();
    if (written) {
        m_missed.clear();
    } else {
        qCCritical(OrdersDatabaseQSQLITE, "The database file is sound but can't be written. It is left as it is");
        m_database.rollback();
    }
    return written;
}

/// Another program is writing the file.
bool QSQLite::isLocked()
{
    QSqlQuery query(m_database);
    if (!query.exec(QStringLiteral("BEGIN IMMEDIATE")))
        return query.lastError().nativeErrorCode() == QLatin1String("5");
    query.exec(QStringLiteral("ROLLBACK"));
    return false;
}

/// Begins a new file with the unsent orders of the old one, which stays beside it.
bool QSQLite::recreateTable()
{
    const char *failure = replaceFile();
    // After a failure, too: the old file still has the orders.
    if (!openFile() && !failure)
        failure = "Failed to open db file";
    if (failure)
        qCCritical(OrdersDatabaseQSQLITE, "QSQLite::recreateTable: %s", failure);
    return !failure;
}

/// What failed, or nothing. The old file stays in its place until the new one is complete.
const char *QSQLite::replaceFile()
{
    if (!QFile::exists(databasePath))
        return "Failed to rename table";
    // Only damage (no known format, corrupt, no database) is a reason to go on without the orders. A file that is
    // locked or on a full disk can be read later.
    const QString error = execute(QStringLiteral("SELECT COUNT(1) FROM sqlite_master")).lastError().nativeErrorCode();
    const QStringList damage{QStringLiteral("1"), QStringLiteral("11"), QStringLiteral("26")};
    if ((!error.isEmpty() && !damage.contains(error)) || isLocked())
        return "Failed to open db file";
    const QList<QVariantList> orders = readUnsentOrders();

    m_database.setDatabaseName(databasePath + newSuffix);
    if (!m_database.open())
        return "Failed to open db file";
    hideFiles();
    // What is cut off here is thrown away, so it needs no journal.
    QSqlQuery(m_database).exec(QStringLiteral("PRAGMA journal_mode=OFF"));
    if (!createTable() || !insertOrders(orders))
        return "Failed to create table";
    m_database.close();
    return exchangeFiles() ? nullptr : "Failed to rename table";
}

/// The orders that were paid and that the back office does not have, as far as they can be read.
QList<QVariantList> QSQLite::readUnsentOrders()
{
    // Else SQLite refuses a file that has lost its end.
    QSqlQuery(m_database).exec(QStringLiteral("PRAGMA writable_schema=ON"));
    // A damaged page ends a reading, in the table or in its index, but hardly in both at the same order.
    std::set<qint64> rows;
    for (const char *column : {"rowid", "userSession"}) {
        QSqlQuery query(m_database);
        query.setForwardOnly(true);
        query.exec(QStringLiteral("SELECT rowid FROM orders ORDER BY %1").arg(QLatin1String(column)));
        while (query.next())
            rows.insert(query.value(0).toLongLong());
    }

    QList<QVariantList> orders;
    QSqlQuery order(m_database);
    order.prepare(QStringLiteral("SELECT * FROM orders WHERE rowid=? AND sendStatus=0"));
    for (qint64 row : rows) {
        order.bindValue(0, row);
        if (!order.exec() || !order.next())
            continue;
        const QSqlRecord record = order.record();
        QVariantList values;
        for (const Column &column : columns())
            values.append(record.value(column.enumToName()));
        orders.append(values);
    }
    return orders;
}

bool QSQLite::insertOrders(const QList<QVariantList> &orders)
{
    const QString values = QStringLiteral("?,").repeated(columns().size()).chopped(1);
    m_database.transaction();
    for (const QVariantList &order : orders) {
        if (!execute(QStringLiteral("INSERT OR IGNORE INTO orders VALUES (%1)").arg(values), order).isActive())
            return false;
    }
    qCInfo(OrdersDatabaseQSQLITE, "Unsent orders taken over: %d", orders.size());
    return m_database.commit();
}

/// Puts the old file aside and the new one in its place. What is cut off in between, the next start finishes.
bool QSQLite::exchangeFiles()
{
    const QByteArray store = QFile::encodeName(databasePath);
    const QByteArray aside = store + '.' + QByteArray::number(QDateTime::currentMSecsSinceEpoch());
    if (std::rename(store, aside) != 0 && errno != ENOENT)
        return false;
    // What SQLite left beside the old file belongs to it; it would destroy the new one.
    for (const char *suffix : {"-journal", "-wal", "-shm"})
        std::rename(store + suffix, aside + suffix);
    return std::rename(store + newSuffix, store) == 0;
}
