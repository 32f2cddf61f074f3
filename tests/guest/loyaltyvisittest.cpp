#include "customer.h"
#include "loyaltymachine.h"

#include <QSignalSpy>
#include <QtTest>

/// The guest, the loyalty chart and a back office that answers what it is told to, connected as in the kiosk.
class Kiosk : public QObject
{
    Q_OBJECT

public:
    struct Request {
        QString method;
        QVariantMap params;
    };

    Kiosk();

    void startVisit() { customer.createNewSession(); }
    void endVisit();
    void enterPhone(const QString &number);
    void enterCode(const QString &code);
    bool isIn(const QString &code, const QString &general) const;
    int count(const QString &method) const;

    LoyaltyMachine machine;
    Customer customer;
    QList<Request> requests;
    QString silentAbout; ///< the method that stays unanswered
    bool isPhoneKnown = true;

private:
    void connectMachine();
    void connectBackOffice();
    void onIdentified(bool success, int errorCode);
    /// Answers later, unless the visit is over by then; only a log-out outlives it.
    void answer(const QString &method, const QVariantMap &params, const std::function<void()> &reply);

    const QVariantMap m_account{{"verified", true},
                                {"customerName", "Anna"},
                                {"pointsEnabled", true},
                                {"wallet", QVariantMap{{"id", "w1"}, {"balance", 150.75}}}};
};

Kiosk::Kiosk()
{
    customer.update_registerNotFoundUsers(true);
    connectMachine();
    connectBackOffice();
    machine.start();
}

void Kiosk::connectMachine()
{
    connect(&machine, &LoyaltyMachine::check, &customer, &Customer::loyaltyCheck);
    connect(&machine, &LoyaltyMachine::identify, &customer, &Customer::loyaltyIdentify);
    connect(&machine, &LoyaltyMachine::requestCode, &customer, &Customer::loyaltyRequestCode);
    connect(&machine, &LoyaltyMachine::verifyCode, &customer, &Customer::loyaltyVerifyCode);
    connect(&machine, &LoyaltyMachine::registerUser, &customer, &Customer::loyaltyRegister);
    connect(&machine, &LoyaltyMachine::logout, &customer, &Customer::loyaltyLogout);
    connect(&machine, &LoyaltyMachine::identifySuccessful, this, [this] { customer.updateCustomer(m_account); });

    connect(&customer, &Customer::loyaltyCheckVerify, &machine, &LoyaltyMachine::checkVerify);
    connect(&customer, &Customer::loyaltyCheckIdentify, &machine, &LoyaltyMachine::checkIdentify);
    connect(&customer, &Customer::loyaltyCheckRegister, &machine, &LoyaltyMachine::checkRegister);
    connect(&customer, &Customer::loyaltyIdentifyFinished, this, &Kiosk::onIdentified);
    connect(&customer, &Customer::loyaltyRequestCodeSuccess, &machine, &LoyaltyMachine::requestCodeSuccess);
    connect(&customer, &Customer::loyaltyVerifyCodeSuccess, &machine, &LoyaltyMachine::verifyCodeSuccess);
    connect(&customer, &Customer::loyaltyVerifyCodeWrong, &machine, &LoyaltyMachine::verifyCodeWrong);
    connect(&customer, &Customer::loyaltyRegisterUserSuccess, &machine, &LoyaltyMachine::registerUserSuccess);
}

void Kiosk::connectBackOffice()
{
    connect(&customer, &Customer::rpcLoyaltyCheck, this, [this](const QVariantMap &params) {
        answer("loyaltyCheck", params, [this] {
            if (isPhoneKnown)
                customer.rpcLoyaltyCheckSuccess({{"authRequiresVerification", true}});
            else
                customer.rpcLoyaltyCheckFailed(2201);
        });
    });
    connect(&customer, &Customer::rpcLoyaltyRequestCode, this, [this](const QVariantMap &params) {
        answer("loyaltyRequestCode", params, [this] { customer.rpcLoyaltyRequestCodeSuccess({{"codeType", "Sms"}}); });
    });
    connect(&customer, &Customer::rpcLoyaltyVerifyCode, this, [this](const QVariantMap &params) {
        answer("loyaltyVerifyCode", params, [this, isRight = params["verificationCode"] == "1234"] {
            if (isRight)
                customer.rpcLoyaltyVerifyCodeSuccess();
            else
                customer.rpcLoyaltyVerifyCodeFailed(2302);
        });
    });
    connect(&customer, &Customer::rpcLoyaltyRegister, this, [this](const QVariantMap &params) {
        answer("loyaltyRegister", params, [this] { customer.rpcLoyaltyRegisterSuccess(); });
    });
    connect(&customer, &Customer::rpcLoyaltyIdentify, this, [this](const QVariantMap &params) {
        answer("loyaltyIdentify", params, [this] { customer.rpcLoyaltyIdentifySuccess(m_account); });
    });
    connect(&customer, &Customer::rpcLoyaltyLogout, this, [this](const QVariantMap &params) {
        answer("loyaltyLogout", params, [this] { customer.rpcLoyaltyLogoutSuccess(); });
    });
}

void Kiosk::answer(const QString &method, const QVariantMap &params, const std::function<void()> &reply)
{
    requests.append({method, params});
    if (method == silentAbout)
        return;
    const auto replyInVisit = [this, method, params, reply] {
        if (method == "loyaltyLogout" || params["userSession"] == customer.userSession())
            reply();
    };
    QMetaObject::invokeMethod(this, replyInVisit, Qt::QueuedConnection);
}

void Kiosk::onIdentified(bool success, int errorCode)
{
    if (!success)
        machine.identifyError(errorCode);
    else if (customer.isVerified())
        machine.identifyVerified();
    else
        machine.identifyUnverified();
}

void Kiosk::endVisit()
{
    machine.submitLogout();
    machine.endSession();
    QCoreApplication::processEvents();
    customer.resetSession();
    customer.clear();
}

void Kiosk::enterPhone(const QString &number)
{
    machine.submitEvent("loyalty.ui.open");
    customer.set_selectedType(Customer::phone);
    customer.set_identifier(number);
    machine.submitEvent("loyalty.ui.login");
}

void Kiosk::enterCode(const QString &code)
{
    customer.set_verificationCode(code);
    machine.submitEvent("loyalty.code.entered");
}

bool Kiosk::isIn(const QString &code, const QString &general) const
{
    return machine.isActive(code) && machine.isActive(general);
}

int Kiosk::count(const QString &method) const
{
    return std::count_if(requests.cbegin(), requests.cend(),
                         [&](const Request &request) { return request.method == method; });
}

class LoyaltyVisitTest : public QObject
{
    Q_OBJECT

private slots:
    void identifiesByPhone();
    void registersUnknownPhone();
    void servesTheNextGuest_data();
    void servesTheNextGuest();
};

void LoyaltyVisitTest::identifiesByPhone()
{
    Kiosk kiosk;
    kiosk.startVisit();
    kiosk.enterPhone("+79001234567");
    QTRY_VERIFY(kiosk.isIn("loyalty.ui.code", "loyalty.verify.auth"));

    kiosk.enterCode("9999");
    QTRY_COMPARE(kiosk.machine.lastLoyaltyErrorCode(), 2302);
    QTRY_VERIFY(kiosk.isIn("loyalty.ui.code", "loyalty.verify.auth"));

    kiosk.enterCode("1234");
    QTRY_VERIFY(kiosk.isIn("loyalty.code.idle", "loyalty.verified"));
    QCOMPARE(kiosk.count("loyaltyRequestCode"), 1);
    QCOMPARE(kiosk.customer.name(), QString("Anna"));
    QCOMPARE(kiosk.customer.balance(), 150.75);
    QCOMPARE(kiosk.machine.lastLoyaltyErrorCode(), 0);

    QSignalSpy loggedOut(&kiosk.customer, &Customer::loyaltyLogoutSuccess);
    kiosk.machine.submitLogout();
    QTRY_VERIFY(!loggedOut.isEmpty());
    QVERIFY(kiosk.isIn("loyalty.code.idle", "loyalty.unauthorized"));
    QVERIFY(!kiosk.customer.isLoggedIn());
    QCOMPARE(kiosk.customer.name(), QString());
}

void LoyaltyVisitTest::registersUnknownPhone()
{
    Kiosk kiosk;
    kiosk.isPhoneKnown = false;
    kiosk.startVisit();
    kiosk.enterPhone("+79001234567");
    QTRY_VERIFY(kiosk.isIn("loyalty.code.idle", "loyalty.ui.register"));
    QVERIFY(!kiosk.machine.registerNameless());

    kiosk.customer.set_requestCodeType(RequestCodeType::Register);
    kiosk.customer.set_registrationName("Anna");
    kiosk.machine.submitEvent("loyalty.request");
    QTRY_VERIFY(kiosk.isIn("loyalty.ui.code", "loyalty.verify.register"));

    kiosk.enterCode("1234");
    QTRY_VERIFY(kiosk.isIn("loyalty.code.idle", "loyalty.verified"));
    QStringList methods;
    for (const Kiosk::Request &request : std::as_const(kiosk.requests))
        methods.append(request.method);
    QCOMPARE(
        methods,
        QStringList({"loyaltyCheck", "loyaltyRequestCode", "loyaltyVerifyCode", "loyaltyRegister", "loyaltyIdentify"}));
}

void LoyaltyVisitTest::servesTheNextGuest_data()
{
    QTest::addColumn<QString>("silentAbout");
    QTest::addColumn<bool>("isPhoneKnown");

    QTest::newRow("check") << "loyaltyCheck" << true;
    QTest::newRow("code request") << "loyaltyRequestCode" << true;
    QTest::newRow("code check") << "loyaltyVerifyCode" << true;
    QTest::newRow("registration") << "loyaltyRegister" << false;
    QTest::newRow("identification") << "loyaltyIdentify" << true;
    QTest::newRow("nothing") << "" << true;
}

// The first guest leaves while an answer is outstanding.
void LoyaltyVisitTest::servesTheNextGuest()
{
    QFETCH(QString, silentAbout);
    QFETCH(bool, isPhoneKnown);

    Kiosk kiosk;
    kiosk.silentAbout = silentAbout;
    kiosk.isPhoneKnown = isPhoneKnown;
    kiosk.startVisit();
    const QString firstSession = kiosk.customer.userSession();
    kiosk.enterPhone("+79001234567");
    if (!isPhoneKnown) {
        QTRY_VERIFY(kiosk.machine.isActive("loyalty.ui.register"));
        kiosk.machine.submitEvent("loyalty.skip.verify");
    } else if (silentAbout != "loyaltyCheck" && silentAbout != "loyaltyRequestCode") {
        QTRY_VERIFY(kiosk.machine.isActive("loyalty.ui.code"));
        kiosk.enterCode("1234");
    }
    if (silentAbout.isEmpty())
        QTRY_VERIFY(kiosk.machine.isActive("loyalty.verified"));
    else
        QTRY_COMPARE(kiosk.count(silentAbout), 1);

    kiosk.endVisit();
    QVERIFY(kiosk.isIn("loyalty.code.idle", "loyalty.unauthorized"));
    QCOMPARE(kiosk.requests.last().method, QString("loyaltyLogout"));
    QCOMPARE(kiosk.requests.last().params["userSession"].toString(), firstSession);

    kiosk.silentAbout.clear();
    kiosk.isPhoneKnown = true;
    kiosk.startVisit();
    kiosk.enterPhone("+79007654321");
    QTRY_VERIFY(kiosk.machine.isActive("loyalty.ui.code"));
    kiosk.enterCode("1234");
    QTRY_VERIFY(kiosk.machine.isActive("loyalty.verified"));
    QCOMPARE(kiosk.customer.identifier(), QString("+79007654321"));
    QCOMPARE(kiosk.customer.name(), QString("Anna"));
}

QTEST_GUILESS_MAIN(LoyaltyVisitTest)
#include "loyaltyvisittest.moc"
