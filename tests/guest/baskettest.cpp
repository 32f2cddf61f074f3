/*
 * Runs a real basket filled with copies of a test menu's goods and checks its sums, payments,
 * submission timing, replacement, removal and recommendations. Each test starts from a new menu
 * and basket made by init; order puts goods in, and the test then reads the basket's values,
 * signals or models. The menu is patched with related goods before it is read, so the expected
 * recommendations follow from menuWithRecommendations.
 */
#include "basket.h"

#include "menufile.h"
#include "testmenu.h"

class BasketTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void addsUpThePricesOfTheBackOffice();
    void countsWhatIsPaid();
    void listsPaymentsByType();
    void asksForOneSubmissionPerBurst();
    void outdatesAnswersWhenCleared();
    void replacesALineInItsPlace();
    void letsALineRemoveItself();
    void recommendsInTurns();

private:
    Good *order(const QString &uuid);

    std::unique_ptr<TestMenu> m_menu;
    std::unique_ptr<Basket> m_basket;
};

/// The tests' menu with goods that are recommended for the basket.
static QVariantMap menuWithRecommendations()
{
    QJsonObject menu = menuFile();
    QJsonArray dishes = menu["dishes"].toArray();
    // Each list becomes one basketRelated entry with the next order, so fries get tea at 1 and
    // burger at 2. The entry at 0 is not basketRelated, and its wine must not turn up: with fries
    // alone, letsALineRemoveItself expects just tea and burger.
    const auto recommend = [&dishes](const char *dish, const QList<QJsonArray> &lists) {
        for (QJsonValueRef element : dishes) {
            QJsonObject map = element.toObject();
            if (map["id"] != QLatin1String(dish))
                continue;
            QJsonArray related{QJsonObject{{"order", 0}, {"basketRelated", false}, {"goods", QJsonArray{"wine"}}}};
            for (const QJsonArray &goods : lists)
                related.append(QJsonObject{{"order", related.size()}, {"basketRelated", true}, {"goods", goods}});
            map["relatedGoods"] = related;
            element = map;
        }
    };
    recommend("burger", {{"wine", "fries"}});
    recommend("fries", {{"tea"}, {"burger"}});
    recommend("tea", {{"wine", "lunch", "fries"}});
    menu["dishes"] = dishes;
    return menu.toVariantMap();
}

static QStringList sources(const ObjectListModelBase &goods)
{
    QStringList list;
    for (const QVariant &good : goods.toVarArray())
        list.append(good.value<QObject *>()->property("sourceUuid").toString());
    return list;
}

void BasketTest::init()
{
    m_menu = std::make_unique<TestMenu>();
    QVERIFY(m_menu->read(menuWithRecommendations()));
    m_basket = std::make_unique<Basket>();
    m_basket->setSubmitTimeout(20);
}

void BasketTest::cleanup()
{
    m_basket.reset();
    m_menu.reset();
}

/// Puts one piece into the basket.
Good *BasketTest::order(const QString &uuid)
{
    Good *good = m_menu->goods.goods().value(uuid)->copy(nullptr);
    good->setAmount(1);
    m_basket->addGood(good);
    return good;
}

void BasketTest::addsUpThePricesOfTheBackOffice()
{
    // The given sum counts, not amount times price: two lines of 31.86 make 63.72, where twice
    // 31.856 would round to 63.71.
    for (int i = 0; i < 2; ++i)
        order("fries")->synchronize({{"amount", 0.352}, {"sum", 31.86}}, false); // 90.50 a kilogram make 31.856
    QCOMPARE(m_basket->sum(), 63.72);
}

void BasketTest::countsWhatIsPaid()
{
    order("fries")->setRemoteSum(0.1);
    order("fries")->setRemoteSum(0.2); // together a little more than 0.3, as doubles go
    QSignalSpy remainingSumChanged(m_basket.get(), &Basket::remainingSumChanged);
    m_basket->addPayment({"CARD", 30, {}, {}, {}});
    // QCOMPARE's fuzzy comparison allows no difference from 0.0, so even the 5.6e-17 left by 0.1 +
    // 0.2 - 0.3 would fail.
    QCOMPARE(m_basket->remainingSum(), 0.0);
    QVERIFY(!remainingSumChanged.isEmpty());
    m_basket->addPayment({"GIFT", 12345, {}, {}, {}});
    // Payments are in hundredths, and an overpayment shows as a negative remainder instead of
    // stopping at zero.
    QCOMPARE(m_basket->remainingSum(), -123.45);
}

void BasketTest::listsPaymentsByType()
{
    QSignalSpy paidSumChanged(m_basket.get(), &Basket::paidSumChanged);
    m_basket->addPayment({"CARD", 1000, {}, {}, {}});
    m_basket->addPayment({"CARD", 550, {}, {}, {}});
    QCOMPARE(m_basket->paidSum(), 15.5);
    QCOMPARE(m_basket->lastPayment(), 5.5);
    QCOMPARE(m_basket->paymentsKeys(), (QStringList{"CARD", "CARD"}));

    // Both payments of the type go at once, 10.00 and 5.50, with a single signal, which makes
    // three with the two additions.
    m_basket->removePayment("CARD");
    QCOMPARE(m_basket->paidSum(), 0.0);
    QCOMPARE(paidSumChanged.count(), 3);
    QTest::ignoreMessage(QtWarningMsg, "Basket::removePayment: No payment type 'CARD' in payments");
    m_basket->removePayment("CARD");
    QCOMPARE(paidSumChanged.count(), 3);
}

void BasketTest::asksForOneSubmissionPerBurst()
{
    const auto *submitTimer = m_basket->findChild<QTimer *>();
    QSignalSpy submitBasket(m_basket.get(), &Basket::submitBasket);
    order("fries");
    Good *tea = order("tea");
    tea->setAmount(2);
    // Two goods and a changed amount only start the timer; the signal needs the event loop, which
    // wait() runs.
    QVERIFY(submitBasket.isEmpty());
    QVERIFY(submitBasket.wait(30000));
    QVERIFY(!submitTimer->isActive());
    QCOMPARE(submitBasket.count(), 1);

    tea->setAmount(3);
    m_basket->clear();
    QTRY_VERIFY(!submitTimer->isActive());
    QCOMPARE(submitBasket.count(), 1); // there is nothing to price
}

void BasketTest::outdatesAnswersWhenCleared()
{
    order("fries");
    m_basket->lock();
    m_basket->addPayment({"CARD", 1000, {}, {}, {}});
    const qulonglong submitted = m_basket->revision();

    m_basket->clear();
    // An answer to the submitted revision can be told from a current one only if clearing raises
    // the number.
    QVERIFY(m_basket->revision() > submitted);
    QVERIFY(m_basket->isEmpty() && m_basket->relatedProducts()->isEmpty());
    QVERIFY(!m_basket->isLocked());
    QCOMPARE(m_basket->remainingSum(), 0.0);
    QCOMPARE(m_basket->lastPayment(), 0.0);
}

void BasketTest::replacesALineInItsPlace()
{
    order("burger");
    const QPointer<Good> fries = order("fries");
    order("tea");
    Good *lunch = m_menu->package("lunch")->copy(nullptr);
    // An unknown uuid changes nothing, and lunch must stay alive, as it is used again below.
    m_basket->replaceGood(lunch, "unknown");
    QVERIFY(!m_basket->contains(lunch));

    m_basket->replaceGood(lunch, fries->uuid());
    QCOMPARE(sources(*m_basket), (QStringList{"burger", "lunch", "tea"}));
    QVERIFY(!m_basket->isSufficient()); // nothing is chosen in the combo
    QTRY_VERIFY(!fries);
}

void BasketTest::letsALineRemoveItself()
{
    order("fries");
    const QPointer<Dish> tea = qobject_cast<Dish *>(order("tea"));
    // The dish is still inside its own method when its line leaves the basket, so its deletion may
    // come later, which QTRY_VERIFY waits for.
    tea->remove();
    QCOMPARE(sources(*m_basket), QStringList{"fries"});
    QCOMPARE(sources(*m_basket->relatedProducts()), (QStringList{"tea", "burger"}));
    QTRY_VERIFY(!tea);
}

void BasketTest::recommendsInTurns()
{
    order("burger");
    order("lunch");
    order("fries");
    order("tea");
    // Each line gives one good per round: burger wine and fries tea, then burger fries and fries
    // burger. Tea names wine as well, which is listed once, and lunch, which is not listed.
    QCOMPARE(sources(*m_basket->relatedProducts()), (QStringList{"wine", "tea", "fries", "burger"}));
}

QTEST_GUILESS_MAIN(BasketTest)
#include "baskettest.moc"
