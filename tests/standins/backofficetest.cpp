/*
 * Runs the kiosk's real link, menu, basket and customer against a back office server in the same
 * process and checks that the two sides agree on menu, prices, payments and failures. Kiosk joins
 * the objects by signals: requests leave through the link, answers come back as signals and change
 * the data, and a changed basket is sent to be priced again. BackOfficeTest makes a new server and
 * then a new kiosk for each test, and steers the server with text commands through order().
 * Answers arrive through the event loop, so the tests wait for them with the QTRY macros.
 */
#include "action.h"
#include "announcer.h"
#include "backofficeserver.h"
#include "commands.h"
#include "customer.h"
#include "data.h"
#include "groupmodifier.h"
#include "iikoconnector.h"
#include "media.h"
#include "mediacache.h"
#include "mediamanager.h"
#include "modifier.h"
#include "quicklink.h"
#include "reservedudpport.h"
#include "theme.h"
#include "translationmanager.h"

#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

#include <memory>

/// The kiosk's link, menu, basket and guest, joined as in the program.
class Kiosk : public QObject
{
public:
    /// The folder keeps what the kiosk writes.
    explicit Kiosk(const QString &folder);

    /// Sends a request of the guest's visit.
    void request(RpcMethod method, QVariantMap params = {});

    // Public, because the tests act on these objects and spy on them directly.
    IikoConnector link;
    Data data;
    Customer customer;
    Theme theme;
    TranslationManager translations{nullptr};

private:
    void onSubmitBasket();
    void onBasketPriced(const QVariantMap &result);
};

Kiosk::Kiosk(const QString &folder)
{
    // parseFromFile() gets the path without the .json that the copy carries. QFile::copy() does
    // not replace a file, so a later kiosk in the same folder reads the copy that is already
    // there.
    const QString themeFile = folder + "/visualconfig";
    QFile::copy(QFINDTESTDATA("../../data/visualconfig.json"), themeFile + ".json");
    theme.parseFromFile(themeFile);
    hurryLink(link);
    // In milliseconds. The quiet spell that settlesAfterEachChange() waits for is five times this,
    // so the two have to be changed together.
    data.basket()->setSubmitTimeout(10);

    // Runs at each authorization and not just once, so a link that was lost and made anew fetches
    // theme and menu again.
    connect(&link, &IikoConnector::onAuthorized, this, [this] {
        link.reqWrapper(RpcMethod::GetTheme);
        link.reqWrapper(RpcMethod::GetDirectory);
    });
    connect(&link, &IikoConnector::onRpcRequestTheme, this, [this](const QJsonObject &json) {
        translations.loadTranslators(json["language"].toObject().toVariantMap());
        theme.parseFromIiko(json.toVariantMap());
    });
    connect(&link, &IikoConnector::onRpcRequestMenu, &data, &Data::fromIikoJson);
    connect(&data, &Data::storeTranslation, &translations, &TranslationManager::addTranslation);
    // The round of pricing starts here: the basket asks to be submitted, its content goes out with
    // its revision, and the answer comes back to onBasketPriced().
    connect(data.basket(), &Basket::submitBasket, this, &Kiosk::onSubmitBasket);
    connect(&link, &IikoConnector::onRpcSubmitBasket, this, &Kiosk::onBasketPriced);
    connect(&link, &IikoConnector::onRpcHoldPayment, data.basket(), &Basket::addPayment);
    connect(&customer, &Customer::applyCoupon, &link, &IikoConnector::rpcAddCoupon);
    // A coupon can change prices and chosen offers can add lines, so after either answer the
    // basket is priced again even though the guest did not touch it.
    connect(&link, &IikoConnector::onRpcAddCoupon, &data, &Data::forceSyncBasket);
    connect(&customer, &Customer::rpcLoyaltyIdentify, &link, &IikoConnector::rpcLoyaltyIdentify);
    connect(&link, &IikoConnector::onRpcLoyaltyIdentify, &customer, &Customer::rpcLoyaltyIdentifySuccess);
    connect(&customer, &Customer::selectOffers, &link, &IikoConnector::rpcSelectOffers);
    connect(&link, &IikoConnector::onRpcSelectOffers, &data, &Data::forceSyncBasket);
    // Nothing here carries out the actions that come with an order, so they are deleted at once. A
    // spy's copy of the order holds the same pointers; after this only the other fields, such as
    // the number, may be read from it.
    connect(&link, &IikoConnector::onRpcFinalize, this, [](const OrderData &order) { qDeleteAll(order.actions); });
    connect(&data, &Data::requestDish, &link, &IikoConnector::rpcRequestDish);
    connect(&link, &IikoConnector::onRpcRequestDish, &data, &Data::onGotRequestedDish);
    // Each check of a dish is answered with true on the spot, as there is no other part here that
    // would answer it.
    connect(&data, &Data::checkDish, &data, [this] { data.onCheckDish(true); });
    customer.createNewSession();
}

void Kiosk::request(RpcMethod method, QVariantMap params)
{
    // Set after the caller's parameters are in, so it replaces a userSession among them.
    params["userSession"] = customer.userSession();
    link.reqWrapper(method, params);
}

void Kiosk::onSubmitBasket()
{
    // Nothing is sent while the basket is not valid. The revision goes as text, which keeps all
    // its digits; as a JSON number it could be rounded above 2^53.
    if (data.basketValid())
        request(RpcMethod::SubmitBasket,
                {{"basketContent", data.packOrderItemsForIiko()},
                 {"revision", QString::number(data.basket()->revision())}});
}

void Kiosk::onBasketPriced(const QVariantMap &result)
{
    // An answer counts only for the basket it was made for. If the guest moves the basket from
    // revision 7 to 8 while 7 is being priced, the answer to 7 is dropped and the one to 8 is
    // awaited. Otherwise old amounts would overwrite the guest's change.
    if (result["revision"].toULongLong() == data.basket()->revision())
        data.synchronizeBasket(result["orderInfo"].toMap()["basketContent"].toMap());
}

/// The kiosk at the back office that developers have on their machine.
class BackOfficeTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void servesCompleteMenu();
    void answersEveryMethod();
    void pricesAsTheKioskDoes();
    void settlesAfterEachChange();
    void givesOneDiscount();
    void putsOffersIntoTheBasket();
    void sellsMarkedGoodsByTheirCode();
    void numbersAnOrderOnceWhenTheLinkIsLost();
    void treatsMethodsAsOrdered();
    void callsTheKiosk_data();
    void callsTheKiosk();
    void refusesBadOrders();
    void isFoundInTheNetwork();

private:
    // False means that the server did not accept the command, so the tests wrap it in QVERIFY.
    bool order(const char *line) const { return Commands(*m_server).run(line); }
    Basket &basket() const { return *m_kiosk->data.basket(); }
    Good *line(const QString &baseItemId) const;

    // Shared by all tests of the run, unlike the server and the kiosk, so files written by one
    // test are still there in the next.
    QTemporaryDir m_folder;
    std::unique_ptr<BackOfficeServer> m_server;
    std::unique_ptr<Kiosk> m_kiosk;
};

// A macro rather than a function, because QTRY_VERIFY leaves the function it stands in when it
// fails, and that has to be the test.
#define QTRY_PRICED() QTRY_VERIFY(m_kiosk->data.synchronized())

void BackOfficeTest::init()
{
    // These paths are static, so they also hold for the further Data and Kiosk that some tests
    // make. They are set before the kiosk creates its objects.
    MediaCache::folder = m_folder.filePath("media");
    Data::backupPath = m_folder.filePath("backupMenu.json");
    Data::contentPath = m_folder.filePath("content.json");
    TranslationManager::cacheFile = m_folder.filePath("translations.json");

    QFile startPage(Data::contentPath);
    QVERIFY(startPage.open(QIODevice::WriteOnly));
    startPage.write(R"({"items": []})");
    // Closed before the kiosk is made, so that the content is on disk and not still in the buffer.
    startPage.close();

    m_server = std::make_unique<BackOfficeServer>();
    QVERIFY(m_server->listen(QHostAddress::LocalHost));
    m_kiosk = std::make_unique<Kiosk>(m_folder.path());
    m_kiosk->link.setConnectionParams(m_server->url(), {}, {});
    m_kiosk->link.createConnection();
    // Each test starts with the menu loaded, which means that connecting, authorizing and
    // GetDirectory have already worked.
    QTRY_VERIFY(m_kiosk->data.isMenuReady());
}

void BackOfficeTest::cleanup()
{
    // The kiosk goes first, so that the server does not vanish under a link that is still in use.
    m_kiosk.reset();
    m_server.reset();
}

// Looks for the menu item a line was made from, not for the line's own uuid. The first match wins,
// and null means that there is none, which lets a test wait until a line appears.
Good *BackOfficeTest::line(const QString &baseItemId) const
{
    for (Good *good : basket()) {
        if (good->sourceUuid() == baseItemId)
            return good;
    }
    return nullptr;
}

// Outside the test, because a message handler is a plain function pointer and its lambda cannot
// capture anything.
static QStringList warnings;

void BackOfficeTest::servesCompleteMenu()
{
    const DemoMenu menu;
    // The kiosk's own Data was filled in init(). This one is still empty, so the connections below
    // are in place before the menu is read.
    Data data;
    QStringList missing;
    // Reading the menu asks for its images. One is missing when there is neither a picture nor a
    // video for its id; the default image is exempt.
    connect(&data, &Data::requestImage, this, [&missing](const MediaInfo::MediaRoleData &media) {
        if (media.id != MediaInfo::defaultImageRole && (Media::picture(media.id) + Media::video(media.id)).isEmpty())
            missing.append(media.id);
    });
    connect(&data, &Data::storeTranslation, &m_kiosk->translations, &TranslationManager::addTranslation);

    warnings.clear();
    // Collects everything above info while the menu is read. The former handler is put back before
    // the first comparison, since a failed one returns early and would leave this handler
    // installed.
    const QtMessageHandler former
        = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &, const QString &text) {
              if (type != QtInfoMsg && type != QtDebugMsg)
                  warnings.append(text);
          });
    data.fromIikoJson(menu.directory());
    qInstallMessageHandler(former);

    QCOMPARE(warnings, QStringList());
    QCOMPARE(missing, QStringList());
    QVERIFY(data.isMenuReady());
    QVERIFY(m_kiosk->theme.valid());
    QCOMPARE(m_kiosk->theme.colorPalette().size(), 18);
    QCOMPARE(m_kiosk->translations.translations()->count(), 3);
    m_kiosk->translations.setTranslation("ru");
    // The Russian name shows that the translations found in the menu reached the manager and that
    // the switch of language takes effect.
    QCOMPARE(data.mainMenu()->getFirst()->name(), QString("Бургеры"));
}

void BackOfficeTest::answersEveryMethod()
{
    // The list below packs the basket while it is being built, so the nuggets have to be in there
    // by now.
    m_kiosk->data.addGoodToBasket("nuggets");
    const QVariantMap account{
        {"identifier", "+79120000001"}, {"identifierType", "PHONE"}, {"verificationCode", "1234"}};
    // Sent in this order, which follows a visit from loyalty through basket and payments to the
    // end. The gift card's 5000 are cancelled again, so the card pays the whole 16191, which is
    // the 161.91 that nuggets cost with the discount.
    const QList<std::pair<RpcMethod::Val, QVariantMap>> requests{
        {RpcMethod::GetImageById, {{"imageId", "pizza"}}},
        {RpcMethod::AddMessage, {{"message", "Paper is out"}, {"level", 2}}},
        {RpcMethod::LoyaltyCheck, account},
        {RpcMethod::LoyaltyRequestCode, account},
        {RpcMethod::LoyaltyVerifyCode, account},
        {RpcMethod::LoyaltyRegister, account},
        {RpcMethod::LoyaltyIdentify, account},
        {RpcMethod::SelectOffers, {{"selectedOffers", QVariantList()}}},
        {RpcMethod::AddCoupon, {{"value", "SUMMER"}}},
        {RpcMethod::GetDish, {{"barcode", "4600000000017"}}},
        {RpcMethod::SubmitBasket, {{"revision", "7"}, {"basketContent", m_kiosk->data.packOrderItemsForIiko()}}},
        {RpcMethod::HoldAuth, {{"paymentSystemKey", "SBP"}}},
        {RpcMethod::HoldPayment, {{"paymentSystemKey", "GIFT_CARD"}, {"paymentSum", 5000}}},
        {RpcMethod::CancelPayment, {{"paymentSystemKey", "GIFT_CARD"}}},
        {RpcMethod::AddPayment,
         {{"payment", QVariantMap{{"key", "Card"}, {"amount", 16191}, {"transactionData", QVariantMap()}}}}},
        {RpcMethod::Finalize, {}},
        {RpcMethod::ResendOrder, {{"order", QVariantMap{{"userSession", m_kiosk->customer.userSession()}}}}},
        {RpcMethod::LoyaltyLogout, {}},
        {RpcMethod::PaymentReturned, {{"refundStatus", true}, {"message", "All ok"}}},
    };
    // Names that need no entry in the list above, such as notifyOnReady, which is sent last as an
    // end mark.
    QSet<QString> answered{"GenerateTempCode", "Register", "Authorize", "GetTheme", "GetDirectory", "notifyOnReady"};
    for (const auto &[method, params] : requests)
        answered.insert(RpcMethod(method).method());
    // Fails when an outgoing method joins RpcMethod::methods without a request here. Inbound
    // methods and entries without a name are left out.
    for (const ReqType &method : RpcMethod::methods)
        QVERIFY2(method.inbound || method.name.isEmpty() || answered.contains(method.name), qPrintable(method.name));

    // An answer that the kiosk refuses comes back as an error, and an error is told by a signal.
    QStringList refused;
    connect(m_server.get(), &BackOfficeServer::received, this, [&refused](const QJsonObject &message) {
        if (message.contains("error"))
            refused.append(message["error"]["data"].toString());
    });
    // A spy for each signal of the link whose name ends in Error, found through the meta-object so
    // that a new one is covered without a change here. They are held by pointer because a
    // QSignalSpy can be neither copied nor moved.
    std::vector<std::unique_ptr<QSignalSpy>> errors;
    const QMetaObject &link = IikoConnector::staticMetaObject;
    for (int i = 0; i < link.methodCount(); ++i) {
        if (link.method(i).name().endsWith("Error") && link.method(i).methodType() == QMetaMethod::Signal)
            errors.push_back(std::make_unique<QSignalSpy>(&m_kiosk->link, link.method(i)));
    }
    QSignalSpy last(&m_kiosk->link, &IikoConnector::onRpcNotifyOnReady);

    for (const auto &[method, params] : requests)
        m_kiosk->request(method, params);
    // No method is delayed or ignored in this test, so once this last request is answered, the
    // others have been dealt with and the lists of errors can be judged.
    m_kiosk->request(RpcMethod::NotifyOnReady);
    QTRY_COMPARE(last.count(), 1);
    QCOMPARE(refused, QStringList());
    for (const auto &error : errors)
        QVERIFY2(error->isEmpty(), error->signal());
}

void BackOfficeTest::pricesAsTheKioskDoes()
{
    Data &data = m_kiosk->data;
    QVERIFY(data.createGood("classic-burger"));
    auto *burger = qobject_cast<Dish *>(data.activeGood());
    burger->modifiers()->get("bacon")->increaseAmount();
    const auto *sauces = burger->groupModifiers()->get("sauces")->modifiers();
    sauces->get("ketchup")->increaseAmount();
    sauces->get("cheese-sauce")->increaseAmount(); // the dearest sauce is free
    burger->increaseAmount();
    data.moveToBasket();

    QVERIFY(data.createGood("margherita"));
    auto *pizza = qobject_cast<Dish *>(data.activeGood());
    QVERIFY(!pizza->isSufficient());
    pizza->groupModifiers()->get("crust")->modifiers()->get("cheese-crust")->increaseAmount();
    pizza->scale()->selectSize("pizza-40");
    pizza->modifiers()->get("mozzarella")->increaseAmount(); // costs more on a larger pizza
    data.moveToBasket();

    QVERIFY(data.createGood("burger-lunch"));
    auto *lunch = qobject_cast<Package *>(data.activeGood());
    lunch->groups()->get("lunch-burger")->findDish("chicken-burger")->select();
    Dish *fries = lunch->groups()->get("lunch-side")->findDish("fries");
    fries->scale()->selectSize("fries-large");
    fries->select();
    lunch->groups()->get("lunch-drink")->findDish("tea")->select();
    lunch->increaseAmount();
    data.moveToBasket();

    QTRY_PRICED();
    QCOMPARE(basket().count(), 3);
    // The extras are multiplied along with the burger: 289 + 69 + 25 = 383, twice that is 766. The
    // cheese sauce does not appear in the sum.
    QCOMPARE(line("classic-burger")->sum(), 2 * (289 + 69 + 25.0));
    QCOMPARE(line("margherita")->sum(), 690 + 90 + 120.0);
    QCOMPARE(line("burger-lunch")->sum(), 2 * (449 + 30.0));
    // After pricing, sum() has the back office's price while localSum() is the kiosk's own
    // reckoning, so their equality shows that both follow the same rules.
    for (const Good *good : basket())
        QCOMPARE(good->sum(), good->localSum());
}

void BackOfficeTest::settlesAfterEachChange()
{
    int submissions = 0;
    connect(m_server.get(), &BackOfficeServer::received, this,
            [&submissions](const QJsonObject &message) { submissions += message["method"] == "SubmitBasket"; });
    // Starts counting afresh and is true only if no submission arrives during the whole wait.
    const auto isQuiet = [&submissions] {
        submissions = 0;
        QTest::qWait(50); // five times what the basket waits for a further change
        return submissions == 0;
    };
    // Taking over the prices must not count as a further change, or the basket would be submitted
    // again and again. The right sum is therefore not enough: one whole spell without a submission
    // has to follow.
    const auto settles = [&](double sum) {
        QTRY_COMPARE(basket().sum(), sum);
        QTRY_VERIFY(isQuiet());
        QVERIFY(m_kiosk->data.synchronized());
    };
    Data &data = m_kiosk->data;
    m_kiosk->customer.addCoupon("SUMMER"); // so that the back office's prices are others than the menu's
    data.addGoodToBasket("classic-burger");
    // A tenth off: 289 becomes 260.1, and two of them 520.2.
    settles(260.1);
    line("classic-burger")->setAmount(2);
    settles(520.2);

    const QString burger = line("classic-burger")->uuid();
    QVERIFY(data.createPackageFromBasketDish(burger, "burger-lunch"));
    const auto *lunch = qobject_cast<Package *>(data.activeGood());
    lunch->groups()->get("lunch-side")->findDish("fries")->select();
    lunch->groups()->get("lunch-drink")->findDish("tea")->select();
    data.replaceBasketGoodWithActiveGood(burger);
    // One lunch takes the place of the line with two burgers: 449 less a tenth is 404.1.
    settles(404.1);

    data.clearBasket();
    // An emptied basket must not be submitted at all.
    QVERIFY(isQuiet());
}

void BackOfficeTest::givesOneDiscount()
{
    m_kiosk->data.addGoodToBasket("nuggets");
    QTRY_PRICED();
    m_kiosk->customer.addCoupon("SUMMER");
    // Nuggets cost 179.90, and a tenth off leaves 161.91.
    QTRY_COMPARE(basket().sum(), 161.91);

    line("nuggets")->setAmount(2); // the submitted line already has the lower price
    QTRY_PRICED();
    // The discount has to be taken from the menu's price. Taken once more from the lowered 161.91,
    // it would give 145.719 apiece and 291.438 for two.
    QCOMPARE(basket().sum(), 323.82);
}

void BackOfficeTest::putsOffersIntoTheBasket()
{
    m_kiosk->data.addGoodToBasket("nuggets");
    m_kiosk->customer.set_selectedType(Customer::card);
    m_kiosk->customer.set_identifier("12");
    m_kiosk->customer.loyaltyIdentify();
    // The offers come with the answer to the identification, so the program is null until then.
    QTRY_VERIFY(m_kiosk->customer.offerProgram());
    Offers::OfferProgram *program = m_kiosk->customer.offerProgram();
    program->offerGroups()->getFirst()->offers()->get("offer-ice-cream")->toggle();
    program->selectOffers();
    // Nothing here puts the ice cream into the basket directly. The answer to the selection forces
    // a new pricing, and the line comes in with the content that the back office sends back.
    QTRY_VERIFY(line("ice-cream"));
    QVERIFY(line("ice-cream")->addedRemotely());
    // No coupon is used in this test; the identified guest gets the nuggets at 161.91 as well, and
    // the ice cream adds 59.
    QTRY_COMPARE(basket().sum(), 161.91 + 59);

    line("nuggets")->setAmount(2);
    QTRY_PRICED();
    QCOMPARE(basket().sum(), 323.82 + 59);

    // What the guest takes out stays out.
    qobject_cast<Dish *>(line("ice-cream"))->remove();
    QTRY_PRICED();
    // The new amount brings about one more pricing, in which the back office could put the ice
    // cream back, as its offer was selected.
    line("nuggets")->setAmount(1);
    QTRY_PRICED();
    QCOMPARE(basket().sum(), 161.91);
}

void BackOfficeTest::sellsMarkedGoodsByTheirCode()
{
    const QString code = QStringLiteral("010460000000010921A1B2C3");
    QSignalSpy error(&m_kiosk->link, &IikoConnector::onRpcRequestDishError);
    // The code goes to the back office through requestDish, and the dish that comes back lands in
    // the basket with the scanned code kept on it.
    m_kiosk->data.handleGoodByBarcode(code);
    QTRY_VERIFY(line("lemonade"));
    QCOMPARE(qobject_cast<Dish *>(line("lemonade"))->markingCode, code);

    QVERIFY(order("RemainingAmountsChanged lemonade no"));
    m_kiosk->link.rpcRequestDish({{"barcode", code}});
    m_kiosk->link.rpcRequestDish({{"barcode", "4712"}});
    // The errors come in the order of the requests: 1307 for the lemonade that has just been taken
    // off sale, 1305 for the barcode 4712.
    QTRY_COMPARE(error.count(), 2);
    QCOMPARE(error[0][0].toInt(), 1307);
    QCOMPARE(error[1][0].toInt(), 1305);
}

void BackOfficeTest::numbersAnOrderOnceWhenTheLinkIsLost()
{
    QSignalSpy finalized(&m_kiosk->link, &IikoConnector::onRpcFinalize);
    QSignalSpy held(&m_kiosk->link, &IikoConnector::onRpcHoldPayment);
    QSignalSpy lost(&m_kiosk->link, &IikoConnector::connectionLost);
    // Two orders in a row have to get the numbers 1 and 2. If the request repeated after a lost
    // link were numbered again, the second order would not be 2.
    for (const char *number : {"1", "2"}) {
        m_kiosk->data.addGoodToBasket("classic-burger");
        m_kiosk->data.addGoodToBasket("chicken-burger");
        QTRY_PRICED();

        // A gift card holds less than the order costs, and its payment counts once.
        QVERIFY(order("drop holdPayment"));
        m_kiosk->request(RpcMethod::HoldPayment, {{"paymentSystemKey", "GIFT_CARD"}, {"paymentSum", 54800}});
        QTRY_COMPARE(held.count(), 1);
        // The same rest on both sides: 48.0 at the kiosk is 4800 at the server, which counts in
        // hundredths. A payment counted twice would leave less.
        QCOMPARE(basket().remainingSum(), 48.0);
        QCOMPARE(m_server->answers.orders.rest(m_kiosk->customer.userSession()), 4800);

        QVERIFY(order("drop finalize"));
        m_kiosk->request(RpcMethod::Finalize);
        QTRY_COMPARE(finalized.count(), 1);
        // Taking the entry out, like clearing held below, lets the counts start from zero in the
        // second round.
        QCOMPARE(finalized.takeFirst()[0].value<OrderData>().number, QString(number));
        held.clear();
        m_kiosk->data.clearBasket();
        // The server keeps orders by session, so the next order needs a new one to count as an
        // order of its own.
        m_kiosk->customer.resetSession();
        m_kiosk->customer.createNewSession();
    }
    // Two rounds with two drops each; this spy is not cleared in between.
    QCOMPARE(lost.count(), 4);
}

void BackOfficeTest::treatsMethodsAsOrdered()
{
    QSignalSpy answered(&m_kiosk->link, &IikoConnector::onRpcSelectOffers);
    QSignalSpy error(&m_kiosk->link, &IikoConnector::onRpcSelectOffersError);
    QSignalSpy later(&m_kiosk->link, &IikoConnector::onRpcNotifyOnReady);

    QVERIFY(order("refuse selectOffers 2041 No such offer"));
    m_kiosk->request(RpcMethod::SelectOffers);
    QTRY_COMPARE(error.count(), 1);
    QCOMPARE(error[0][0].toInt(), 2041);

    // That an answer stays away can only be shown by a later one that arrives, hence the second
    // request behind the ignored one.
    QVERIFY(order("ignore selectOffers"));
    m_kiosk->request(RpcMethod::SelectOffers);
    m_kiosk->request(RpcMethod::NotifyOnReady);
    QTRY_COMPARE(later.count(), 1);
    QCOMPARE(answered.count(), 0);
    // No new request is sent here: the command lets the server answer the one it was holding back.
    QVERIFY(order("answer selectOffers"));
    QTRY_COMPARE(answered.count(), 1);

    int laterAnswers = 0;
    // Notes how many later answers were there when the delayed one came. One is left from the step
    // above, so 2 means that the request sent second was answered first and that a delay holds up
    // only its own method.
    connect(&m_kiosk->link, &IikoConnector::onRpcSelectOffers, this, [&] { laterAnswers = later.count(); });
    QVERIFY(order("delay selectOffers 100"));
    m_kiosk->request(RpcMethod::SelectOffers);
    m_kiosk->request(RpcMethod::NotifyOnReady);
    QTRY_COMPARE(answered.count(), 2);
    QCOMPARE(laterAnswers, 2);

    // A kiosk that was refused asks again only over a new link.
    QSignalSpy blocked(&m_kiosk->link, &IikoConnector::onBlockTerminal);
    QVERIFY(order("refuse Authorize"));
    // The refusal takes effect at an authorization, so the link is cut to make the kiosk ask for
    // one.
    QVERIFY(order("drop"));
    QTRY_COMPARE(blocked.count(), 1);
    QVERIFY(order("answer Authorize"));
    QVERIFY(order("drop"));
    QTRY_COMPARE(m_kiosk->link.connectionState(), ConnectionState::Authorized);
}

void BackOfficeTest::callsTheKiosk_data()
{
    QTest::addColumn<QByteArray>("line");
    QTest::addColumn<QByteArray>("signal");
    QTest::addColumn<QVariantList>("arguments");

    // The command doubles as the name of its row. The signals differ in their arguments, so they
    // are kept as SIGNAL() text, which QSignalSpy accepts.
    const auto row = [](const char *line, const char *signal, const QVariantList &arguments = {}) {
        QTest::newRow(line) << QByteArray(line) << QByteArray(signal) << arguments;
    };
    row("MenuChanged", SIGNAL(menuUpdatedChanged(bool)), {true});
    row("ThemeChanged basic", SIGNAL(themeUpdatedChanged(bool)), {true});
    row("RemainingAmountsChanged fries no", SIGNAL(onRpcRemainingAmountsChanged(QJsonArray)),
        {QJsonArray{QJsonObject{{"Id", "fries"}, {"AllowedForSale", false}}}});
    row("CafeSessionChanged closing", SIGNAL(onRpcCafeSessionChanged(bool)), {false});
    // The command names 4711 first, while the signal delivers visit-1 first.
    row("ReturnPayment 4711 visit-1", SIGNAL(onReturnPayment(QString, QString)), {"visit-1", "4711"});
    row("ReopenShift", SIGNAL(onReopenShift()));
    row("BlockTerminal", SIGNAL(onBlockTerminal(DisabledReason, QString)),
        {QVariant::fromValue(DisabledReason(1)), QString()});
    row("UnblockTerminal", SIGNAL(onUnblockTerminal(DisabledReason)), {QVariant::fromValue(DisabledReason(1))});
}

void BackOfficeTest::callsTheKiosk()
{
    QFETCH(QByteArray, line);
    QFETCH(QByteArray, signal);
    QFETCH(QVariantList, arguments);

    // The two flags signal only a change, so they have to be false before the command sets them.
    // This is done before the spy is made, so that clearing them is not counted.
    m_kiosk->link.update_menuUpdated(false);
    m_kiosk->link.update_themeUpdated(false);
    QSignalSpy called(&m_kiosk->link, signal);
    QVERIFY(order(line));
    QTRY_COMPARE(called.count(), 1);
    QCOMPARE(called[0], arguments);
}

void BackOfficeTest::refusesBadOrders()
{
    // Besides an empty line and unknown words, these are commands that lack something: a delay
    // without its time, a refusal whose text has no code in front, amounts without yes or no, a
    // payment without its visit.
    for (const char *line :
         {"", "dance", "ignore Dance", "delay finalize", "refuse finalize No such order", "CafeSessionChanged ajar",
          "RemainingAmountsChanged steak no", "RemainingAmountsChanged fries", "ReturnPayment 4711"})
        QVERIFY2(!order(line), line);
}

void BackOfficeTest::isFoundInTheNetwork()
{
    const ReservedUdpPort port;
    // A second server next to the one from init(). The new kiosk is not told its address, only the
    // UDP port on which the announcer makes it known.
    BackOfficeServer server;
    QVERIFY(server.listen(QHostAddress::LocalHost));
    QVERIFY(Commands(server).run("BlockTerminal")); // waits for a kiosk
    const Announcer announcer(server.url(), port.number());

    Kiosk kiosk(m_folder.path());
    QSignalSpy hostFound(&kiosk.link, &IikoConnector::hostFound);
    QSignalSpy blocked(&kiosk.link, &IikoConnector::onBlockTerminal);
    kiosk.link.setAutoConnectionParams(port.number(), "kiosk-2", {});
    kiosk.link.createAutoConnection();
    // Only this server was given the command, before any kiosk had connected to it. Its arrival
    // therefore proves that the kiosk heard the announcement and linked up with the right server.
    QTRY_COMPARE(blocked.count(), 1);

    // The kiosk fetches its pictures where it found the link.
    MediaManager pictures;
    // value() gives an empty URL if the spy has caught nothing, where an index would reach outside
    // the list; the wait for the picture then fails instead.
    pictures.setHost(hostFound.value(0).value(0).toUrl());
    pictures.startRequester();
    pictures.reserveMedia({"ice-cream", MediaInfo::MediaType::Image});
    QFile picture(MediaCache::filePath("ice-cream"));
    QTRY_VERIFY(picture.exists());
    QVERIFY(picture.open(QIODevice::ReadOnly));
    QCOMPARE(picture.readAll(), Media::picture("ice-cream"));
}

QTEST_GUILESS_MAIN(BackOfficeTest)
#include "backofficetest.moc"
