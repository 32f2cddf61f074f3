/*
 * Puts the SQLite store of orders through restarts, damage, locks, full disks and kills, and
 * checks that no order it has accepted is lost. Every test gets a folder of its own from init(),
 * and open() replaces the store by a new one on the same file, as a restart would. sql() changes
 * the file behind the store's back to give it a reason to fail or to repair. Orders are written by
 * addWholeOrder and compared by holdsWholeOrder, and both leave the store switched to the session
 * they were given.
 */
#include "fulldisk.h"
#include "qsqlite.h"

#include <QDir>
#include <QSignalSpy>
#include <QSqlError>
#include <QTemporaryDir>
#include <QTest>

#include <sys/mman.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <memory>

class OrdersDBTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void keepsWholeOrder_data();
    void keepsWholeOrder();
    void keepsMoneyOfOldFiles_data();
    void keepsMoneyOfOldFiles();
    void tellsUnsentOrders();
    void removesOldOrders();
    void staysValidWithoutData();
    void stopsAfterBadStatementUntilRepair();
    void isWholeInOneFile();
    void leavesLockedFileAlone_data();
    void leavesLockedFileAlone();
    void replacesUnusableFile_data();
    void replacesUnusableFile();
    void replacesReadOnlyFile();
    void readsAroundDamage_data();
    void readsAroundDamage();
    void keepsOrdersWhenDiskIsFull();
    void hidesOrdersFromOthers();
    void survivesKills();

private:
    OrdersDB *open();
    void sql(const QString &statement);

    // Declared before the store, so it is destroyed after it, and the folder is not deleted under
    // an open database.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<OrdersDB> m_store;
};

// Quotes, a comment, placeholders of QString::arg, a character outside the basic plane, a line
// break and a null character. It comes back unchanged only if it is neither pasted into a
// statement nor cut at the null. The null is appended separately so that the text goes on after
// it.
static const QString nastyText
    = QStringLiteral("O'Brien \"%1\"; DROP TABLE orders; -- \u20BD %2 \U0001F35C\n") + QChar(0) + QStringLiteral("end");

// Values at the edges: the order number does not fit into a signed 32-bit integer, whose maximum
// is 2147483647, and -0.05 has a sign that its whole part, zero, cannot carry.
static veskfp::Position position(const QString &name)
{
    veskfp::Position position;
    position.name = name;
    position.order = 4000000000U;
    position.price = dec::decimal<2>(12.34);
    position.amount = dec::decimal<2>(0.35);
    position.tax = dec::decimal<2>(-1);
    position.hasDiscount = true;
    position.sumWithDiscount = dec::decimal<2>(-0.05);
    veskfp::FiscalData &data = position.fiscalData;
    data.marked = veskfp::MarkingType::Permissive;
    data.tag2108 = 11;
    data.tag1212 = 33;
    data.tag1023 = dec::decimal<2>(1.5);
    data.tag2000 = name;
    data.tag1262 = "030";
    data.tag1263 = "21.11.2023";
    data.tag1264 = "1944";
    data.tag1265 = "UUID=1";
    data.adgCode = "code";
    data.dep = 3;
    return position;
}

// The parts of an order that OrdersDB stores and returns by separate calls.
struct Order {
    QVariantMap params;
    QVariantMap basket;
    QVariantList payments;
    QList<veskfp::Position> positions;
    QVariantMap receipt;
};

static Order wholeOrder(const QString &text)
{
    Order order;
    // The text serves as a key too, since keys have to survive as well as values.
    order.params = {{"inside", true}, {text, text}};
    order.basket = {{"dishes", QVariantList{text, 1.5}}};
    order.payments = {QVariantMap{{"name", text}, {"amount", 12.34}}};
    order.positions = {position(text), position("second")};
    order.receipt = {{"qr", text}};
    return order;
}

// The session comes first, as the calls after it name no order and work on the chosen one.
// addOrder() has to make the row before the setters can fill it.
static void addWholeOrder(OrdersDB &store, const QString &session, const QString &text)
{
    const Order order = wholeOrder(text);
    store.setUserSession(session);
    store.addOrder();
    store.setOrderParams(order.params);
    store.setBasketContent(order.basket);
    store.setPayments(order.payments);
    store.setPositions(order.positions);
    store.setSellReceiptData(order.receipt);
}

// Begins with empty parts, because the getters leave their argument alone when they find nothing,
// and a part that is missing then differs from the expected one. The first position is compared
// field by field through its map, the second by the count.
static bool holdsWholeOrder(OrdersDB &store, const QString &session, const QString &text)
{
    Order order;
    store.setUserSession(session);
    store.getOrderParams(order.params);
    store.getBasketContent(order.basket);
    store.getPayments(order.payments);
    store.getPositions(order.positions);
    store.getSellReceiptData(order.receipt);
    const Order expected = wholeOrder(text);
    return store.orderExists(session) && order.params == expected.params && order.basket == expected.basket
        && order.payments == expected.payments && order.positions.size() == 2
        && order.positions.first().toMap() == expected.positions.first().toMap() && order.receipt == expected.receipt;
}

// Keeps the order in which the store returns them. A store that has stopped after an error gives
// an empty list.
static QStringList unsentSessions(OrdersDB &store)
{
    QVariantList orders;
    store.getNotSendOrders(orders);
    QStringList sessions;
    for (const QVariant &order : std::as_const(orders))
        sessions.append(order.toMap().value("userSession").toString());
    return sessions;
}

// Runs before every test and every data row. survivesKills also calls it by hand, for a new folder
// at each kill.
void OrdersDBTest::init()
{
    QLoggingCategory::setFilterRules("zet.ordersdb*.debug=false\nzet.ordersdb*.info=false");
    // In memory, as each of the thousands of statements would wait for the disk.
    m_folder = std::make_unique<QTemporaryDir>("/dev/shm/ordersdbtest");
    QSQLite::databasePath = m_folder->filePath("orders.sqlite");
}

// The store goes first, since Qt wants a connection to be unused when it is removed.
void OrdersDBTest::cleanup()
{
    m_store.reset();
    QSqlDatabase::removeDatabase(QSqlDatabase::defaultConnection);
}

// Closes the current store before making the next, so that what is read afterwards comes from the
// file and not from memory. The result is still owned by m_store and dies with the next open() or
// cleanup().
OrdersDB *OrdersDBTest::open()
{
    cleanup();
    m_store.reset(OrdersDB::create(OrdersDB::Databases::QSQLITE, {}, nullptr));
    return m_store.get();
}

/// Works on the file directly, as another program or an older version would.
void OrdersDBTest::sql(const QString &statement)
{
    {
        // A connection under its own name leaves the store's default one alone. The block ends the
        // lives of the database and the query before the connection is removed, as Qt requires.
        QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", "test");
        database.setDatabaseName(QSQLite::databasePath);
        QVERIFY(database.open());
        QSqlQuery query(database);
        QVERIFY2(query.exec(statement), qPrintable(query.lastError().text()));
    }
    QSqlDatabase::removeDatabase("test");
}

void OrdersDBTest::keepsWholeOrder_data()
{
    QTest::addColumn<QString>("session");
    QTest::addColumn<QString>("text");

    QTest::newRow("plain") << "5e1c"
                           << "Tea";
    QTest::newRow("nasty") << nastyText << nastyText;
}

void OrdersDBTest::keepsWholeOrder()
{
    QFETCH(QString, session);
    QFETCH(QString, text);

    addWholeOrder(*open(), session, text);
    addWholeOrder(*m_store, "other", "other");
    // Both orders are read by a new store, and each must be untouched by the writing of the other.
    QVERIFY(open()->isValid());
    QVERIFY(holdsWholeOrder(*m_store, session, text));
    QVERIFY(holdsWholeOrder(*m_store, "other", "other"));

    // Removes only the order of the chosen session.
    m_store->setUserSession(session);
    m_store->removeOrder();
    QVERIFY(!m_store->orderExists(session));
    QVERIFY(m_store->orderExists("other"));
}

void OrdersDBTest::keepsMoneyOfOldFiles_data()
{
    QTest::addColumn<QString>("stored");
    QTest::addColumn<QString>("price");

    // Older files hold prices as JSON numbers. Halves are rounded away from zero, so 0.125 becomes
    // 0.13 and -0.125 becomes -0.13. As 0.125 is exact in binary, it is a true half.
    QTest::newRow("half up") << "0.125"
                             << "0.13";
    QTest::newRow("half down when negative") << "-0.125"
                                             << "-0.13";
    QTest::newRow("exact") << "12.34"
                           << "12.34";
    // The quotes make it a JSON string, which is not taken for a number and gives zero.
    QTest::newRow("text") << "\"12\""
                          << "0.00";
}

void OrdersDBTest::keepsMoneyOfOldFiles()
{
    QFETCH(QString, stored);

    addWholeOrder(*open(), "a", "a");
    sql(QString("UPDATE orders SET orderInfo='[{\"price\":%1,\"fiscalData\":{}}]'").arg(stored));
    QList<veskfp::Position> positions;
    m_store->getPositions(positions);
    QCOMPARE(positions.size(), 1);
    QTEST(positions.first().price.toString(), "price");
    // The stored fiscal data is an empty object, so missing fields have to come back as -1 and not
    // as 0, which could pass for a real value.
    QCOMPARE(positions.first().fiscalData.dep, -1);
    QCOMPARE(int(positions.first().fiscalData.marked), -1);
}

void OrdersDBTest::tellsUnsentOrders()
{
    open();
    for (const char *session : {"sent", "paid back", "whole", "half", "damaged"})
        addWholeOrder(*m_store, session, session);
    // Leaves JSON that breaks off after its first quote.
    sql("UPDATE orders SET paymentInfo='{\"' WHERE userSession='damaged'");
    sql("UPDATE orders SET orderParams=NULL WHERE userSession='half'");
    m_store->setUserSession("sent");
    m_store->setSend();
    m_store->setUserSession("paid back");
    m_store->setReturned();
    m_store->setUserSession("whole");
    m_store->setFiscalized();
    m_store->setReturnNeeded(); // which may still fail

    // An order that was sent or paid back is settled, and one that is damaged or incomplete cannot
    // be sent. A refund that is merely needed does not take an order off the list.
    QCOMPARE(unsentSessions(*m_store), QStringList{"whole"});
    // Unreadable content is skipped and must not count as a failure of the database.
    QVERIFY(m_store->isValid());
}

void OrdersDBTest::removesOldOrders()
{
    open();
    for (const char *session : {"old", "old and unsent", "old and paid back", "young"})
        addWholeOrder(*m_store, session, session);
    sql("UPDATE orders SET sendStatus=1 WHERE userSession IN ('old', 'young')");
    sql("UPDATE orders SET returnStatus=1 WHERE userSession='old and paid back'");
    // Fourteen days are 1209600000 milliseconds.
    const qint64 limit = QDateTime::currentMSecsSinceEpoch() - 14LL * 24 * 3600 * 1000;
    // One millisecond beyond the limit is enough to be old.
    sql(QString("UPDATE orders SET timeStamp=%1 WHERE userSession<>'young'").arg(limit - 1));
    // A minute on the young side, so that the order does not grow old while the test runs.
    sql(QString("UPDATE orders SET timeStamp=%1 WHERE userSession='young'").arg(limit + 60000));
    m_store->removeOld();
    QVERIFY(!m_store->orderExists("old"));
    QVERIFY(!m_store->orderExists("old and paid back"));
    // Age alone does not remove an order: it also has to be sent or paid back.
    QVERIFY(m_store->orderExists("old and unsent"));
    QVERIFY(m_store->orderExists("young"));
}

void OrdersDBTest::staysValidWithoutData()
{
    open();
    QSignalSpy trouble(m_store.get(), &OrdersDB::queryError);
    QVariantMap map{{"kept", 1}};
    QList<veskfp::Position> positions{position("kept")};

    m_store->setUserSession("unknown");
    // Changes no row, as there is no such order, and that is not an error.
    m_store->setSend();
    m_store->getOrderParams(map);
    m_store->setUserSession("empty");
    m_store->addOrder();
    m_store->getSellReceiptData(map);
    m_store->setPositions({});
    m_store->getPositions(positions);

    // The getters leave the caller's value as it was when nothing is stored, both for an unknown
    // session and for an order without that part. Callers have to start from a value they can live
    // with.
    QCOMPARE(map, QVariantMap({{"kept", 1}}));
    QCOMPARE(positions.size(), 1);
    QCOMPARE(trouble.count(), 0);
    QVERIFY(m_store->isValid());
}

void OrdersDBTest::stopsAfterBadStatementUntilRepair()
{
    open();
    for (const char *session : {"sent", "unsent", "withdrawn"})
        addWholeOrder(*m_store, session, nastyText);
    m_store->setUserSession("sent");
    m_store->setSend();
    QSignalSpy trouble(m_store.get(), &OrdersDB::queryError);
    QSignalSpy fixed(m_store.get(), &OrdersDB::fixSuccess);

    // Every statement on the table fails from here on, without any harm to the orders.
    sql("ALTER TABLE orders RENAME TO hidden");
    m_store->removeOrder(); // the one that may fail
    QCOMPARE(trouble.count(), 0);
    QVERIFY(m_store->isValid());
    // The first failed query is reported once, and the store stops working.
    QCOMPARE(unsentSessions(*m_store), QStringList());
    QCOMPARE(trouble.count(), 1);
    QVERIFY(!m_store->isValid());
    sql("ALTER TABLE hidden RENAME TO orders");
    // The table is back, but the store must not answer before a repair has looked at the file.
    QVERIFY(!m_store->orderExists("unsent"));
    m_store->setUserSession("withdrawn");
    // Asked for while the store is stopped. The removal has to be remembered and carried out by
    // the repair, as checked below.
    m_store->removeOrder();

    // A column the store does not know forces the repair to build a new file and to put the former
    // one aside.
    sql("ALTER TABLE orders ADD COLUMN more");
    m_store->tryFix();
    QCOMPARE(fixed.count(), 1);
    QVERIFY(m_store->isValid());
    QVERIFY(holdsWholeOrder(*m_store, "unsent", nastyText));
    QVERIFY(!m_store->orderExists("sent"));
    QVERIFY(!m_store->orderExists("withdrawn"));
    QCOMPARE(QDir(m_folder->path()).entryList({"orders.sqlite.*"}).size(), 1);

    // A second row for the same session is refused, which stops the store again. With the file
    // deleted as well, the repair has nothing to work on and must report that.
    m_store->addOrder(); // there already
    QCOMPARE(trouble.count(), 2);
    QVERIFY(QFile::remove(QSQLite::databasePath));
    QSignalSpy failed(m_store.get(), &OrdersDB::fixError);
    // Has to come before the call that prints the message. Qt Test also fails the test if the
    // message does not appear.
    QTest::ignoreMessage(QtCriticalMsg, "QSQLite::recreateTable: Failed to rename table");
    m_store->tryFix();
    QCOMPARE(failed.count(), 1);
}

void OrdersDBTest::isWholeInOneFile()
{
    open();
    // This mode is stored in the file and stays after the connection is closed. Committed orders
    // may then lie in a second file next to the database.
    sql("PRAGMA journal_mode=WAL"); // as another program may leave it
    addWholeOrder(*open(), "saved", nastyText);
    const QString copy = m_folder->filePath("copy");
    // Only the main file is copied, so the order must be in it and not in a file beside it.
    QVERIFY(QFile::copy(QSQLite::databasePath, copy));

    // On Linux an open file stays usable after it is renamed, so orders could go on being written
    // where nobody looks for them. The store has to notice this and stop.
    QVERIFY(QFile::rename(QSQLite::databasePath, m_folder->filePath("moved")));
    addWholeOrder(*m_store, "next", nastyText);
    QVERIFY(!m_store->isValid());

    // The copy takes the place of the database, and the repair has to go on with it.
    QVERIFY(QFile::rename(copy, QSQLite::databasePath));
    m_store->tryFix();
    QVERIFY(holdsWholeOrder(*m_store, "saved", nastyText));
}

void OrdersDBTest::leavesLockedFileAlone_data()
{
    QTest::addColumn<QStringList>("statements");

    // "BEGIN" takes no lock by itself, the first read does. The transaction then keeps it after
    // the query is gone.
    QTest::newRow("reader") << QStringList{"BEGIN", "SELECT * FROM orders"};
    QTest::newRow("writer") << QStringList{"BEGIN IMMEDIATE"};
    QTest::newRow("writer that lets nobody read") << QStringList{"BEGIN EXCLUSIVE"};
}

void OrdersDBTest::leavesLockedFileAlone()
{
    QFETCH(QStringList, statements);

    addWholeOrder(*open(), "sent", nastyText);
    m_store->setSend();
    // Waits one millisecond for a lock, where the usual wait would be repeated for each statement.
    // Such options take effect when the connection is opened, hence the open() that follows.
    QSqlDatabase::database().setConnectOptions("QSQLITE_BUSY_TIMEOUT=1");
    QVERIFY(QSqlDatabase::database().open());
    QSignalSpy failed(m_store.get(), &OrdersDB::fixError);
    {
        QSqlDatabase other = QSqlDatabase::cloneDatabase(QSqlDatabase::database(), "other");
        QVERIFY(other.open());
        for (const QString &statement : statements)
            QVERIFY(QSqlQuery(other).exec(statement));
        // The change cannot be written while the other connection holds its lock, so the store
        // stops and has to remember it.
        m_store->writeTogether([this] { m_store->setFiscalized(); });
        QVERIFY(!m_store->isValid());
        addWholeOrder(*m_store, "next", nastyText);
        m_store->tryFix();
        // A file in use by somebody else is not broken. The repair gives up and leaves it in its
        // place.
        QCOMPARE(failed.count(), 1);
    }
    QSqlDatabase::removeDatabase("other");

    // What it has missed is made up for.
    m_store->tryFix();
    QVERIFY(holdsWholeOrder(*m_store, "next", nastyText));
    QVERIFY(holdsWholeOrder(*m_store, "sent", nastyText));
    // Asks about "sent", as the check just before has switched the store to that session. The mark
    // was set while the file was locked.
    QVERIFY(m_store->isFiscalized());
    // No file was put aside and no journal was left behind.
    QCOMPARE(QDir(m_folder->path()).entryList(QDir::Files), QStringList{"orders.sqlite"});
}

void OrdersDBTest::replacesUnusableFile_data()
{
    QTest::addColumn<QString>("statement");
    QTest::addColumn<bool>("ordersReadable");

    // An empty statement stands for a file that is overwritten with bytes that are no database.
    QTest::newRow("no database") << QString() << false;
    QTest::newRow("another program's") << "ALTER TABLE orders RENAME TO songs" << false;
    QTest::newRow("another version's") << "ALTER TABLE orders ADD COLUMN more" << true;
}

void OrdersDBTest::replacesUnusableFile()
{
    QFETCH(QString, statement);
    QFETCH(bool, ordersReadable);

    addWholeOrder(*open(), "unsent", nastyText);
    cleanup();
    QFile file(QSQLite::databasePath);
    if (statement.isEmpty()) {
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(QByteArray(20000, 'x'));
        file.close();
    } else {
        sql(statement);
    }
    QVERIFY(file.open(QIODevice::ReadOnly));
    // Kept to prove that the file put aside is the former one, byte for byte.
    const QByteArray former = file.readAll();

    QVERIFY(open()->isValid());
    QCOMPARE(unsentSessions(*m_store), ordersReadable ? QStringList{"unsent"} : QStringList());
    const QStringList aside = QDir(m_folder->path()).entryList({"orders.sqlite.*"});
    QCOMPARE(aside.size(), 1);
    QFile kept(m_folder->filePath(aside.first()));
    QVERIFY(kept.open(QIODevice::ReadOnly));
    QCOMPARE(kept.readAll(), former);
    // The new file must satisfy the next start, which would otherwise put another one aside each
    // time.
    QVERIFY(open()->isValid());
    QCOMPARE(QDir(m_folder->path()).entryList({"orders.sqlite.*"}), aside);
}

void OrdersDBTest::replacesReadOnlyFile()
{
    addWholeOrder(*open(), "unsent", nastyText);
    cleanup();
    QVERIFY(QFile::setPermissions(QSQLite::databasePath, QFile::ReadOwner | QFile::ReadGroup | QFile::ReadOther));
    // Root may write everywhere, so it steps down to somebody who may not.
    const bool isRoot = geteuid() == 0;
    const uid_t nobody = 65534;
    if (isRoot) {
        // Somebody else can make a new file only in a folder of his own, so it is handed over
        // while the process is still root. The -1 leaves the group as it is.
        QVERIFY(chown(qPrintable(m_folder->path()), nobody, -1) == 0);
        QVERIFY(seteuid(nobody) == 0);
    }
    addWholeOrder(*open(), "next", nastyText);
    const QStringList sessions = unsentSessions(*m_store);
    // The sessions were collected before, and they are compared only after root is back. A
    // comparison that fails leaves the function at once, and the following tests would run without
    // their rights.
    cleanup();
    if (isRoot)
        QVERIFY(seteuid(0) == 0);
    QCOMPARE(sessions, QStringList({"unsent", "next"}));
}

void OrdersDBTest::readsAroundDamage_data()
{
    // Counted from zero, so page 20 begins at byte 20 * 4096 = 81920.
    QTest::addColumn<QList<int>>("pages");

    QTest::newRow("of the table") << QList<int>{20, 40};
    QTest::newRow("of the index") << QList<int>{2};
}

void OrdersDBTest::readsAroundDamage()
{
    QFETCH(QList<int>, pages);

    open();
    cleanup();
    // Makes 500 small orders in one statement. The 200 zero bytes become 400 hexadecimal digits,
    // which spreads the orders over some fifty pages.
    sql("WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n+1 FROM numbers WHERE n<500) "
        "INSERT INTO orders (userSession, paymentInfo, basketContent, orderParams) "
        "SELECT n, '[]', '{\"dish\":\"' || hex(zeroblob(200)) || '\"}', '{}' FROM numbers");
    QFile file(QSQLite::databasePath);
    QVERIFY(file.open(QIODevice::ReadWrite));
    for (int page : pages) {
        file.seek(page * 4096);
        file.write(QByteArray(4096, '\xff'));
    }
    // Cuts off the last five pages too, as if the file had not been written to its end.
    file.resize(file.size() - 5 * 4096);
    file.close();

    QVERIFY(open()->isValid());
    // About nine orders fit into a page. Two spoilt pages and five lost ones cost some sixty of
    // the 500, so well over 400 have to be saved.
    QVERIFY(unsentSessions(*m_store).size() > 400);
}

void OrdersDBTest::keepsOrdersWhenDiskIsFull()
{
    const QString text(100000, 'x');
    addWholeOrder(*open(), "unsent", text);
    QSignalSpy failed(m_store.get(), &OrdersDB::fixError);

    {
        // The disk is full until the end of the block, so each repair after such a block has room
        // again.
        const FullDisk disk(1000);
        m_store->tryFix(); // of a sound file
        QCOMPARE(failed.count(), 1);
    }
    // Now the repair needs a new file and runs out of room on the way. The former file must stay
    // in place for the next attempt.
    sql("ALTER TABLE orders ADD COLUMN more");
    {
        const FullDisk disk(20000);
        m_store->tryFix();
        QCOMPARE(failed.count(), 2);
    }
    m_store->tryFix();
    QVERIFY(holdsWholeOrder(*m_store, "unsent", text));

    sql("ALTER TABLE orders ADD COLUMN more");
    {
        // The same at a start: the store is not valid, but it must not have given up the file that
        // it could not replace.
        const FullDisk disk(20000);
        QVERIFY(!open()->isValid());
    }
    QVERIFY(holdsWholeOrder(*open(), "unsent", text));
}

void OrdersDBTest::hidesOrdersFromOthers()
{
    // The database and two files beside it already exist, readable for the group and for others.
    // The store has to close them all, not only those it makes itself.
    for (const char *name : {"orders.sqlite", "orders.sqlite.payment", "orders.sqlite.1700000000000"}) {
        QFile former(m_folder->filePath(name));
        QVERIFY(former.open(QIODevice::WriteOnly) && former.setPermissions(QFile::Permissions(0x6644)));
    }
    addWholeOrder(*open(), "unsent", nastyText);
    sql("ALTER TABLE orders ADD COLUMN more");
    m_store->tryFix(); // makes a new file
    // The journal exists only while the changes are being written together, so the files are
    // examined from within.
    m_store->writeTogether([this] {
        m_store->setSend(); // and a journal
        const QFileInfoList files = QDir(m_folder->path()).entryInfoList(QDir::Files);
        // The three from above, the one that the repair has put aside, and the journal.
        QCOMPARE(files.size(), 5);
        for (const QFileInfo &file : files)
            QVERIFY2(!(file.permissions() & 0xff), qPrintable(file.fileName()));
    });
}

// Lies in memory that the writer and the test share, as they are two processes after the fork. The
// writer sets the fields and the test reads them while the writer is stopped.
struct Progress {
    std::atomic<int> stored = 0; ///< the number of the last order that is whole
    std::atomic<bool> spoilt = false; ///< the file needs a repair, or may
};

/// Stores orders and repairs the store after each, every second time with a reason.
[[noreturn]] static void writeOrders(Progress &progress)
{
    // Lets the parent trace this process. The signal then stops it, so that the parent can set its
    // options before the store makes its first call.
    ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
    raise(SIGTRAP);
    const std::unique_ptr<OrdersDB> store(OrdersDB::create(OrdersDB::Databases::QSQLITE, {}, nullptr));
    for (int number : {1, 2, 3, 4}) {
        addWholeOrder(*store, QString::number(number), nastyText);
        // Set only after the order has been stored completely. From this moment on it must survive
        // any kill.
        progress.stored = number;
        // Orders 2 and 4 get the extra column. The mark is set before the file is changed and
        // cleared after the repair, so it covers every moment in between.
        progress.spoilt = number % 2 == 0;
        if (progress.spoilt)
            QSqlQuery("ALTER TABLE orders ADD COLUMN more");
        store->tryFix();
        progress.spoilt = false;
    }
    // Ends the copied process at once, without the cleanup at exit that belongs to the test
    // program. The status tells the parent whether the store was still valid.
    _exit(store->isValid() ? 0 : 1);
}

// The writer is stopped before each call that changes a file. Its files are then as a kill at this moment would leave
// them.
void OrdersDBTest::survivesKills()
{
    // Shared memory stays common to both processes after the fork, where ordinary memory would be
    // copied.
    void *shared = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Progress &progress = *new (shared) Progress;
    const pid_t writer = fork();
    if (writer == 0)
        writeOrders(progress);
    int status = 0;
    waitpid(writer, &status, 0);
    // The writer dies with the test if a check fails early, and does not stay behind stopped.
    QCOMPARE(ptrace(PTRACE_SETOPTIONS, writer, nullptr, PTRACE_O_EXITKILL | PTRACE_O_TRACESYSGOOD), 0L);

    // init() replaces m_folder at every kill and would delete the writer's files with it. The
    // writer keeps its own copy of the database path, so the new paths set here do not reach it.
    const std::unique_ptr<QTemporaryDir> folder = std::move(m_folder);
    int kills = 0;
    int reported = 0;
    // False between a write and the next fdatasync. An order may be reported only while it is
    // true, which is checked when the reported number has changed.
    bool isOnDisk = true;
    while (ptrace(PTRACE_SYSCALL, writer, nullptr, nullptr) == 0 && waitpid(writer, &status, 0) == writer
           && WIFSTOPPED(status)) {
        __ptrace_syscall_info call;
        ptrace(PTRACE_GET_SYSCALL_INFO, writer, sizeof call, &call);
        // A call stops the writer twice, on entry and on return. Only on entry are the files still
        // without its effect.
        if (call.op != PTRACE_SYSCALL_INFO_ENTRY)
            continue;
        // What a power cut would leave of a reported order is what has been written through to the disk.
        if (std::exchange(reported, progress.stored) != progress.stored)
            QVERIFY(isOnDisk);
        switch (call.entry.nr) {
        case SYS_fdatasync:
            isOnDisk = true;
            // Goes on with the outer loop: the call changes nothing in the files, so a kill here
            // would look like the one before.
            continue;
        case SYS_pwrite64:
            isOnDisk = false;
            break;
        case SYS_ftruncate:
        case SYS_rename:
        case SYS_unlink:
            // These change a file or its name, so the state just before them is worth a try.
            break;
        default:
            continue;
        }

        ++kills;
        init();
        // Takes the database, its journals and a new file that is not finished. Files put aside
        // earlier are not copied, so one that is found below was made by this very start.
        for (const QString &file : QDir(folder->path()).entryList({"orders.sqlite", "*-*", "*.new"}))
            QVERIFY(QFile::copy(folder->filePath(file), m_folder->filePath(file)));
        QVERIFY(open()->isValid());
        // Only the last reported order has to be whole, as the one being written may still be
        // missing.
        if (reported > 0)
            QVERIFY(holdsWholeOrder(*m_store, QString::number(reported), nastyText));
        // Nothing was damaged.
        if (!progress.spoilt)
            QCOMPARE(QDir(m_folder->path()).entryList({"orders.sqlite.*"}), QStringList());
    }
    // The loop also ends if the writer is killed by a signal, which must not pass for success.
    QVERIFY(WIFEXITED(status) && WEXITSTATUS(status) == 0);
    // Guards against a run in which hardly any call was caught and the checks above proved
    // nothing.
    QVERIFY(kills > 200);
}

QTEST_GUILESS_MAIN(OrdersDBTest)
#include "ordersdbtest.moc"
