/*
 * Implements the order store on an SQLite table whose rows are addressed by guest session. Setters
 * go through update() or write(), getters mostly through readRow(), readJson() or readObject().
 * begin() opens an operation, and finalize() closes it and turns its result into log lines, state
 * and signals. A failed query normally clears m_isValid; reads and writes are then turned away
 * until tryFix() succeeds, while the refused writes are kept in m_missed. Lists and maps are
 * stored as compact JSON text.
 */
#include "qsqlite.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonObject>
#include <QSqlError>

Q_LOGGING_CATEGORY(OrdersDatabaseQSQLITE, "zet.ordersdb.qsqlite")

static constexpr qint64 keepingTime = 14LL * 24 * 60 * 60 * 1000;

/// Which orders the back office is still to get. Nobody waits for one whose money went back.
static const QString isToBeSent = QStringLiteral("(sendStatus=0 AND returnStatus=0)");

static QString toText(const QJsonDocument &document)
{
    return QString::fromUtf8(document.toJson(QJsonDocument::Compact));
}

static QString toText(const QVariantMap &map)
{
    return toText(QJsonDocument(QJsonObject::fromVariantMap(map)));
}

// A NULL column or broken JSON gives a null document, for which isArray() and isObject() are both
// false; callers use that to spot missing data.
static QJsonDocument fromText(const QVariant &text)
{
    return QJsonDocument::fromJson(text.toString().toUtf8());
}

bool QSQLite::orderExists(const QString &userSession)
{
    // COUNT gives a row even for an unknown session, so a missing order is a plain 0 here and is
    // not reported as empty data.
    const auto row = readRow(Operations::orderExists, QStringLiteral("SELECT COUNT(1) FROM orders WHERE userSession=?"),
                             {userSession});
    if (!row)
        return false;
    finalize(Result::Ok);
    return row->value(0).toInt() != 0;
}

bool QSQLite::isFiscalized()
{
    const auto row = readRow(Operations::isFiscalized,
                             QStringLiteral("SELECT fiscalizeStatus FROM orders WHERE userSession=?"), {m_userSession});
    if (!row)
        return false;
    finalize(Result::Ok);
    return row->value(0).toBool();
}

std::optional<OrdersDB::ReturnProgress> QSQLite::returnProgress()
{
    const auto row = readRow(Operations::returnProgress,
                             QStringLiteral("SELECT returnStatus, returnFiscalized, paymentInfo FROM orders "
                                            "WHERE userSession=?"),
                             {m_userSession});
    if (!row)
        return {};
    finalize(Result::Ok);
    // An order counts as paid once paymentInfo holds a JSON array, even "[]"; NULL reads as not
    // paid. The indexes follow the SELECT, while the struct starts with isPaid.
    return ReturnProgress{fromText(row->value(2)).isArray(), row->value(0).toBool(), row->value(1).toBool()};
}

void QSQLite::writeTogether(const std::function<void()> &writes)
{
    // With the lock from the start: a transaction that has read does not wait for another writer.
    write(Operations::writeTogether, QStringLiteral("BEGIN IMMEDIATE"), {});
    const bool hasBegun = m_isValid;
    // While this is set, write() keeps even successful statements in m_missed. If the second of
    // three writes fails, the rollback also undoes the first, so all three must be in the list; a
    // successful COMMIT clears it.
    m_writesTogether = true;
    writes();
    m_writesTogether = false;
    write(Operations::writeTogether, QStringLiteral("COMMIT"), {});
    if (m_isValid)
        m_missed.clear();
    else if (hasBegun)
        m_database.rollback();
}

void QSQLite::addOrder()
{
    write(Operations::addOrder, QStringLiteral("INSERT INTO orders (userSession, timeStamp) VALUES (?, ?)"),
          {m_userSession, QDateTime::currentMSecsSinceEpoch()});
}

void QSQLite::updateOrder()
{
    begin(Operations::updateOrder);
    finalize(Result::Ok);
}

void QSQLite::removeOrder()
{
    write(Operations::removeOrder, QStringLiteral("DELETE FROM orders WHERE userSession=?"), {m_userSession});
}

void QSQLite::setPositions(const QList<veskfp::Position> &positions)
{
    QJsonArray array;
    for (const veskfp::Position &position : positions)
        array.append(position.toJsonObject());
    update(Operations::setPositions, Columns::orderInfo, toText(QJsonDocument(array)));
}

void QSQLite::setPayments(const QVariantList &payments)
{
    update(Operations::setPayments, Columns::paymentInfo, toText(QJsonDocument(QJsonArray::fromVariantList(payments))));
}

void QSQLite::setOrderParams(const QVariantMap &params)
{
    update(Operations::setOrderParams, Columns::orderParams, toText(params));
}

void QSQLite::setBasketContent(const QVariantMap &basket)
{
    update(Operations::setBasketContent, Columns::basketContent, toText(basket));
}

void QSQLite::setSellReceiptData(const QVariantMap &receiptData)
{
    update(Operations::setSellReceiptData, Columns::sellReceiptData, toText(receiptData));
}

void QSQLite::setSend()
{
    update(Operations::setSend, Columns::sendStatus, 1);
}

void QSQLite::setFiscalized()
{
    update(Operations::setFiscalized, Columns::fiscalizeStatus, 1);
}

void QSQLite::setReturnNeeded()
{
    update(Operations::setReturnNeeded, Columns::returnNeeded, 1);
}

void QSQLite::setReturned()
{
    update(Operations::setReturned, Columns::returnStatus, 1);
    // Sent even if the write failed: the signal tells of the refund, not of the stored row.
    emit returned(m_userSession);
}

void QSQLite::setReturnFiscalized()
{
    update(Operations::setReturnFiscalized, Columns::returnFiscalized, 1);
}

void QSQLite::setAllOrdersSend()
{
    write(Operations::setAllOrdersSend, QStringLiteral("UPDATE orders SET sendStatus=1 WHERE sendStatus=0"), {});
}

void QSQLite::removeOld()
{
    // The limit lies 14 days, or 1,209,600,000 ms, before now. A row 15 days old goes if
    // sendStatus or returnStatus is 1, but stays while both are 0.
    write(Operations::removeOld, QStringLiteral("DELETE FROM orders WHERE timeStamp<? AND NOT %1").arg(isToBeSent),
          {QDateTime::currentMSecsSinceEpoch() - keepingTime});
}

void QSQLite::getPositions(QList<veskfp::Position> &positions)
{
    const auto document = readJson(Operations::getPositions, Columns::orderInfo);
    if (!document)
        return;
    // Anything but an array gives an empty one here, so damaged text and an empty list end alike,
    // and the caller's list stays as it was.
    const QJsonArray array = document->array();
    if (array.isEmpty())
        return finalize(Result::EmptyData);
    positions.clear();
    for (const QJsonValue &value : array)
        positions.append(veskfp::Position::fromJsonObject(value.toObject()));
    finalize(Result::Ok);
}

void QSQLite::getPayments(QVariantList &payments)
{
    const auto document = readJson(Operations::getPayments, Columns::paymentInfo);
    if (!document)
        return;
    // Unlike in getPositions(), an empty or missing array is a success here and leaves the caller
    // with an empty list.
    payments = document->array().toVariantList();
    finalize(Result::Ok);
}

void QSQLite::getOrderParams(QVariantMap &params)
{
    readObject(Operations::getOrderParams, Columns::orderParams, params);
}

void QSQLite::getBasketContent(QVariantMap &basket)
{
    readObject(Operations::getBasketContent, Columns::basketContent, basket);
}

void QSQLite::getSellReceiptData(QVariantMap &receiptData)
{
    readObject(Operations::getSellReceiptData, Columns::sellReceiptData, receiptData);
}

static void warnAboutSkippedOrder(const char *column)
{
    qCWarning(OrdersDatabaseQSQLITE, "Reply doesn't contain valid value for %s. Order will be skipped", column);
}

/// Null when the row holds no whole order.
static QVariantMap unsentOrder(const QSqlQuery &row)
{
    const QString userSession = row.value(QStringLiteral("userSession")).toString();
    if (userSession.isEmpty()) {
        warnAboutSkippedOrder("userSession");
        return {};
    }
    qCInfo(OrdersDatabaseQSQLITE, "Processing order %s.", qUtf8Printable(userSession));

    const QJsonDocument payments = fromText(row.value(QStringLiteral("paymentInfo")));
    const QJsonDocument basketContent = fromText(row.value(QStringLiteral("basketContent")));
    const QJsonDocument orderParams = fromText(row.value(QStringLiteral("orderParams")));
    // The warning names the first column that fails. Such a row is only skipped; it neither
    // invalidates the store nor holds back the other orders.
    const char *badColumn = !payments.isArray() ? "paymentInfo"
        : !basketContent.isObject()             ? "basketContent"
        : !orderParams.isObject()               ? "orderParams"
                                                : nullptr;
    if (badColumn) {
        warnAboutSkippedOrder(badColumn);
        return {};
    }
    return {{QStringLiteral("userSession"), userSession},
            {QStringLiteral("payments"), payments.array().toVariantList()},
            {QStringLiteral("basketContent"), basketContent.object().toVariantMap()},
            {QStringLiteral("orderParams"), orderParams.object().toVariantMap()}};
}

void QSQLite::getNotSendOrders(QVariantList &orders)
{
    begin(Operations::getNotSendOrders);
    if (!m_isValid)
        return finalize(Result::NotValid);
    QSqlQuery query = execute(QStringLiteral("SELECT * FROM orders WHERE %1").arg(isToBeSent));
    while (query.next()) {
        const QVariantMap order = unsentOrder(query);
        if (!order.isEmpty())
            orders.append(order);
    }
    // next() returns false both at the end and on an error, so lastError() must tell whether the
    // list is complete. Orders read before an error stay in it.
    finalize(query.lastError().isValid() ? Result::QueryError : Result::Ok);
}

void QSQLite::tryFix()
{
    begin(Operations::tryFix);
    if (isLocked()) // each of the steps below would wait for it anew, and the whole kiosk with them
        return finalize(Result::FixError);
    // The trouble may have been a lock or a full disk, and a new file would cost the orders that can be refunded.
    if (!isSound()) {
        if (!recreateTable())
            return finalize(Result::FixError);
        qCInfo(OrdersDatabaseQSQLITE, "QSQLite::tryFix: Table created");
    }
    // takesOrders() decides even when the file was found sound. An Ok from tryFix sets m_isValid
    // again and sends fixSuccess.
    finalize(takesOrders() ? Result::Ok : Result::FixError);
}

void QSQLite::begin(Operations operation)
{
    m_operation = operation;
    qCDebug(OrdersDatabaseQSQLITE, "QSQLite::%s", opMetaEnum.valueToKey(int(operation)));
}

void QSQLite::finalize(Result result)
{
    // Reset before any signal goes out: a slot called directly may start a new operation, whose
    // m_operation must not be wiped afterwards.
    const Operations operation = std::exchange(m_operation, Operations::none);
    const auto warn = [operation](const char *what) {
        qCWarning(OrdersDatabaseQSQLITE, "QSQLite::%s %s", opMetaEnum.valueToKey(int(operation)), what);
    };
    switch (result) {
    case Result::Ok:
        if (operation == Operations::tryFix) {
            m_isValid = true;
            emit fixSuccess();
        }
        break;
    case Result::NotValid:
        warn("db is not valid");
        break;
    case Result::QueryError:
        warn("query error");
        // A failed removal is only logged. The store stays valid, so write() does not keep the
        // statement either, except inside writeTogether().
        if (operation != Operations::removeOrder) {
            m_isValid = false;
            emit queryError();
        }
        break;
    case Result::EmptyData:
        warn("got empty data");
        break;
    case Result::FixError:
        emit fixError();
        break;
    }
}

void QSQLite::write(Operations operation, const QString &statement, const QVariantList &values)
{
    begin(operation);
    // isActive() is true after a statement that ran, so an UPDATE that matches no row still counts
    // as Ok.
    if (!m_isValid)
        finalize(Result::NotValid);
    else
        finalize(execute(statement, values).isActive() ? Result::Ok : Result::QueryError);
    // Checked after finalize(), which may just have cleared m_isValid, so that the failed
    // statement itself is kept as well as later ones. BEGIN and COMMIT are left out, as they
    // change no order themselves.
    if ((!m_isValid || m_writesTogether) && operation != Operations::writeTogether)
        m_missed.append({statement, values});
}

void QSQLite::update(Operations operation, Columns column, const QVariant &value)
{
    // A column name cannot be bound, so it is inserted as text from the enum. The session is taken
    // now, so a kept statement still concerns this order after setUserSession().
    write(
        operation,
        QStringLiteral("UPDATE orders SET %1=? WHERE userSession=?").arg(TableColumnDescription<Columns>::name(column)),
        {value, m_userSession});
}

// When a row is returned, the operation is still open and the caller must call finalize() after
// using it. When nothing is returned, finalize() has already run and the caller just returns.
std::optional<QSqlQuery> QSQLite::readRow(Operations operation, const QString &statement, const QVariantList &values)
{
    begin(operation);
    if (!m_isValid) {
        finalize(Result::NotValid);
        return {};
    }
    QSqlQuery query = execute(statement, values);
    if (query.next())
        return query;
    finalize(query.lastError().isValid() ? Result::QueryError : Result::EmptyData);
    return {};
}

// Follows the rule of readRow(): a returned document leaves finalize() to the caller. It may still
// be null when the column held no valid JSON.
std::optional<QJsonDocument> QSQLite::readJson(Operations operation, Columns column)
{
    const auto row = readRow(
        operation,
        QStringLiteral("SELECT %1 FROM orders WHERE userSession=?").arg(TableColumnDescription<Columns>::name(column)),
        {m_userSession});
    if (!row)
        return {};
    return fromText(row->value(0));
}

// Assigns the map only when the column holds a JSON object, so on a failure the caller keeps its
// former content. "{}" is an object and gives an empty map.
void QSQLite::readObject(Operations operation, Columns column, QVariantMap &map)
{
    const auto document = readJson(operation, column);
    if (!document)
        return;
    if (!document->isObject())
        return finalize(Result::EmptyData);
    map = document->object().toVariantMap();
    finalize(Result::Ok);
}

QSqlQuery QSQLite::execute(const QString &statement, const QVariantList &values)
{
    QSqlQuery query(m_database);
    // Rows are read once from first to last, so they need not be cached. This must be set before
    // the query runs.
    query.setForwardOnly(true);
    bool done = query.prepare(statement);
    for (const QVariant &value : values)
        query.addBindValue(value);
    // A failed prepare() skips exec(), and the query comes back inactive with its error, which
    // callers see through isActive(), next() and lastError().
    done = done && query.exec();
    if (!done) {
        const QSqlError error = query.lastError();
        qCWarning(OrdersDatabaseQSQLITE, "QSQLite::execQuery got error: SqLite error: %s, SqLite error code: %s",
                  qUtf8Printable(error.driverText()), qUtf8Printable(error.nativeErrorCode()));
        qCDebug(OrdersDatabaseQSQLITE, "Query string:\n%s", qUtf8Printable(statement));
    }
    return query;
}
