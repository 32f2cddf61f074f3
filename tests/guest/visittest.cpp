/*
 * Plays guests' visits from the phone number to the log-out against a peer that takes the part of
 * the back office. Requests run from LoyaltyMachine through Customer and IikoConnector to the
 * peer, and the answers come back the same way, with payments ending in Basket. init() builds and
 * joins these objects anew for each test and waits until the link is authorized. Methods listed in
 * the peer's answers are answered at once; a test that wants to choose the moment or the result
 * removes the entry, then calls request() and after it answer() or refuse().
 */
#include "backofficepeer.h"
#include "basket.h"
#include "iikoconnector.h"
#include "loyaltymachine.h"
#include "offermenu.h"
#include "signallog.h"

#include <QJsonArray>

/// Guests' visits over the real link. What a visit needs is joined as in the program.
class VisitTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void identifiesPaysAndLogsOut();
    void registersUnknownPhone();
    void leavesNothingUnansweredToTheNextGuest_data();
    void leavesNothingUnansweredToTheNextGuest();
    void logsOutOnce();
    void lateLogoutSparesTheNextGuest_data();
    void lateLogoutSparesTheNextGuest();

private:
    // The three connect methods take raw pointers from the members, so they may run only after
    // init() has created the objects.
    void connectLoyaltyRequests();
    void connectLoyaltyAnswers();
    void connectPayment();

    void enterPhone(const QString &number);
    void enterCode(const QString &code);
    void payByPoints(double amount);
    void identify();
    void endVisit();
    bool isIn(const QString &code, const QString &general) const;

    /// The parameters of the next request of that method; its answer may follow.
    QJsonObject request(const QString &method);
    void answer(const QJsonValue &result = "ok");
    void refuse(int code);
    void reply(const QString &kind, const QJsonValue &value);

    std::unique_ptr<OfferMenu> m_menu;
    std::unique_ptr<BackOfficePeer> m_backOffice;
    std::unique_ptr<IikoConnector> m_link;
    std::unique_ptr<Basket> m_basket;
    std::unique_ptr<Customer> m_customer;
    std::unique_ptr<LoyaltyMachine> m_machine;
    // How many requests of each method the test has already taken from the peer's record.
    QMap<QString, int> m_taken;
    // The id of the request last returned by request(). Replies go to it, so a test that wants to
    // answer an earlier request puts the kept id back here.
    QJsonValue m_requestId;
    // The last result of loyaltyIdentify, kept until the machine reports that the identification
    // is complete.
    QVariantMap m_guestInfo;
};

static QMap<QString, QJsonValue> usualAnswers(const QJsonObject &specialOffers)
{
    // loyaltyLogout is not among them: tests answer it by hand. Sums of holdPayment are in
    // hundredths, so the approved 1234 shows up in the basket as 12.34, whereas the balance of
    // 150.75 is taken as it is.
    return {{"loyaltyCheck", QJsonObject{{"authRequiresVerification", true}}},
            {"loyaltyRequestCode", QJsonObject{{"codeType", "Sms"}}},
            {"loyaltyVerifyCode", "ok"},
            {"loyaltyRegister", "ok"},
            {"loyaltyIdentify",
             QJsonObject{{"additionalInfo", QJsonValue()},
                         {"customerId", "42"},
                         {"customerName", "Ann"},
                         {"lockCode", ""},
                         {"loyaltyProvider", "IikoCard"},
                         {"pointsEnabled", true},
                         {"verified", true},
                         {"specialOffers", specialOffers},
                         {"wallet", QJsonObject{{"id", "w"}, {"balance", 150.75}}}}},
            {"selectOffers", "ok"},
            {"addCoupon", QJsonObject{{"additionalInfo", QJsonArray()}}},
            {"holdAuth",
             QJsonObject{{"additionalInfo", QJsonValue()},
                         {"extPaymentValidate", QJsonValue()},
                         {"maxSum", 5000},
                         {"paymentSystemKey", "loyalty"},
                         {"points", 150},
                         {"pointsEquiv", 150}}},
            {"holdPayment",
             QJsonObject{{"approvedSum", 1234},
                         {"paymentSystemKey", "loyalty"},
                         {"receipt", QJsonValue()},
                         {"transactionData", QJsonObject{{"RRN", "1"}}}}}};
}

void VisitTest::init()
{
    m_menu = std::make_unique<OfferMenu>();
    m_backOffice = std::make_unique<BackOfficePeer>();
    m_backOffice->answers.insert(usualAnswers(m_menu->specialOffers));
    m_link = std::make_unique<IikoConnector>();
    m_basket = std::make_unique<Basket>();
    m_customer = std::make_unique<Customer>();
    // Payment types and identifier types have to be there before a guest enters a phone or chooses
    // points.
    m_customer->setPayments(Payments::paymentTypePresets());
    m_customer->update_registerNotFoundUsers(true);
    QVERIFY(m_customer->update_identifierTypes({"phone"}));
    m_machine = std::make_unique<LoyaltyMachine>();
    connectLoyaltyRequests();
    connectLoyaltyAnswers();
    connectPayment();

    // The test object outlives the single test but the peer does not, so the counts must start at
    // zero again with its empty record.
    m_taken.clear();
    m_machine->start();
    m_link->setConnectionParams(m_backOffice->url(), {}, {});
    // With a terminal id the link skips the registration and only has to authorize.
    m_link->addAuthParam("zetId", QUuid(BackOfficePeer::terminalId));
    m_link->createConnection();
    // The provider's name arrives with onAuthorized, so this wait ends when the kiosk is accepted
    // and requests can go out.
    QTRY_COMPARE(m_customer->loyaltyProvider(), LoyaltyProvider::IikoCard);
}

void VisitTest::cleanup()
{
    // The reverse of the order in init(): the users of the link go before the link, and the link
    // before its peer.
    m_machine.reset();
    m_customer.reset();
    m_basket.reset();
    m_link.reset();
    m_backOffice.reset();
    m_menu.reset();
}

void VisitTest::connectLoyaltyRequests()
{
    IikoConnector *link = m_link.get();
    Customer *customer = m_customer.get();
    LoyaltyMachine *machine = m_machine.get();
    connect(machine, &LoyaltyMachine::check, customer, &Customer::loyaltyCheck);
    connect(machine, &LoyaltyMachine::identify, customer, &Customer::loyaltyIdentify);
    connect(machine, &LoyaltyMachine::requestCode, customer, &Customer::loyaltyRequestCode);
    connect(machine, &LoyaltyMachine::verifyCode, customer, &Customer::loyaltyVerifyCode);
    connect(machine, &LoyaltyMachine::registerUser, customer, &Customer::loyaltyRegister);
    connect(machine, &LoyaltyMachine::logout, customer, &Customer::loyaltyLogout);
    connect(customer, &Customer::rpcLoyaltyCheck, link, &IikoConnector::rpcLoyaltyCheck);
    connect(customer, &Customer::rpcLoyaltyIdentify, link, &IikoConnector::rpcLoyaltyIdentify);
    connect(customer, &Customer::rpcLoyaltyRequestCode, link, &IikoConnector::rpcLoyaltyRequestCode);
    connect(customer, &Customer::rpcLoyaltyVerifyCode, link, &IikoConnector::rpcLoyaltyVerifyCode);
    connect(customer, &Customer::rpcLoyaltyRegister, link, &IikoConnector::rpcLoyaltyRegister);
    connect(customer, &Customer::rpcLoyaltyLogout, link, &IikoConnector::rpcLoyaltyLogout);
    // An empty session marks the end of a visit. The link then drops waiting requests that only
    // made sense within it, such as holdPayment, and keeps others, such as loyaltyLogout.
    connect(customer, &Customer::userSessionChanged, link, [link](const QString &session) {
        if (session.isEmpty())
            link->userSessionReset();
    });
}

void VisitTest::connectLoyaltyAnswers()
{
    IikoConnector *link = m_link.get();
    Customer *customer = m_customer.get();
    LoyaltyMachine *machine = m_machine.get();
    // Only the last argument matters here, the name of the loyalty provider, which later goes into
    // the loyalty requests.
    connect(link, &IikoConnector::onAuthorized, customer,
            [customer](bool, const QString &, int, const QString &name) { customer->update_loyaltyProvider(name); });
    connect(link, &IikoConnector::onRpcLoyaltyCheck, customer, &Customer::rpcLoyaltyCheckSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyCheckError, customer, &Customer::rpcLoyaltyCheckFailed);
    connect(link, &IikoConnector::onRpcLoyaltyRequestCode, customer, &Customer::rpcLoyaltyRequestCodeSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyVerifyCode, customer, &Customer::rpcLoyaltyVerifyCodeSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyVerifyCodeError, customer, &Customer::rpcLoyaltyVerifyCodeFailed);
    connect(link, &IikoConnector::onRpcLoyaltyRegister, customer, &Customer::rpcLoyaltyRegisterSuccess);
    // The result is stored before the customer hears of it, because what the customer sets off
    // leads to identifySuccessful, whose handler reads m_guestInfo.
    connect(link, &IikoConnector::onRpcLoyaltyIdentify, customer, [this](const QVariantMap &result) {
        m_guestInfo = result;
        m_customer->rpcLoyaltyIdentifySuccess(result);
    });
    connect(link, &IikoConnector::onRpcLoyaltyLogout, customer, &Customer::rpcLoyaltyLogoutSuccess);
    connect(link, &IikoConnector::onRpcLoyaltyLogoutError, customer, &Customer::rpcLoyaltyLogoutFailed);

    connect(customer, &Customer::loyaltyCheckVerify, machine, &LoyaltyMachine::checkVerify);
    connect(customer, &Customer::loyaltyCheckRegister, machine, &LoyaltyMachine::checkRegister);
    connect(customer, &Customer::loyaltyRequestCodeSuccess, machine, &LoyaltyMachine::requestCodeSuccess);
    connect(customer, &Customer::loyaltyVerifyCodeSuccess, machine, &LoyaltyMachine::verifyCodeSuccess);
    connect(customer, &Customer::loyaltyVerifyCodeWrong, machine, &LoyaltyMachine::verifyCodeWrong);
    connect(customer, &Customer::loyaltyRegisterUserSuccess, machine, &LoyaltyMachine::registerUserSuccess);
    connect(customer, &Customer::loyaltyIdentifyFinished, machine, &LoyaltyMachine::identifyVerified);
    // Only now does the customer get the guest's data: the identification runs through the machine
    // first, and the stored result is applied when the machine agrees.
    connect(machine, &LoyaltyMachine::identifySuccessful, customer,
            [this] { m_customer->updateCustomer(m_guestInfo); });
}

void VisitTest::connectPayment()
{
    IikoConnector *link = m_link.get();
    Customer *customer = m_customer.get();
    connect(customer, &Customer::applyCoupon, link, &IikoConnector::rpcAddCoupon);
    connect(link, &IikoConnector::onRpcAddCoupon, customer, &Customer::couponApplied);
    connect(customer, &Customer::selectOffers, link, &IikoConnector::rpcSelectOffers);
    connect(link, &IikoConnector::onRpcSelectOffers, customer, &Customer::offersSelected);
    connect(customer, &Customer::authorize, link, &IikoConnector::rpcHoldAuth);
    connect(link, &IikoConnector::onRpcHoldAuth, customer, &Customer::authorized);
    connect(customer, &Customer::extPay, link, &IikoConnector::rpcHoldPayment);
    // The approved payment goes to the basket and not back to the customer, so tests check it by
    // paidSum().
    connect(link, &IikoConnector::onRpcHoldPayment, m_basket.get(), &Basket::addPayment);
}

// The session comes first, since the requests carry it, and the login event last, since it sets
// off the check with the number entered before.
void VisitTest::enterPhone(const QString &number)
{
    m_customer->createNewSession();
    m_machine->submitEvent("loyalty.ui.open");
    m_customer->set_selectedType(Customer::phone);
    m_customer->set_identifier(number);
    m_machine->submitEvent("loyalty.ui.login");
}

void VisitTest::enterCode(const QString &code)
{
    // This state follows from answers that travel over the link, so it has to be awaited; an event
    // submitted earlier would find the machine elsewhere.
    QTRY_VERIFY(m_machine->isActive("loyalty.ui.code"));
    m_customer->set_verificationCode(code);
    m_machine->submitEvent("loyalty.code.entered");
}

// Goes through without waiting for the answer to the authorization, so holdAuth and holdPayment
// may both be outstanding afterwards. The amount is in whole units: 12.34 is requested as 1234.
void VisitTest::payByPoints(double amount)
{
    m_customer->selectPaymentType("points");
    m_customer->authorization();
    m_customer->set_paymentAmount(amount);
    m_customer->pay();
}

// Logs in the usual guest. It needs the usual answers for the check, the code, its verification
// and the identification, otherwise the waits run out.
void VisitTest::identify()
{
    enterPhone("79001234567");
    enterCode("1234");
    QTRY_VERIFY(isIn("loyalty.code.idle", "loyalty.verified"));
}

// The log-out has to be submitted before the session is reset, because its request must name the
// session that is ending.
void VisitTest::endVisit()
{
    m_machine->submitLogout();
    m_machine->endSession();
    m_basket->clear();
    m_customer->resetSession();
    m_customer->clear();
}

// The machine is in two states at a time, one for the code and one for the guest. Both are
// checked, since a verified guest with the code part still busy is not finished.
bool VisitTest::isIn(const QString &code, const QString &general) const
{
    return m_machine->isActive(code) && m_machine->isActive(general);
}

QJsonObject VisitTest::request(const QString &method)
{
    // Counting per method lets a test fetch requests that came long ago as well as ones still to
    // come. The first call has number 0 and waits for one message, the second has number 1 and
    // waits for two.
    const int number = m_taken[method]++;
    const auto came = [&] { return m_backOffice->messages(method).size() > number; };
    // After 30 seconds without the message the result is empty and m_requestId still names the
    // former request.
    if (!QTest::qWaitFor(came, 30000))
        return {};
    const QByteArray text = m_backOffice->messages(method).at(number).toUtf8();
    const QJsonObject message = QJsonDocument::fromJson(text).object();
    m_requestId = message["id"];
    return message["params"].toObject();
}

// kind is either "result" or "error", the two forms of a JSON-RPC answer.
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

void VisitTest::identifiesPaysAndLogsOut()
{
    // The codes are judged by hand in this test: the first is refused, the second accepted.
    m_backOffice->answers.remove("loyaltyVerifyCode");
    enterPhone("79001234567");
    const QJsonObject guest = {{"userSession", m_customer->userSession()},
                               {"identifier", "79001234567"},
                               {"identifierType", "PHONE"},
                               {"loyaltyProvider", "IikoCard"}};
    QCOMPARE(request("loyaltyCheck"), guest);
    QCOMPARE(request("loyaltyRequestCode")["targetAction"].toString(), "Auth");

    enterCode("1111");
    QCOMPARE(request("loyaltyVerifyCode")["verificationCode"].toString(), "1111");
    refuse(2302);
    // The error code shows that the refusal has come through. After it the machine takes another
    // code without asking for a new one to be sent, which the count of loyaltyRequestCode proves
    // below.
    QTRY_COMPARE(m_machine->lastLoyaltyErrorCode(), 2302);
    QCOMPARE(m_customer->codeType(), "Sms");
    enterCode("2222");
    QCOMPARE(request("loyaltyVerifyCode")["verificationCode"].toString(), "2222");
    answer();
    QTRY_VERIFY(isIn("loyalty.code.idle", "loyalty.verified"));
    QCOMPARE(m_backOffice->messages("loyaltyRequestCode").size(), 1);
    // Success wipes out the 2302 of the wrong code.
    QCOMPARE(m_machine->lastLoyaltyErrorCode(), 0);
    QCOMPARE(m_customer->name(), "Ann");
    QCOMPARE(m_customer->balance(), 150.75);

    // Set up before the choice is sent, so that the answer cannot slip past it.
    QSignalSpy offersSelected(m_customer.get(), &Customer::offersSelected);
    const auto *drinks = m_customer->offerProgram()->offerGroups()->get(QStringLiteral("drinks"));
    drinks->offers()->getFirst()->toggle();
    m_customer->offerProgram()->selectOffers();
    // Offers are sent by group: the one drink toggled above arrives as a single id inside the
    // group drinks.
    QCOMPARE(request("selectOffers")["selectedOffers"].toArray(),
             (QJsonArray{QJsonObject{{"id", "drinks"}, {"offers", QJsonArray{"cheap-wine"}}}}));
    QTRY_COMPARE(offersSelected.count(), 1);

    m_customer->addCoupon("SALE");
    QCOMPARE(request("addCoupon")["value"].toString(), "SALE");
    QTRY_COMPARE(m_customer->currentCoupon(), "SALE");

    payByPoints(12.34);
    QCOMPARE(request("holdAuth")["extPaymentId"].toString(), "w");
    // 12.34 goes out as the integer 1234, and the approved 1234 returns as 12.34 in the basket.
    QCOMPARE(request("holdPayment")["paymentSum"], QJsonValue(1234));
    QTRY_COMPARE(m_basket->paidSum(), 12.34);
    QCOMPARE(m_customer->maxSum(), 5000);

    m_machine->submitLogout();
    // Called for its side effect: it waits for the log-out and makes it the request that answer()
    // replies to.
    request("loyaltyLogout");
    answer();
    QTRY_VERIFY(!m_customer->isLoggedIn());
    QVERIFY(isIn("loyalty.code.idle", "loyalty.unauthorized"));
    QVERIFY(!m_customer->offerProgram());
    QCOMPARE(m_customer->currentCoupon(), "");
    QVERIFY(!m_customer->userSession().isEmpty()); // the visit goes on
}

// The refusal 2201 of the check leads the machine to registration instead of the code. The guest
// then gives a name, and the code is requested for Register rather than Auth.
void VisitTest::registersUnknownPhone()
{
    m_backOffice->answers.remove("loyaltyCheck");
    enterPhone("79001234567");
    request("loyaltyCheck");
    refuse(2201);
    QTRY_VERIFY(m_machine->isActive("loyalty.ui.register"));

    // This type decides the targetAction of the code request, so it is set before the event that
    // sends it.
    m_customer->set_requestCodeType(RequestCodeType::Register);
    m_customer->set_registrationName("Ann");
    m_machine->submitEvent("loyalty.request");
    QCOMPARE(request("loyaltyRequestCode")["targetAction"].toString(), "Register");
    enterCode("1234");
    // Nobody calls the registration here: the machine sends it by itself once the code is
    // verified.
    QCOMPARE(request("loyaltyRegister")["info"].toObject(), (QJsonObject{{"name", "Ann"}}));
    QTRY_VERIFY(isIn("loyalty.code.idle", "loyalty.verified"));
}

void VisitTest::leavesNothingUnansweredToTheNextGuest_data()
{
    QTest::addColumn<QString>("method");

    for (const char *method : {"loyaltyCheck", "loyaltyRequestCode", "loyaltyVerifyCode", "loyaltyIdentify",
                               "loyaltyRegister", "selectOffers", "addCoupon", "holdAuth", "holdPayment"})
        QTest::newRow(method) << QString(method);
}

/// The first guest leaves while an answer is outstanding. It comes when the second one is at the kiosk.
void VisitTest::leavesNothingUnansweredToTheNextGuest()
{
    QFETCH(QString, method);

    // take() removes the answer and keeps it: the peer stays silent on this method and the test
    // can send the same result later.
    const QJsonValue result = m_backOffice->answers.take(method);
    enterPhone("79007654321");
    // With one of these two unanswered the machine does not get as far as the code, and
    // enterCode() would wait in vain.
    if (method != "loyaltyCheck" && method != "loyaltyRequestCode")
        enterCode("1234");
    // Called directly, so that whichever method the row names has been requested when the guest
    // leaves. The path of a known guest would not include the registration, for one.
    m_customer->loyaltyRegister();
    m_customer->sendSelectedOffers({});
    m_customer->addCoupon("SALE");
    payByPoints(5);
    // Remembers the id of the outstanding request, which answer() uses after the guest has gone.
    request(method);
    endVisit();
    QTRY_VERIFY(isIn("loyalty.code.idle", "loyalty.unauthorized"));

    // The second session starts before the log does, so its own signals are not counted as effects
    // of the late answer.
    m_customer->createNewSession();
    SignalLog log(m_customer.get());
    QSignalSpy later(m_link.get(), &IikoConnector::onBlockTerminal);
    answer(result);
    // This call follows the late answer on the same link. When it has arrived, the answer has been
    // handled too, and an empty log means that it changed nothing.
    m_backOffice->call("BlockTerminal");
    QTRY_COMPARE(later.count(), 1);
    QCOMPARE(log.take(), QStringList());
    QCOMPARE(m_basket->paidSum(), 0.0);

    // With the answer restored, the second guest must be able to log in, under the own number and
    // without the first one's coupon.
    m_backOffice->answers[method] = result;
    identify();
    QCOMPARE(m_customer->identifier(), "79001234567");
    QCOMPARE(m_customer->currentCoupon(), "");
}

/// The loyalty chart asks twice for one log-out.
void VisitTest::logsOutOnce()
{
    identify();
    m_machine->submitLogout();
    request("loyaltyLogout");
    answer();
    QTRY_VERIFY(!m_customer->isLoggedIn());

    // The second request comes from the chart after the first has been answered. Its id is kept,
    // so that the answer can be held back until the next guest is logged in.
    request("loyaltyLogout");
    const QJsonValue secondId = m_requestId;
    identify();
    m_requestId = secondId;
    QSignalSpy done(m_customer.get(), &Customer::loyaltyLogoutSuccess);
    answer();
    // Waiting for the signal makes sure that the answer has been handled before the guest's state
    // is checked.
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
    // Both requests must name the session of the guest who left, although it has been reset by
    // now.
    QCOMPARE(request("loyaltyLogout")["userSession"].toString(), former);
    QCOMPARE(request("loyaltyLogout")["userSession"].toString(), former); // the chart's, after the visit's end
    const QJsonValue logoutId = m_requestId;

    identify();
    m_requestId = logoutId;
    // Accepted or refused, the outcome is still reported, but it must not touch the guest who is
    // logged in now.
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
