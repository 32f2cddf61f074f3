#pragma once

#include "ordersdb.h"
#include "orderstable.h"

#include <QJsonDocument>
#include <QSqlDatabase>
#include <QSqlQuery>

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(OrdersDatabaseQSQLITE)

/// The order store in an SQLite file. Each operation is one statement that is on the disk when the call returns.
class QSQLite : public OrdersDB
{
    Q_OBJECT

public:
    enum class Result {
        Ok,
        NotValid, ///< the store waits for its repair
        QueryError,
        EmptyData, ///< no row, or nothing usable in it
        FixError
    };

    static QString databasePath;

    QSQLite(const QVariantMap &args, QObject *parent);
    ~QSQLite() override;

    bool orderExists(const QString &userSession) override;
    bool isFiscalized() override;
    std::optional<ReturnProgress> returnProgress() override;
    void writeTogether(const std::function<void()> &writes) override;

public slots:
    void addOrder() override;
    void updateOrder() override;
    void removeOrder() override;
    void setPositions(const QList<veskfp::Position> &positions) override;
    void setPayments(const QVariantList &payments) override;
    void setSend() override;
    void setFiscalized() override;
    void setOrderParams(const QVariantMap &params) override;
    void setBasketContent(const QVariantMap &basket) override;
    void setReturnNeeded() override;
    void setReturned() override;
    void setReturnFiscalized() override;
    void setAllOrdersSend() override;
    void setSellReceiptData(const QVariantMap &receiptData) override;
    void getPositions(QList<veskfp::Position> &positions) override;
    void getPayments(QVariantList &payments) override;
    void getOrderParams(QVariantMap &params) override;
    void getBasketContent(QVariantMap &basket) override;
    void getNotSendOrders(QVariantList &orders) override;
    void getSellReceiptData(QVariantMap &receiptData) override;
    void removeOld() override;
    void tryFix() override;

private:
    using Columns = tables::orders::Columns;

    // The file and its table
    bool openFile();
    bool prepareFile();
    QString findProblem();
    bool hasExpectedHeader();
    bool createTable();
    bool isSound();
    bool takesOrders();
    bool isLocked();
    bool recreateTable();
    const char *replaceFile();
    QList<QVariantList> readUnsentOrders();
    bool insertOrders(const QList<QVariantList> &orders);
    static bool exchangeFiles();

    void begin(Operations operation);
    void finalize(Result result);
    void write(Operations operation, const QString &statement, const QVariantList &values);
    void update(Operations operation, Columns column, const QVariant &value);
    /// The first row of the answer, or nothing; then the operation is finished.
    std::optional<QSqlQuery> readRow(Operations operation, const QString &statement, const QVariantList &values);
    /// The JSON text in one column of the current order.
    std::optional<QJsonDocument> readJson(Operations operation, Columns column);
    void readObject(Operations operation, Columns column, QVariantMap &map);
    QSqlQuery execute(const QString &statement, const QVariantList &values = {});

    QSqlDatabase m_database;
    bool m_writesTogether = false;
    /// Statements, with their values, that are not in the file yet: the store has failed, or may do so until the end of
    /// what is written together.
    QList<std::pair<QString, QVariantList>> m_missed;
};
