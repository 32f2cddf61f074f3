/*
 * Drives one customer of a kiosk through sessions, loyalty checks, payments, coupons and offers,
 * and compares the signals and property values that result. init gives each test a new Customer
 * with the preset payment types, and the data functions list the cases for the tests they are
 * named after. Where signals matter, a test first brings the customer into a state and then starts
 * a SignalLog or spy, which so holds just the signals of the step being checked. forgetsTheGuest
 * reads the properties by reflection and depends on fillInEverything to change those that belong
 * to a guest.
 */
#include "customer.h"
#include "offermenu.h"
#include "signallog.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <QQmlExpression>

#include <limits>

class CustomerTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();

    void givesEachVisitItsOwnSession();
    void forgetsTheGuest();
    void checksSettings_data();
    void checksSettings();
    void takesTheLoyaltyProvider_data();
    void takesTheLoyaltyProvider();
    void followsTheChosenPayment_data();
    void followsTheChosenPayment();
    void sendsAWholeAmount_data();
    void sendsAWholeAmount();
    void sendsNothingWithoutAnAmount();
    void takesAnAuthorisation();
    void refusesAnotherAuthorisation();
    void namesTheIdentifier_data();
    void namesTheIdentifier();
    void decidesAfterAFailedCheck_data();
    void decidesAfterAFailedCheck();
    void skipsTheCodeOfThatAccountOnly();
    void keepsTheAcceptedCoupon();
    void replacesOffers();
    void servesQml();

private:
    void fillInEverything(const QVariantMap &specialOffers);

    std::unique_ptr<Customer> m_customer;
};

void CustomerTest::init()
{
    m_customer = std::make_unique<Customer>();
    // A type has to be among these before it can be chosen; choosing an unknown one does nothing,
    // as the "unknown" payment row shows.
    m_customer->setPayments(Payments::paymentTypePresets());
}

void CustomerTest::cleanup()
{
    m_customer.reset();
}

void CustomerTest::givesEachVisitItsOwnSession()
{
    m_customer->createNewSession();
    const QString first = m_customer->userSession();
    QVERIFY(QRegularExpression("^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$").match(first).hasMatch());
    // While a session is open, another call keeps its id; a new id needs resetSession() first.
    m_customer->createNewSession();
    QCOMPARE(m_customer->userSession(), first);

    m_customer->set_isAdult(true);
    // Resetting moves the id to lastUserSession, where it stays until the next session begins, and
    // sets isAdult back.
    m_customer->resetSession();
    QCOMPARE(m_customer->userSession(), "");
    QCOMPARE(m_customer->lastUserSession(), first);
    QVERIFY(!m_customer->isAdult());

    m_customer->createNewSession();
    QVERIFY(m_customer->userSession() != first);
    QCOMPARE(m_customer->lastUserSession(), "");
}

/// What guests can leave behind.
void CustomerTest::fillInEverything(const QVariantMap &specialOffers)
{
    // Each guest property has to end up different from its earlier value, or forgetsTheGuest fails
    // for it. A new property of Customer needs a line here or a place in that test's list of kiosk
    // settings.
    m_customer->createNewSession();
    m_customer->set_isAdult(true);
    m_customer->set_identifier("79001234567");
    m_customer->set_selectedType(Customer::phone);
    m_customer->set_receiptDeliveryMethod(ReceiptDeliveryType::Sms);
    m_customer->set_receiptDeliveryAddress("+79001234567");
    m_customer->set_paymentAmount(5);
    m_customer->set_extPaymentPass("1234");
    m_customer->set_locatorNum("7");
    m_customer->set_sbpQr("iVBO");
    m_customer->set_verificationCode("0000");
    m_customer->set_requestCodeType(RequestCodeType::Register);
    m_customer->set_registrationName("Ann");
    m_customer->update_receiptFiscalized(true);
    m_customer->rpcLoyaltyCheckSuccess({{"authRequiresVerification", true}});
    m_customer->rpcLoyaltyCheckFailed(2222);
    m_customer->rpcLoyaltyRequestCodeSuccess({{"codeType", "Sms"}});
    m_customer->rpcLoyaltyIdentifySuccess({{"verified", true}, {"specialOffers", specialOffers}});
    m_customer->updateCustomer({{"lockCode", "l"},
                                {"customerName", "Ann"},
                                {"customerId", "42"},
                                {"customerPhone", "79001234567"},
                                {"customerEmail", "a@b.de"},
                                {"pointsEnabled", true},
                                {"wallet", QVariantMap{{"id", "w"}, {"balance", 150.75}}}});
    m_customer->addCoupon("SALE");
    // The coupon becomes current only with this answer; addCoupon() alone leaves currentCoupon as
    // it was.
    m_customer->couponApplied();
    m_customer->planPaymentType("preorder");
    m_customer->selectPaymentType("points");
}

void CustomerTest::forgetsTheGuest()
{
    // Reads each property that Customer itself declares; starting at propertyOffset() leaves out
    // the objectName of QObject. Properties added later are thus compared without a change here.
    const auto values = [this] {
        QVariantMap map;
        const QMetaObject &type = Customer::staticMetaObject;
        for (int i = type.propertyOffset(); i < type.propertyCount(); ++i)
            map.insert(type.property(i).name(), type.property(i).read(m_customer.get()));
        return map;
    };
    OfferMenu menu;
    // Kiosk settings are made before the first snapshot, so that clear() has to keep values that
    // were really set and not just defaults.
    QVERIFY(m_customer->update_identifierTypes({"card", "phone"}));
    QVERIFY(m_customer->update_deliveryMethods({"GO_GREEN"}));
    m_customer->update_loyaltyProvider("UDS");
    m_customer->update_registerNotFoundUsers(true);
    const QVariantMap before = values();

    fillInEverything(menu.specialOffers.toVariantMap());
    // The wallet's 150.75 counts as 150 points, whereas takesAnAuthorisation expects 12.5 to
    // become 13.
    QCOMPARE(m_customer->points(), 150);

    // clear() leaves these two to resetSession(), so they are compared with the values of the
    // visit and not with those before it.
    const QStringList survivors = {"isAdult", "userSession"};
    const QVariantMap during = values();
    for (auto value = during.begin(); value != during.end(); ++value) {
        const bool belongsToKiosk = QStringList{"deliveryMethods", "hasIdentifySkipExtP",  "identifierTypes",
                                                "lastUserSession", "loyaltyProvider",      "maxSum",
                                                "paymentsTypes",   "registerNotFoundUsers"}
                                        .contains(value.key());
        // This checks both ways: a guest property must have changed and a kiosk setting must not.
        // A property that the filling missed therefore fails here instead of passing unnoticed
        // after clear().
        QVERIFY2((*value == before[value.key()]) == belongsToKiosk, qPrintable(value.key()));
    }

    SignalLog log(m_customer.get());
    m_customer->clear();
    // Any other signal would start a screen or the kiosk's flow again.
    QCOMPARE(
        log.take(),
        (QStringList{"receiptDeliveryMethodChanged(Paper)", "receiptDeliveryAddressChanged()", "customerPhoneChanged()",
                     "customerEmailChanged()", "nameChanged()", "balanceChanged(0)", "pointsEnabledChanged(false)",
                     "isActiveChanged(false)", "currentCouponChanged()", "receiptFiscalizedChanged(false)",
                     "authRequiresVerificationChanged(false)", "isVerifiedChanged(false)", "isLoggedInChanged(false)",
                     "codeTypeChanged()", "verificationCodeChanged()", "requestCodeTypeChanged(Auth)",
                     "registrationNameChanged()", "skipVerifyOnRegisterChanged(false)", "offerProgramChanged()"}));
    const QVariantMap after = values();
    for (auto value = after.begin(); value != after.end(); ++value) {
        const QVariantMap &expected = survivors.contains(value.key()) ? during : before;
        QVERIFY2(*value == expected[value.key()], qPrintable(value.key()));
    }
    m_customer->clear();
    QCOMPARE(log.take(), QStringList());
}

void CustomerTest::checksSettings_data()
{
    QTest::addColumn<QStringList>("identifiers");
    QTest::addColumn<QStringList>("deliveries");
    QTest::addColumn<QByteArray>("message");
    QTest::addColumn<int>("types");

    const QStringList none;
    // The identifier types are or-ed together: card 1, phone 2 and manual 4 make 7, and the second
    // card adds nothing.
    QTest::newRow("all") << QStringList{"card", "manual", "phone", "card"} << QStringList{"GO_GREEN"} << QByteArray()
                         << 7;
    QTest::newRow("nothing") << none << none << QByteArray() << 0;
    // Names are case-sensitive. The known phone still counts, so 2 remains although the call
    // reports failure.
    QTest::newRow("unknown identifier")
        << QStringList{"phone", "Card"} << none
        << QByteArray("Bad identifier type from config file:'Card'. Valid options are: invalid, card, phone, manual")
        << 2;
    // Here one unknown name voids the whole list: the test expects no delivery method at all, not
    // even GO_GREEN.
    QTest::newRow("unknown delivery") << none << QStringList{"GO_GREEN", "go_green"}
                                      << QByteArray("Unhandled receipt delivery method 'go_green'") << 0;
}

void CustomerTest::checksSettings()
{
    QFETCH(QStringList, identifiers);
    QFETCH(QStringList, deliveries);
    QFETCH(QByteArray, message);
    QFETCH(int, types);

    // Starting with phone shows that a new list replaces the old one; the "nothing" row must end
    // at 0 and not at 2.
    QVERIFY(m_customer->update_identifierTypes({"phone"}));
    if (!message.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, message);
    const bool areKnown
        = m_customer->update_identifierTypes(identifiers) && m_customer->update_deliveryMethods(deliveries);
    QCOMPARE(areKnown, message.isEmpty());
    QCOMPARE(m_customer->identifierTypes(), types);
    QCOMPARE(m_customer->deliveryMethods(), areKnown ? deliveries : QStringList());
}

void CustomerTest::takesTheLoyaltyProvider_data()
{
    QTest::addColumn<QString>("name");
    QTest::addColumn<QStringList>("identifiers");
    QTest::addColumn<QString>("failure");
    QTest::addColumn<int>("provider");

    const QStringList phone = {"phone"};
    QTest::newRow("known") << "MindBox" << phone << "" << int(LoyaltyProvider::MindBox);
    // A null name, an empty one and "None" switch loyalty off without an error, the last two even
    // with no identifier type configured.
    QTest::newRow("no name") << QString() << phone << "" << int(LoyaltyProvider::None);
    QTest::newRow("empty name") << "" << QStringList() << "" << int(LoyaltyProvider::None);
    QTest::newRow("none") << "None" << QStringList() << "" << int(LoyaltyProvider::None);
    QTest::newRow("unknown") << "iikoCard" << phone
                             << "Invalid loyalty provider: 'iikoCard'. Candidates are: None, IikoCard, LoyaltyPlant, "
                                "PremiumBonus, MindBox, SailPlayLoyalty, PrimeHill, UDS"
                             << int(LoyaltyProvider::None);
    // The name is valid, but without an identifier type it is refused, and the UDS set before
    // stays instead of falling back to None.
    QTest::newRow("nobody could identify")
        << "MindBox" << QStringList() << "No IdentifierTypes configured for loyalty provider 'MindBox'"
        << int(LoyaltyProvider::UDS);
}

void CustomerTest::takesTheLoyaltyProvider()
{
    QFETCH(QString, name);
    QFETCH(QStringList, identifiers);
    QFETCH(QString, failure);
    QFETCH(int, provider);

    m_customer->update_identifierTypes({"phone"});
    // A provider is accepted only while an identifier type is configured, so the row's own
    // identifiers have to come after this call.
    m_customer->update_loyaltyProvider("UDS");
    m_customer->update_identifierTypes(identifiers);
    QSignalSpy failed(m_customer.get(), &Customer::loyaltyProviderUpdFailed);
    if (!failure.isEmpty())
        QTest::ignoreMessage(QtCriticalMsg, failure.toUtf8());
    m_customer->update_loyaltyProvider(name);
    // value() yields an invalid variant when no signal came, which reads as the empty failure text
    // of the rows that succeed.
    QCOMPARE(failed.value(0).value(0).toString(), failure);
    QCOMPARE(int(m_customer->loyaltyProvider()), provider);
}

void CustomerTest::followsTheChosenPayment_data()
{
    QTest::addColumn<QString>("type");
    QTest::addColumn<QStringList>("chosen");
    QTest::addColumn<QStringList>("planned");

    // Choosing emits the signals that start the payment itself; planning ends in prefiscalize()
    // instead, except for a preorder.
    QTest::newRow("card") << "card" << QStringList{"paymentTypeChanged(card)", "pinpadSelected()"}
                          << QStringList{"plannedPaymentTypeChanged(card)", "prefiscalize()"};
    QTest::newRow("preorder") << "preorder"
                              << QStringList{"paymentTypeChanged(preorder)", "preorderPaymentChanged(true)",
                                             "preorderSelected()"}
                              << QStringList{"plannedPaymentTypeChanged(preorder)", "preorderPaymentChanged(true)",
                                             "preorderSelected()"};
    // extPayAuth carries true for a type that takes input from the guest, as giftcard does, and
    // false for one that does not, as sbp below.
    QTest::newRow("scanned") << "giftcard"
                             << QStringList{"paymentTypeChanged(giftcard)", "pointsChanged()", "extPayAuth(true)"}
                             << QStringList{"plannedPaymentTypeChanged(giftcard)", "prefiscalize()"};
    QTest::newRow("without input") << "sbp" << QStringList{"paymentTypeChanged(sbp)", "extPayAuth(false)"}
                                   << QStringList{"plannedPaymentTypeChanged(sbp)", "prefiscalize()"};
    QTest::newRow("without authorisation")
        << "voucher" << QStringList{"paymentTypeChanged(voucher)", "pointsChanged()", "extPayAfterAuth(true)"}
        << QStringList{"plannedPaymentTypeChanged(voucher)", "prefiscalize()"};
    QTest::newRow("unknown") << "cash" << QStringList() << QStringList();
}

void CustomerTest::followsTheChosenPayment()
{
    QFETCH(QString, type);
    QFETCH(QStringList, chosen);
    QFETCH(QStringList, planned);

    QHash<QString, PaymentType> types = Payments::paymentTypePresets();
    types.insert("voucher", PaymentType({{"paymentMethodType", "External"}, {"hasConf", true}}));
    m_customer->setPayments(types);
    SignalLog log(m_customer.get());
    m_customer->selectPaymentType(type);
    QCOMPARE(log.take(), chosen);
    // The chosen type and the signals of clearing it are dropped, so that the second log holds
    // just what planning emits.
    m_customer->clear();
    log.take();
    m_customer->planPaymentType(type);
    QCOMPARE(log.take(), planned);
}

void CustomerTest::sendsAWholeAmount_data()
{
    QTest::addColumn<double>("amount");
    QTest::addColumn<int>("sum");

    QTest::newRow("exact") << 12.34 << 1234;
    // Amounts are sent in hundredths, and the resulting 12.5 is rounded up to 13.
    QTest::newRow("half") << 0.125 << 13;
    // The double nearest to 1.005 is a little smaller, so a hundred times it is about
    // 100.49999999999999 and rounds to 100.
    QTest::newRow("just below the half") << 1.005 << 100;
    // A zero that was entered is sent; a missing amount is refused, as sendsNothingWithoutAnAmount
    // shows.
    QTest::newRow("nothing") << 0.0 << 0;
}

void CustomerTest::sendsAWholeAmount()
{
    QFETCH(double, amount);
    QFETCH(int, sum);

    m_customer->createNewSession();
    m_customer->updateCustomer({{"customerId", "42"}, {"wallet", QVariantMap{{"id", "w"}}}});
    m_customer->selectPaymentType("points");
    m_customer->set_paymentAmount(amount);
    QSignalSpy held(m_customer.get(), &Customer::extPay);
    m_customer->pay();
    const QVariantMap payment = {{"userSession", m_customer->userSession()},
                                 {"customerId", "42"},
                                 {"walletId", "w"},
                                 {"paymentSystemKey", "loyalty"},
                                 {"paymentSum", sum}};
    QCOMPARE(held.value(0).value(0).toMap(), payment);
}

void CustomerTest::sendsNothingWithoutAnAmount()
{
    SignalLog log(m_customer.get());
    // ignoreMessage() has to precede the call, and it fails the test if the warning does not come.
    QTest::ignoreMessage(QtWarningMsg, "Got unknown paymentType: ''");
    m_customer->pay();

    m_customer->selectPaymentType("points");
    log.take();
    QTest::ignoreMessage(QtWarningMsg, "No amount was entered for paymentType 'points'");
    m_customer->pay();
    // NaN counts as no amount. An ordinary comparison cannot find it, since NaN equals nothing,
    // itself included.
    m_customer->set_paymentAmount(std::numeric_limits<double>::quiet_NaN());
    QTest::ignoreMessage(QtWarningMsg, "No amount was entered for paymentType 'points'");
    m_customer->pay();
    QCOMPARE(log.take(), QStringList{"paymentAmountChanged(nan)"});

    m_customer->selectPaymentType("sbp"); // pays the whole basket
    QSignalSpy held(m_customer.get(), &Customer::extPayFull);
    m_customer->pay();
    QCOMPARE(held.count(), 1);
    QVERIFY(!held.first().first().toMap().contains("paymentSum"));
}

void CustomerTest::takesAnAuthorisation()
{
    m_customer->selectPaymentType("giftcard");
    m_customer->set_identifier("4711");
    SignalLog log(m_customer.get());
    // 1e12 does not fit into an int, so maxSum has to be capped at 2147483647; converting such a
    // double directly is undefined behaviour in C++.
    m_customer->authorized({{"paymentSystemKey", "GIFT_CARD"}, {"points", 12.5}, {"pointsEquiv", 3}, {"maxSum", 1e12}});
    QCOMPARE(log.take(), (QStringList{"pointsChanged()", "maxSumChanged()", "extPayAfterAuth(true)"}));
    QCOMPARE(m_customer->points(), 13);
    QCOMPARE(m_customer->pointsEquiv(), 3);
    QCOMPARE(m_customer->maxSum(), std::numeric_limits<int>::max());
    // giftcard takes the guest's input, so a failed authorisation drops the identifier together
    // with its points.
    m_customer->onAuthErr();
    QCOMPARE(m_customer->points(), 0);
    QCOMPARE(m_customer->identifier(), "");

    m_customer->selectPaymentType("sbp");
    m_customer->authorized({{"paymentSystemKey", "SBP"}, {"additionalInfo", QVariantMap{{"Data", "iVBO"}}}});
    QCOMPARE(m_customer->sbpQr(), "iVBO");

    m_customer->clear();
    m_customer->selectPaymentType("sbp");
    log.take();
    // clear() empties sbpQr without a signal, as the list in forgetsTheGuest shows, so the next
    // answer has to announce the change even when it brings no code.
    m_customer->authorized({{"paymentSystemKey", "SBP"}, {"points", 7}});
    QCOMPARE(m_customer->sbpQr(), "");
    QVERIFY(log.take().contains("sbpQrChanged()")); // or the next guest would pay by the last one's code
    m_customer->onAuthErr();
    QCOMPARE(m_customer->points(), 7); // nothing that the guest gave was wrong
}

void CustomerTest::refusesAnotherAuthorisation()
{
    m_customer->selectPaymentType("giftcard");
    // The key of the answer is compared with that of the chosen type before anything is taken
    // over, so the 7 points must not arrive.
    SignalLog log(m_customer.get());
    QTest::ignoreMessage(QtCriticalMsg, "Sent payment type 'GIFT_CARD' and received payment type 'SBP' don't match");
    m_customer->authorized({{"paymentSystemKey", "SBP"}, {"points", 7}});
    QCOMPARE(log.take(), QStringList{"authorizeError()"});
    QCOMPARE(m_customer->points(), 0);
}

void CustomerTest::namesTheIdentifier_data()
{
    QTest::addColumn<int>("type");
    QTest::addColumn<QString>("name");

    QTest::newRow("not chosen") << int(Customer::invalid) << "INVALID";
    QTest::newRow("card") << int(Customer::card) << "CARD";
    QTest::newRow("phone") << int(Customer::phone) << "PHONE";
    QTest::newRow("typed card") << int(Customer::manual) << "CARD";
    // 3 is card and phone together, which is a valid mask for the settings but no single choice,
    // so the name stays empty.
    QTest::newRow("no single type") << 3 << "";
}

void CustomerTest::namesTheIdentifier()
{
    QFETCH(int, type);
    QFETCH(QString, name);

    m_customer->set_selectedType(Customer::IdentifierType(type));
    QSignalSpy checked(m_customer.get(), &Customer::rpcLoyaltyCheck);
    m_customer->loyaltyCheck();
    QCOMPARE(checked.first().first().toMap().value("identifierType").toString(), name);
}

void CustomerTest::decidesAfterAFailedCheck_data()
{
    QTest::addColumn<int>("code");
    QTest::addColumn<int>("type");
    QTest::addColumn<bool>("registers");
    QTest::addColumn<QStringList>("outcome");

    const int invalid = Customer::invalid, card = Customer::card, phone = Customer::phone, manual = Customer::manual;
    // 2201 leads to registration only if the setting allows it and an identifier type is chosen;
    // with the setting on and nothing chosen it is reported as an error.
    QTest::newRow("not found") << 2201 << phone << false << QStringList{"loyaltyCheckNotFound()"};
    QTest::newRow("new phone") << 2201 << phone << true << QStringList{"loyaltyCheckRegister(false)"};
    QTest::newRow("new card") << 2201 << card << true << QStringList{"loyaltyCheckRegisterCard()"};
    QTest::newRow("new typed card") << 2201 << manual << true << QStringList{"loyaltyCheckRegisterCard()"};
    QTest::newRow("new nothing") << 2201 << invalid << true << QStringList{"loyaltyCheckError(2201)"};
    // A missing name is asked for even where new guests are not registered, which is why the
    // setting is off here. It goes on by phone, although a card was used.
    QTest::newRow("nameless") << 2221 << card << false
                              << QStringList{"selectedTypeChanged(phone)", "loyaltyCheckRegister(true)"};
    QTest::newRow("nameless without code")
        << 2222 << phone << false << QStringList{"skipVerifyOnRegisterChanged(true)", "loyaltyCheckRegister(true)"};
    QTest::newRow("other") << 42 << phone << true << QStringList{"loyaltyCheckError(42)"};
}

void CustomerTest::decidesAfterAFailedCheck()
{
    QFETCH(int, code);
    QFETCH(int, type);
    QFETCH(bool, registers);
    QFETCH(QStringList, outcome);

    m_customer->set_selectedType(Customer::IdentifierType(type));
    m_customer->update_registerNotFoundUsers(registers);
    SignalLog log(m_customer.get());
    if (code == 42)
        QTest::ignoreMessage(QtWarningMsg, "Unknown error code");
    m_customer->rpcLoyaltyCheckFailed(code);
    QCOMPARE(log.take(), outcome);
}

void CustomerTest::skipsTheCodeOfThatAccountOnly()
{
    m_customer->rpcLoyaltyCheckFailed(2222);
    QVERIFY(m_customer->skipVerifyOnRegister());
    // 2221 has to take back what 2222 set, or the next account would be registered without a code.
    m_customer->rpcLoyaltyCheckFailed(2221); // the guest has scanned another card
    QVERIFY(!m_customer->skipVerifyOnRegister());
}

void CustomerTest::keepsTheAcceptedCoupon()
{
    m_customer->addCoupon("FIRST");
    m_customer->addCoupon("SECOND");
    // The answer names no coupon, so it is taken for the latest one added, SECOND.
    m_customer->couponApplied();
    QCOMPARE(m_customer->currentCoupon(), "SECOND");
    m_customer->addCoupon("WRONG");
    SignalLog log(m_customer.get());
    m_customer->couponError();
    QCOMPARE(log.take(), QStringList{"addCouponFailed()"});
    QCOMPARE(m_customer->currentCoupon(), "SECOND");
}

void CustomerTest::replacesOffers()
{
    OfferMenu menu;
    const QVariantMap offers = menu.specialOffers.toVariantMap();
    m_customer->updateOffers(offers);
    // The QPointer turns null when the program is deleted. The spies come after the first update
    // and so count the second one alone.
    const QPointer<Offers::OfferProgram> first = m_customer->offerProgram();
    QSignalSpy changed(m_customer.get(), &Customer::offerProgramChanged);
    QSignalSpy media(m_customer.get(), &Customer::requestMedia);
    QSignalSpy translations(m_customer.get(), &Customer::storeTranslation);
    m_customer->updateOffers(offers);
    QCOMPARE(changed.count(), 1);
    QCOMPARE(media.count(), 1);
    QCOMPARE(media.first().first().value<QList<MediaInfo::MediaRoleData>>().size(), 2);
    QVERIFY(translations.contains({"Offers::Offer", "free-tea", "name", "Tee gratis", "de"}));
    QVERIFY(first); // a screen may still be inside of it
    // No event loop runs here, so the deferred deletion is delivered by hand.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(!first);

    m_customer->rpcLoyaltyIdentifySuccess({{"verified", true}});
    QVERIFY(!m_customer->offerProgram());
    QCOMPARE(changed.count(), 2);
}

/// The screens set what the guest chose and read the offers, which QML must not delete.
void CustomerTest::servesQml()
{
    OfferMenu menu;
    m_customer->updateOffers(menu.specialOffers.toVariantMap());
    const QPointer<Offers::OfferProgram> program = m_customer->offerProgram();

    QQmlEngine engine;
    engine.rootContext()->setContextProperty("customer", m_customer.get());
    // A script that throws gives an invalid value here rather than a failure, so the comparisons
    // that follow have to catch it.
    const auto evaluate = [&engine](const char *script) {
        QQmlExpression expression(engine.rootContext(), nullptr, script);
        return expression.evaluate();
    };
    // QML passes enum values as numbers: 4 is manual and 2 is Sms.
    evaluate("customer.selectedType = 4; customer.receiptDeliveryMethod = 2");
    QCOMPARE(m_customer->selectedType(), Customer::manual);
    QCOMPARE(m_customer->receiptDeliveryMethod(), ReceiptDeliveryType::Sms);
    QCOMPARE(evaluate("customer.offerProgram.offerGroups.getFirst().offers.getFirst().price"), QVariant(10));
    // The engine takes over parentless objects that invokable methods return, unless told
    // otherwise, and frees them by deferred deletion. Both the collection and the delivery are
    // therefore forced before the program and its groups are looked at again.
    engine.collectGarbage();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(program);
    QCOMPARE(program->offerGroups()->getFirst()->offers()->count(), 4);
}

QTEST_GUILESS_MAIN(CustomerTest)
#include "customertest.moc"
