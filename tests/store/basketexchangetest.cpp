/*
 * Sends a basket to a simulated back office and checks how Data merges the priced copy that
 * returns. Basket emits submitBasket, BackOffice notes the packed basket with its revision, and
 * the answer goes to Data::synchronizeBasket() if the revision still holds. Some tests let this
 * loop run until it settles; others take a copy from submitted(), change it with edit() and hand
 * it over directly, without returning to the event loop, so no queued answer gets in between. An
 * answer may change sums, add units or lines, or leave lines out, and a malformed one must change
 * nothing.
 */
#include "data.h"

#include "menufile.h"

#include <QTemporaryDir>

/// The basket as it arrives at the back office. What travels is text, and with it numbers change their types.
static QVariantMap submitted(const Data &data)
{
    // JSON writes 1.0 as 1, so an amount packed as a double can come back as an integer. Answers
    // made by hand use LL numbers for the same reason.
    const QByteArray text = QJsonDocument::fromVariant(data.packOrderItemsForIiko()).toJson();
    return QJsonDocument::fromJson(text).toVariant().toMap();
}

/// Prices the submitted baskets. The lines come back as they were sent, unless `pricing` changes them.
class BackOffice : public QObject
{
public:
    explicit BackOffice(Data &data)
        : m_data(data)
    {
        connect(data.basket(), &Basket::submitBasket, this, [this] {
            // A basket that isn't valid gets neither counted nor answered. An empty one passes, as
            // submitsAtOnceWhenForced() shows.
            if (!m_data.basketValid())
                return;
            ++submissions;
            // The revision is kept with the copy because the basket may change before the answer
            // is given.
            m_requests.append({m_data.basket()->revision(), submitted(m_data)});
            if (!isSlow)
                QMetaObject::invokeMethod(this, &BackOffice::answer, Qt::QueuedConnection);
        });
    }

    /// Answers the oldest submission.
    void answer()
    {
        // Needs a waiting request, since takeFirst() must not be called on an empty list.
        auto [revision, basket] = m_requests.takeFirst();
        if (pricing)
            pricing(basket);
        // An answer to an older revision would bring back what the customer has changed since, so
        // it is thrown away.
        if (revision == m_data.basket()->revision())
            m_data.synchronizeBasket(basket);
    }

    /// Nothing is on its way, and the basket waits for no further change.
    bool isIdle() const { return m_requests.isEmpty() && !m_data.basket()->findChild<QTimer *>()->isActive(); }

    std::function<void(QVariantMap &)> pricing;
    // While set, requests pile up until a test calls answer(), one call for each.
    bool isSlow = false;
    int submissions = 0;

private:
    Data &m_data;
    QList<std::pair<qulonglong, QVariantMap>> m_requests;
};

/// The basket's way to the back office and back.
class BasketExchangeTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void settlesOnThePricedBasket();
    void ignoresLateAnswers();
    void submitsAtOnceWhenForced();
    void heedsNewsOfWhatItHolds_data();
    void heedsNewsOfWhatItHolds();
    void splitsOffAddedUnits();
    void pricesCombosThatAreSplitOff();
    void keepsTheMarkOfAddedDishesOnly();
    void countsGiftsAsComplete();
    void dropsWhatTheAnswerLacks();
    void tellsOnlyWhatHasGone();
    void refusesBadAnswer_data();
    void refusesBadAnswer();
    void splitsNoMoreThanTheAnswerAsks_data();
    void splitsNoMoreThanTheAnswerAsks();

private:
    Good *line(int row) const { return m_data->basket()->get(row); }

    QTemporaryDir m_folder;
    // Declared before the back office, which keeps a reference to it and so has to be destroyed
    // first.
    std::unique_ptr<Data> m_data;
    std::unique_ptr<BackOffice> m_backOffice;
};

// Overwrites or adds values in one line of the basket, which must exist. QVariant hands out
// copies, so the changed line goes back into the list and the list into the basket; otherwise the
// change would be lost.
static void edit(QVariantMap &basket, const QString &list, int row, const QVariantMap &values)
{
    QVariantList lines = basket[list].toList();
    QVariantMap line = lines[row].toMap();
    for (auto value = values.cbegin(); value != values.cend(); ++value)
        line[value.key()] = value.value();
    lines[row] = line;
    basket[list] = lines;
}

void BasketExchangeTest::init()
{
    // Set before Data is created, so that the backup of the menu lands in the temporary folder.
    Data::backupPath = m_folder.filePath("backupMenu.json");
    m_data = std::make_unique<Data>();
    m_data->fromIikoJson(menuFile());
    QVERIFY(m_data->isMenuReady());
    m_data->basket()->setSubmitTimeout(10);
    m_backOffice = std::make_unique<BackOffice>(*m_data);
}

void BasketExchangeTest::cleanup()
{
    // The same order as for the members: BackOffice refers to Data and goes first.
    m_backOffice.reset();
    m_data.reset();
}

/// Every burger is 50 cheaper, and whoever orders one gets fries.
static void giveFriesWithBurgers(QVariantMap &basket)
{
    QVariantList dishes = basket["dishes"].toList();
    bool hasBurger = false;
    bool hasGift = false;
    for (QVariant &element : dishes) {
        QVariantMap dish = element.toMap();
        if (dish["baseItemId"] == "burger") {
            hasBurger = true;
            dish["sum"] = 200.0 * dish["amount"].toInt();
        }
        // The gift is recognised by the id it was given below. Without this check each round would
        // add further fries, and the basket would never settle.
        hasGift = hasGift || dish["remoteItemId"] == "gift";
        element = dish;
    }
    if (hasBurger && !hasGift) {
        // The null id marks a line that the basket doesn't have yet.
        dishes.append(QVariantMap{{"id", QVariant::fromValue(nullptr)},
                                  {"baseItemId", "fries"},
                                  {"remoteItemId", "gift"},
                                  {"amount", 1LL},
                                  {"sum", 0LL},
                                  {"simpleModifiers", QVariantList()},
                                  {"groupModifiers", QVariantList()}});
    }
    basket["dishes"] = dishes;
}

void BasketExchangeTest::settlesOnThePricedBasket()
{
    m_backOffice->pricing = giveFriesWithBurgers;
    const auto settles = [this] {
        const int submissions = m_backOffice->submissions;
        QTRY_VERIFY(m_backOffice->isIdle());
        QVERIFY(m_data->synchronized());
        // Merging an answer may lead to another submission, for example after a gift was added.
        // The limit of three catches a basket and back office that keep setting each other off.
        QVERIFY2(m_backOffice->submissions - submissions <= 3, qPrintable(QString::number(m_backOffice->submissions)));
    };

    m_data->addGoodToBasket("burger");
    QVERIFY(!m_data->synchronized());
    settles();
    QCOMPARE(m_data->basket()->count(), 2);
    QVERIFY(line(1)->addedRemotely());
    QCOMPARE(m_data->basket()->sum(), 200.0);

    line(0)->setAmount(2);
    settles();
    // Two burgers at 200 each; the gift adds nothing.
    QCOMPARE(m_data->basket()->sum(), 400.0);

    // Turns the burger on the first line into a combo that becomes the active good. It needs a
    // drink before it can take the burger's place in the basket.
    QVERIFY(m_data->createPackageFromBasketDish(line(0)->uuid(), "lunch"));
    auto *lunch = qobject_cast<Package *>(m_data->activeGood());
    lunch->groups()->getLast()->findDish("tea")->select();
    m_data->replaceBasketGoodWithActiveGood(line(0)->uuid());
    settles();
    QCOMPARE(line(0)->sourceUuid(), QString("lunch"));
    // The pricing touches only "dishes", and combos travel under "packages", so the combo keeps
    // its own price.
    QCOMPARE(line(0)->sum(), 249.5);

    m_data->clearBasket();
    const int submissions = m_backOffice->submissions;
    QTRY_VERIFY(m_backOffice->isIdle());
    // Emptying the basket must not lead to a submission, not even once the timer has run out.
    QCOMPARE(m_backOffice->submissions, submissions);
}

void BasketExchangeTest::ignoresLateAnswers()
{
    m_backOffice->isSlow = true;
    m_data->addGoodToBasket("fries");
    QTRY_COMPARE(m_backOffice->submissions, 1);
    m_data->clearBasket();
    m_data->addGoodToBasket("wine");
    QTRY_COMPARE(m_backOffice->submissions, 2);

    // This answers the fries. Clearing the basket and adding wine has moved the revision on, so
    // the wine stays alone and unpriced until the second answer.
    m_backOffice->answer();
    QCOMPARE(m_data->basket()->count(), 1);
    QVERIFY(!m_data->synchronized());
    m_backOffice->answer();
    QCOMPARE(line(0)->sourceUuid(), QString("wine"));
    QVERIFY(m_data->synchronized());
}

void BasketExchangeTest::submitsAtOnceWhenForced()
{
    // With a minute's delay the timer can't fire during the test, so the submission counted below
    // comes from the forced call itself.
    m_data->basket()->setSubmitTimeout(60000);
    QSignalSpy synchronizedChanged(m_data.get(), &Data::synchronizedChanged);
    m_data->forceSyncBasket(); // also without any good
    QVERIFY(!m_data->synchronized());
    QCOMPARE(m_backOffice->submissions, 1);
    QTRY_VERIFY(m_data->synchronized());
    // Once to false when forced and once back to true with the answer.
    QCOMPARE(synchronizedChanged.count(), 2);
}

void BasketExchangeTest::heedsNewsOfWhatItHolds_data()
{
    QTest::addColumn<QString>("id");
    QTest::addColumn<bool>("isHeld");
    QTest::newRow("dish") << "burger" << true;
    QTest::newRow("option") << "ketchup" << true;
    QTest::newRow("option that nobody took") << "mustard" << false;
    QTest::newRow("combo") << "lunch" << true;
    QTest::newRow("dish of a combo") << "tea" << true;
    QTest::newRow("good of the menu") << "wine" << false;
}

void BasketExchangeTest::heedsNewsOfWhatItHolds()
{
    QFETCH(QString, id);
    QFETCH(bool, isHeld);
    QVERIFY(m_data->createGood("lunch"));
    const auto *lunch = qobject_cast<Package *>(m_data->activeGood());
    // The combo gets its first main dish and tea, and a burger of its own follows, so that the
    // basket holds dishes, options and a combo to be told about.
    lunch->groups()->getFirst()->dishes()->getFirst()->select();
    lunch->groups()->getLast()->findDish("tea")->select();
    m_data->moveToBasket();
    m_data->addGoodToBasket("burger");
    QTRY_VERIFY(m_backOffice->isIdle() && m_data->synchronized());
    const int submissions = m_backOffice->submissions;
    int amount = 0;
    const auto tell = [&](bool isAllowed) {
        m_data->planProductChangeAvailability(
            {QJsonObject{{"Id", id}, {"AllowedForSale", isAllowed}, {"Amount", ++amount}}});
    };

    tell(false);
    // isHeld adds 1 or 0: news about something in the basket submits it at once, other news
    // doesn't.
    QCOMPARE(m_backOffice->submissions, submissions + isHeld);
    QTRY_VERIFY(m_data->synchronized());
    tell(false); // is no news
    QVERIFY(m_data->synchronized());

    // A price that was asked for before is out of date, and the next waits for its answer.
    m_backOffice->isSlow = true;
    m_data->forceSyncBasket();
    tell(true);
    // For "tea" the count has gone up by one for the first news and by one for the forced call;
    // for "wine" by the forced call alone. tell(true) adds nothing yet, as an answer is still due.
    QCOMPARE(m_backOffice->submissions, submissions + isHeld + 1);
    m_backOffice->answer();
    // For a held good, the answer was asked for before the latest news, so the basket still isn't
    // synchronized after it.
    QCOMPARE(m_data->synchronized(), !isHeld);
}

void BasketExchangeTest::splitsOffAddedUnits()
{
    m_data->addGoodToBasket("fries");
    QVariantMap answer = submitted(*m_data);
    // One portion was ordered at 90.5, and three come back for 150. The line keeps its unit and
    // its price, and the two on top form a new line with the remaining 150 - 90.5 = 59.5.
    edit(answer, "dishes", 0, {{"amount", 3LL}, {"sum", 150LL}});
    m_data->synchronizeBasket(answer);

    QCOMPARE(m_data->basket()->count(), 2);
    QCOMPARE(line(0)->amount(), 1.0);
    QCOMPARE(line(0)->sum(), 90.5);
    QVERIFY(!line(0)->addedRemotely());
    QCOMPARE(line(1)->amount(), 2.0);
    QCOMPARE(line(1)->sum(), 59.5);
    QVERIFY(line(1)->addedRemotely());
}

void BasketExchangeTest::pricesCombosThatAreSplitOff()
{
    QVERIFY(m_data->createGood("lunch"));
    const auto *lunch = qobject_cast<Package *>(m_data->activeGood());
    lunch->groups()->getFirst()->dishes()->getFirst()->select();
    lunch->groups()->getLast()->findDish("tea")->select();
    m_data->moveToBasket();
    QVariantMap answer = submitted(*m_data);
    // Each level is a copy, so the new sum climbs back up step by step: from the dish to its
    // group, to the list of groups and into the combo.
    QVariantList groups = answer["packages"].toList().first().toMap()["groups"].toList();
    QVariantMap teaGroup = groups.last().toMap();
    QVariantMap tea = teaGroup["dish"].toMap();
    tea["sum"] = 0.5;
    teaGroup["dish"] = tea;
    groups.last() = teaGroup;
    edit(answer, "packages", 0, {{"amount", 2LL}, {"groups", groups}});
    m_data->synchronizeBasket(answer);

    QCOMPARE(m_data->basket()->count(), 2);
    const auto *added = qobject_cast<Package *>(line(1));
    // The second combo is split off from the first, and its tea must carry the price from the
    // answer too.
    QCOMPARE(added->groups()->getLast()->activeDish()->remoteSum(), 0.5);
}

void BasketExchangeTest::keepsTheMarkOfAddedDishesOnly()
{
    m_data->addGoodToBasket("fries");
    QVERIFY(m_data->createGood("lunch"));
    const auto *lunch = qobject_cast<Package *>(m_data->activeGood());
    lunch->groups()->getFirst()->dishes()->getFirst()->select();
    lunch->groups()->getLast()->findDish("tea")->select();
    m_data->moveToBasket();
    // Both lines are marked by hand. Merging an unchanged answer must leave the mark on the dish
    // and take it from the combo.
    line(0)->setAddedRemotely(true);
    line(1)->setAddedRemotely(true);

    m_data->synchronizeBasket(submitted(*m_data));
    QVERIFY(m_data->synchronized());
    QVERIFY(line(0)->addedRemotely());
    QVERIFY(!line(1)->addedRemotely());
}

void BasketExchangeTest::countsGiftsAsComplete()
{
    const auto gift = [](const char *dish, const QVariantList &options) {
        return QVariantMap{
            {"id", QVariant::fromValue(nullptr)}, {"baseItemId", dish},       {"amount", 1LL}, {"sum", 0LL},
            {"simpleModifiers", QVariantList()},  {"groupModifiers", options}};
    };
    // An amount of 0 says that no ketchup was taken.
    const QVariantMap noSauce{{"groupId", "sauces"}, {"productId", "ketchup"}, {"amount", 0LL}, {"sum", 0LL}};
    const QVariantMap burger = gift("burger", {noSauce});
    QVariantMap lunch = gift("lunch", {});
    lunch["groups"] = QVariantList{QVariantMap{{"id", "lunch-main"}, {"dish", burger}},
                                   QVariantMap{{"id", "lunch-drink"}, {"dish", gift("wine", {})}}};

    m_data->addGoodToBasket("fries");
    QVariantMap answer = submitted(*m_data);
    answer["dishes"] = answer["dishes"].toList() << burger;
    answer["packages"] = QVariantList{lunch};
    for (int answers = 0; answers < 2; ++answers) {
        m_data->synchronizeBasket(answer);
        QCOMPARE(m_data->basket()->count(), 3);
        QVERIFY(m_data->basketValid() && m_data->basket()->isSufficient());
        // The second round sends back what the basket itself packed, so the gifts must survive the
        // trip as complete lines without being added again: fries, burger and lunch stay three.
        answer = submitted(*m_data);
    }
}

void BasketExchangeTest::dropsWhatTheAnswerLacks()
{
    m_data->addGoodToBasket("fries");
    m_data->addGoodToBasket("wine");
    // Opens the fries as the active good, to see that it doesn't outlive its line.
    m_data->editGood(line(0)->uuid());
    QVariantMap answer = submitted(*m_data);
    answer["dishes"] = answer["dishes"].toList().mid(1);
    m_data->synchronizeBasket(answer);
    QCOMPARE(m_data->basket()->count(), 1);
    QCOMPARE(line(0)->sourceUuid(), QString("wine"));
    QVERIFY(!m_data->activeGood()); // the card showed the dropped line
}

void BasketExchangeTest::tellsOnlyWhatHasGone()
{
    m_data->addGoodToBasket("fries");
    m_data->addGoodToBasket("wine");
    line(0)->setAmount(2);
    QSignalSpy withdrawn(m_data.get(), &Data::goodsWithdrawn);

    QVariantMap answer = submitted(*m_data);
    // Two fries become one that is paid for and one that is free. The total is still two, so
    // nothing counts as withdrawn although the first line shrinks.
    edit(answer, "dishes", 0, {{"amount", 1LL}});
    QVariantMap free = answer["dishes"].toList().first().toMap();
    free["id"] = QVariant::fromValue(nullptr);
    free["sum"] = 0LL;
    answer["dishes"] = answer["dishes"].toList() << free;
    m_data->synchronizeBasket(answer);
    QCOMPARE(m_data->basket()->count(), 3);
    QCOMPARE(withdrawn.count(), 0);

    // Read now, because the line is gone after the next answer.
    const QString fries = line(0)->name();
    // The list holds fries, wine and the free fries; only the wine is kept. Both lines of fries
    // vanish, yet the name is reported once.
    answer["dishes"] = answer["dishes"].toList().mid(1, 1);
    m_data->synchronizeBasket(answer);
    QCOMPARE(withdrawn.count(), 1);
    QCOMPARE(withdrawn[0][0].toStringList(), QStringList{fries});
}

void BasketExchangeTest::refusesBadAnswer_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QByteArray>("message");

    // The amount is no whole number, which is enough to refuse the modifier.
    const QVariantList badModifier{QVariantMap{{"productId", "cheese"}, {"amount", 2.5}, {"sum", 1LL}}};
    // Amount and sum are fine here, but the groupId is missing.
    const QVariantList noGroup{QVariantMap{{"productId", "cheese"}, {"amount", 2LL}, {"sum", 1LL}}};
    QTest::newRow("baseItemId") << "baseItemId" << QVariant(5LL)
                                << QByteArray("baseItemId in dish in response to SubmitBasket is not a string");
    QTest::newRow("amount") << "amount" << QVariant("2")
                            << QByteArray("amount in dish fries in response to SubmitBasket is not an integer of "
                                          "double");
    QTest::newRow("sum") << "sum" << QVariant()
                         << QByteArray("sum in dish fries in response to SubmitBasket is not an integer or double");
    QTest::newRow("sizeId") << "sizeId" << QVariant(5LL)
                            << QByteArray("size in dish fries in response to SubmitBasket is not a string or null");
    QTest::newRow("modifier") << "simpleModifiers" << QVariant(badModifier)
                              << QByteArray("Bad simple modifier in dish fries in response to SubmitBasket");
    QTest::newRow("group") << "groupModifiers" << QVariant(noGroup)
                           << QByteArray("Bad group modifier in dish fries in response to SubmitBasket");
}

void BasketExchangeTest::refusesBadAnswer()
{
    QFETCH(QString, key);
    QFETCH(QVariant, value);
    QFETCH(QByteArray, message);

    m_data->addGoodToBasket("wine");
    m_data->addGoodToBasket("fries");
    QVariantMap answer = submitted(*m_data);
    // The wine comes first with a good new sum, and the fault is in the second line. The wine
    // still costs 300 afterwards, so the answer is checked as a whole before any of it is applied.
    edit(answer, "dishes", 0, {{"sum", 1LL}});
    edit(answer, "dishes", 1, {{key, value}});
    QTest::ignoreMessage(QtCriticalMsg, message);
    m_data->synchronizeBasket(answer);
    QCOMPARE(line(0)->sum(), 300.0);
    QVERIFY(!m_data->synchronized());

    // The bad dish is still in there, but the missing list is what gets reported.
    answer.remove("packages");
    QTest::ignoreMessage(QtCriticalMsg,
                         "The received basket is missing packages or dishes or one of theese is not a list");
    m_data->synchronizeBasket(answer);
    QVERIFY(!m_data->synchronized());
}

void BasketExchangeTest::splitsNoMoreThanTheAnswerAsks_data()
{
    QTest::addColumn<double>("price");
    QTest::addColumn<int>("amount");
    QTest::addColumn<double>("sum");

    // Three at 9.9 and a fourth for the same 29.7: the added unit must cost exactly nothing,
    // whatever rounding does to 3 * 9.9.
    QTest::newRow("one on top for nothing") << 9.9 << 3 << 29.7;
    // One was ordered at 100, and two come back for 90. The first line takes all of the 90, and
    // the added one gets 0 rather than 90 - 100 = -10.
    QTest::newRow("two for less than one") << 100.0 << 1 << 90.0;
}

void BasketExchangeTest::splitsNoMoreThanTheAnswerAsks()
{
    QFETCH(double, price);
    QFETCH(int, amount);
    QFETCH(double, sum);

    // The menu is loaded again with the row's price before the fries are added, so the line is
    // made from the new price.
    m_data->fromIikoJson(changed(menuFile(), "products", "fries", "price", price));
    m_data->addGoodToBasket("fries");
    line(0)->setAmount(amount);
    QVariantMap answer = submitted(*m_data);
    edit(answer, "dishes", 0, {{"amount", amount + 1LL}, {"sum", sum}});
    m_data->synchronizeBasket(answer);

    QCOMPARE(m_data->basket()->sum(), sum);
    // QCOMPARE allows doubles a relative tolerance, which is nothing at zero, so even a tiny
    // remainder fails here.
    QCOMPARE(line(1)->sum(), 0.0);
}

QTEST_GUILESS_MAIN(BasketExchangeTest)
#include "basketexchangetest.moc"
