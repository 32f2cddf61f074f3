#include "../iiko/backofficepeer.h"
#include "customer.h"
#include "iikoconnector.h"
#include "offermenu.h"

#include <QJsonArray>
#include <QSignalSpy>

/// A guest's visits, over the real link to a back office that answers when the test says so.
class VisitTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void identifiesPaysAndLeaves();
    void leavesNothingUnansweredToTheNextGuest();
    void logsOutOnce();
    void lateLogoutSparesTheNextGuest_data();
    void lateLogoutSparesTheNextGuest();

private:
    void connectLoyalty();
    void connectPayment();
    void identify();
    void endVisit();

    /// The parameters of the next request of that method; its answer may follow.
    QJsonObject request(const QString &method);
    void answer(const QJsonValue &result = "ok");
    void refuse(int code);
    void reply(const QString &kind, const QJsonValue &value);

    std::unique_ptr<OfferMenu> m_menu;
    std::unique_ptr<BackOfficePeer> m_backOffice;
    std::unique_ptr<IikoConnector> m_link;
    std::unique_ptr<Customer> m_customer;
    QMap<QString, int> m_taken;
    QJsonValue m_requestId;
    QVariantMap m_guestInfo;
};

void VisitTest::init()
{
    m_menu = std::make_unique<OfferMenu>();
    m_backOffice = std::make_unique<BackOfficePeer>();
    m_link = std::make_unique<IikoConnector>();
    m_customer = std::make_unique<Customer>();
    m_customer->setPayments(Payments::paymentTypePresets());
    QVERIFY(m_customer->update_identifierTypes({"phone"}));
    connectLoyalty();
    connectPayment();

    m_taken.clear();
    m_link->setConnectionParams(m_backOffice->url(), {}, {});
    m_link->addAuthParam("zetId", QUuid(BackOfficePeer::terminalId));
    m_link->createConnection();
    QTRY_COMPARE(m_customer->loyaltyProvider(), LoyaltyProvider::IikoCard);
}

void VisitTest::cleanup()
{
    m_customer.reset();
    m_link.reset();
    m_backOffice.reset();
    m_menu.reset();
}

void VisitTest::connectLoyalty()
{
    IikoConnector *link = m_link.get();
    Customer *customer = m_customer.get();
    connect(link, &IikoConnector::onAuthorized, customer,
            [customer](bool, const QString &, int, const QString &name) { customer->update_loyaltyProvider(name); });
    connect(customer, &Customer::userSessionChanged, link, [=](const QString &session) {
        if (session.isEmpty())
            link->userSessionReset();
    });
    connect(customer, &Customer::rpcLoyaltyCheck, link, &IikoConnector::rpcLoyaltyCheck);
    connect(link, &IikoConnector::onRpcLoyaltyCheck, customer, &Customer::rpcLoyaltyCheckSuccess);
    connect(customer, &Customer::rpcLoyaltyRequestCode, link, &IikoConnector::rpcLoyaltyRequestCode);
    connect(link, &IikoConnector::onRpcLoyaltyRequestCode, customer, &Customer::rpcLoyaltyRequestCodeSuccess);
    connect(customer, &Customer::rpcLoyaltyVerifyCode, link, &IikoConnector::rpcLoyaltyVerifyCode);
    connect(link, &IikoConnector::onRpcLoyaltyVerifyCode, customer, &Customer::rpcLoyaltyVerifyCodeSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyVerifyCodeError, customer, &Customer::rpcLoyaltyVerifyCodeFailed);
    connect(customer, &Customer::rpcLoyaltyIdentify, link, &IikoConnector::rpcLoyaltyIdentify);
    connect(link, &IikoConnector::onRpcLoyaltyIdentify, customer, [this](const QVariantMap &result) {
        m_guestInfo = result;
        m_customer->rpcLoyaltyIdentifySuccess(result);
    });
    connect(customer, &Customer::rpcLoyaltyLogout, link, &IikoConnector::rpcLoyaltyLogout);
    connect(link, &IikoConnector::onRpcLoyaltyLogout, customer, &Customer::rpcLoyaltyLogoutSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyLogoutError, customer, &Customer::rpcLoyaltyLogoutFailed);
}

void VisitTest::connectPayment()
{
    IikoConnector *link = m_link.get();
    Customer *customer = m_customer.get();
    connect(customer, &Customer::applyCoupon, link, &IikoConnector::rpcAddCoupon);
    connect(link, &IikoConnector::onRpcAddCoupon, customer, &Customer::couponApplied);
    connect(link, &IikoConnector::onRpcAddCouponError, customer, &Customer::couponError);
    connect(customer, &Customer::selectOffers, link, &IikoConnector::rpcSelectOffers);
    connect(link, &IikoConnector::onRpcSelectOffers, customer, &Customer::offersSelected);
    connect(customer, &Customer::authorize, link, &IikoConnector::rpcHoldAuth);
    connect(link, &IikoConnector::onRpcHoldAuth, customer, &Customer::authorized);
    connect(customer, &Customer::extPay, link, &IikoConnector::rpcHoldPayment);
}

QJsonObject VisitTest::request(const QString &method)
{
    const int number = m_taken[method]++;
    const auto came = [&] { return m_backOffice->messages(method).size() > number; };
    if (!QTest::qWaitFor(came))
        return {};
    const QByteArray text = m_backOffice->messages(method).at(number).toUtf8();
    const QJsonObject message = QJsonDocument::fromJson(text).object();
    m_requestId = message["id"];
    return message["params"].toObject();
}

void VisitTest::reply(const QString &kind, const QJsonValue &value)
{
    m_backOffice->send(QJsonObject{{"jsonrpc", "2.0"}, {"id", m_requestId}, {kind, value}});
}

void VisitTest::answer(const QJsonValue &result)
{
    reply("result", result);
}

void VisitTest::refuse(int code)
{
    reply("error", QJsonObject{{"code", code}, {"message", "Refused"}});
}

/// The shortest way to an identified guest.
void VisitTest::identify()
{
    m_customer->createNewSession();
    m_customer->set_selectedType(Customer::phone);
    m_customer->set_identifier("79001234567");
    m_customer->loyaltyIdentify();
    QCOMPARE(request("loyaltyIdentify")["userSession"].toString(), m_customer->userSession());
    answer(QJsonObject{{"additionalInfo", QJsonValue()},
                       {"customerId", "42"},
                       {"customerName", "Ann"},
                       {"lockCode", ""},
                       {"loyaltyProvider", "IikoCard"},
                       {"pointsEnabled", true},
                       {"verified", true},
                       {"specialOffers", m_menu->specialOffers},
                       {"wallet", QJsonObject{{"id", "w"}, {"balance", 150.75}}}});
    QTRY_VERIFY(m_customer->isLoggedIn());
    m_customer->updateCustomer(m_guestInfo);
}

void VisitTest::endVisit()
{
    m_customer->resetSession();
    m_customer->clear();
}

void VisitTest::identifiesPaysAndLeaves()
{
    m_customer->createNewSession();
    m_customer->set_selectedType(Customer::phone);
    m_customer->set_identifier("79001234567");

    QSignalSpy verify(m_customer.get(), &Customer::loyaltyCheckVerify);
    m_customer->loyaltyCheck();
    const QJsonObject guest = {{"userSession", m_customer->userSession()},
                               {"identifier", "79001234567"},
                               {"identifierType", "PHONE"},
                               {"loyaltyProvider", "IikoCard"}};
    QCOMPARE(request("loyaltyCheck"), guest);
    answer(QJsonObject{{"authRequiresVerification", true}});
    QTRY_COMPARE(verify.count(), 1);

    m_customer->loyaltyRequestCode();
    QCOMPARE(request("loyaltyRequestCode")["targetAction"].toString(), "Auth");
    answer(QJsonObject{{"codeType", "Sms"}});
    QTRY_COMPARE(m_customer->codeType(), "Sms");

    QSignalSpy wrong(m_customer.get(), &Customer::loyaltyVerifyCodeWrong);
    m_customer->set_verificationCode("1111");
    m_customer->loyaltyVerifyCode();
    QCOMPARE(request("loyaltyVerifyCode")["verificationCode"].toString(), "1111");
    refuse(2302);
    QTRY_COMPARE(wrong.count(), 1);
    QSignalSpy right(m_customer.get(), &Customer::loyaltyVerifyCodeSuccess);
    m_customer->set_verificationCode("2222");
    m_customer->loyaltyVerifyCode();
    QCOMPARE(request("loyaltyVerifyCode")["verificationCode"].toString(), "2222");
    answer();
    QTRY_COMPARE(right.count(), 1);

    identify();
    QCOMPARE(m_customer->name(), "Ann");

    QSignalSpy offersSelected(m_customer.get(), &Customer::offersSelected);
    const auto *drinks = m_customer->offerProgram()->offerGroups()->get(QStringLiteral("drinks"));
    drinks->offers()->getFirst()->toggle();
    m_customer->offerProgram()->selectOffers();
    QCOMPARE(request("selectOffers")["selectedOffers"].toArray(),
             (QJsonArray{QJsonObject{{"id", "drinks"}, {"offers", QJsonArray{"cheap-wine"}}}}));
    answer();
    QTRY_COMPARE(offersSelected.count(), 1);

    m_customer->addCoupon("SALE");
    QCOMPARE(request("addCoupon")["value"].toString(), "SALE");
    answer(QJsonObject{{"additionalInfo", QJsonArray()}});
    QTRY_COMPARE(m_customer->currentCoupon(), "SALE");

    m_customer->selectPaymentType("points");
    m_customer->authorization();
    QCOMPARE(request("holdAuth")["extPaymentId"].toString(), "w");
    answer(QJsonObject{{"additionalInfo", QJsonValue()},
                       {"extPaymentValidate", QJsonValue()},
                       {"maxSum", 5000},
                       {"paymentSystemKey", "loyalty"},
                       {"points", 150},
                       {"pointsEquiv", 150}});
    QTRY_COMPARE(m_customer->maxSum(), 5000);
    m_customer->set_paymentAmount(12.34);
    m_customer->pay();
    QCOMPARE(request("holdPayment")["paymentSum"], QJsonValue(1234));

    m_customer->loyaltyLogout();
    request("loyaltyLogout");
    answer();
    QTRY_VERIFY(!m_customer->isLoggedIn());
    QVERIFY(!m_customer->offerProgram());
    QCOMPARE(m_customer->currentCoupon(), "");
    QVERIFY(!m_customer->userSession().isEmpty()); // the visit goes on
}

void VisitTest::leavesNothingUnansweredToTheNextGuest()
{
    m_customer->createNewSession();
    m_customer->addCoupon("SALE");
    request("addCoupon");
    endVisit();

    m_customer->createNewSession();
    answer(QJsonObject{{"additionalInfo", QJsonArray()}});
    QSignalSpy added(m_customer.get(), &Customer::addCouponSuccess);
    m_customer->addCoupon("OTHER");
    request("addCoupon");
    answer(QJsonObject{{"additionalInfo", QJsonArray()}});
    QTRY_COMPARE(m_customer->currentCoupon(), "OTHER");
    QCOMPARE(added.count(), 1);
}

void VisitTest::logsOutOnce()
{
    identify();
    m_customer->loyaltyLogout();
    m_customer->loyaltyLogout(); // the loyalty chart asks twice
    request("loyaltyLogout");
    answer();
    QTRY_VERIFY(!m_customer->isLoggedIn());

    request("loyaltyLogout");
    const QJsonValue secondId = m_requestId;
    identify();
    m_requestId = secondId;
    QSignalSpy done(m_customer.get(), &Customer::loyaltyLogoutSuccess);
    answer();
    QTRY_COMPARE(done.count(), 1);
    QVERIFY(m_customer->isLoggedIn());
}

void VisitTest::lateLogoutSparesTheNextGuest_data()
{
    QTest::addColumn<bool>("refused");

    QTest::newRow("accepted") << false;
    QTest::newRow("refused") << true;
}

/// The kiosk logs a guest out when it becomes idle, so the answer may find somebody else.
void VisitTest::lateLogoutSparesTheNextGuest()
{
    QFETCH(bool, refused);

    identify();
    const QString former = m_customer->userSession();
    endVisit();
    m_customer->loyaltyLogout();
    QCOMPARE(request("loyaltyLogout")["userSession"].toString(), former);
    const QJsonValue logoutId = m_requestId;

    identify();
    m_requestId = logoutId;
    QSignalSpy done(m_customer.get(), refused ? &Customer::loyaltyLogoutFailed : &Customer::loyaltyLogoutSuccess);
    if (refused)
        refuse(2041);
    else
        answer();
    QTRY_COMPARE(done.count(), 1);
    QVERIFY(m_customer->isLoggedIn());
    QCOMPARE(m_customer->name(), "Ann");
}

QTEST_GUILESS_MAIN(VisitTest)
#include "visittest.moc"
