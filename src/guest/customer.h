#pragma once

#include "loyaltyprovider.h"
#include "offerprogram.h"
#include "paymenttype.h"
#include "qmlproperty.h"
#include "receiptdeliverytype.h"
#include "requestcodetype.h"

#include <QLoggingCategory>

#include <memory>

Q_DECLARE_LOGGING_CATEGORY(CustomerLogCat)

/// An account of the guest in the back office from which a payment type pays.
struct Wallet {
    QString id;
    QString name;
    QString type;
    QString extPaymentValidate;
    int points = 0;
    int pointsEquiv = 0;
    /// The most that it may pay, in hundredths.
    int maxSum = 0;
};

/// The guest at the kiosk: the session that scopes the back office's requests, the choice of payment, the loyalty
/// account with its coupon and offers. One object serves all guests; `resetSession()` and `clear()` end a visit.
class Customer : public QObject
{
    Q_OBJECT

public:
    /// How a guest identifies in the loyalty programme.
    enum IdentifierType { invalid = 0, card = 1, phone = 2, manual = 4 };
    Q_ENUM(IdentifierType)
    Q_DECLARE_FLAGS(IdentifierTypes, IdentifierType)
    Q_FLAG(IdentifierTypes)

    Q_PROPERTY(int identifierTypes READ identifierTypes NOTIFY identifierTypesChanged)
    Q_PROPERTY(QStringList deliveryMethods READ deliveryMethods CONSTANT)
    /// Some payment of the back office can be used without a loyalty account.
    Q_PROPERTY(bool hasIdentifySkipExtP READ hasIdentifySkipExtP CONSTANT)
    Q_PROPERTY(QStringList paymentsTypes READ paymentsTypes CONSTANT)
    // Of the account from which the chosen payment type pays.
    Q_PROPERTY(int points READ points NOTIFY pointsChanged)
    Q_PROPERTY(int pointsEquiv READ pointsEquiv NOTIFY pointsChanged)
    Q_PROPERTY(int maxSum READ maxSum NOTIFY maxSumChanged)
    Q_PROPERTY(LoyaltyProvider::Type loyaltyProvider READ loyaltyProvider NOTIFY loyaltyProviderChanged)
    /// What the guest typed or scanned to identify: the number of a card or a phone.
    QML_WRITABLE_AUTO_PROPERTY(QString, identifier)
    QML_WRITABLE_AUTO_PROPERTY(Customer::IdentifierType, selectedType)
    QML_WRITABLE_AUTO_PROPERTY(ReceiptDeliveryType::Type, receiptDeliveryMethod)
    QML_WRITABLE_AUTO_PROPERTY(QString, receiptDeliveryAddress)
    /// What the guest wants to pay with the chosen payment type of the back office; -1 until it is entered.
    QML_WRITABLE_AUTO_PROPERTY(double, paymentAmount)
    QML_WRITABLE_AUTO_PROPERTY(QString, extPaymentPass)
    QML_WRITABLE_AUTO_PROPERTY(bool, isAdult)
    QML_READONLY_AUTO_PROPERTY(QString, customerPhone)
    QML_READONLY_AUTO_PROPERTY(QString, customerEmail)
    /// Chosen before the receipt was printed; paid afterwards.
    QML_READONLY_AUTO_PROPERTY(QString, plannedPaymentType)
    QML_READONLY_AUTO_PROPERTY(QString, paymentType)
    QML_READONLY_AUTO_PROPERTY(bool, preorderPayment)
    /// Empty between visits.
    QML_READONLY_AUTO_PROPERTY(QString, userSession)
    /// Still needed for the log-out of a guest whose visit is over.
    QML_READONLY_AUTO_PROPERTY(QString, lastUserSession)
    QML_READONLY_AUTO_PROPERTY(QString, lockCode)
    QML_READONLY_AUTO_PROPERTY(QString, name)
    QML_READONLY_AUTO_PROPERTY(QString, id)
    QML_READONLY_AUTO_PROPERTY(double, balance)
    QML_READONLY_AUTO_PROPERTY(bool, pointsEnabled)
    QML_WRITABLE_AUTO_PROPERTY(QString, locatorNum)
    /// The guest's record is loaded.
    QML_READONLY_AUTO_PROPERTY(bool, isActive)
    /// A picture in base64.
    QML_WRITABLE_AUTO_PROPERTY(QString, sbpQr)
    QML_READONLY_AUTO_PROPERTY(QString, currentCoupon)
    /// The sale has its fiscal receipt.
    QML_READONLY_AUTO_PROPERTY(bool, receiptFiscalized)
    QML_READONLY_AUTO_PROPERTY(bool, authRequiresVerification)
    QML_READONLY_AUTO_PROPERTY(bool, isVerified)
    QML_READONLY_AUTO_PROPERTY(bool, isLoggedIn)
    /// How the verification code was sent, as the back office names it.
    QML_READONLY_AUTO_PROPERTY(QString, codeType)
    QML_WRITABLE_AUTO_PROPERTY(QString, verificationCode)
    QML_WRITABLE_AUTO_PROPERTY(RequestCodeType::Type, requestCodeType)
    QML_READONLY_AUTO_PROPERTY(bool, registerNotFoundUsers)
    QML_WRITABLE_AUTO_PROPERTY(QString, registrationName)
    QML_READONLY_AUTO_PROPERTY(bool, skipVerifyOnRegister)
    Q_PROPERTY(Offers::OfferProgram *offerProgram READ offerProgram NOTIFY offerProgramChanged)

public:
    explicit Customer(QObject *parent = nullptr);

    int identifierTypes() const { return m_identifierTypes; }
    QStringList deliveryMethods() const { return m_deliveryMethods; }
    bool hasIdentifySkipExtP() const { return m_hasIdentifySkipExtP; }
    QStringList paymentsTypes() const { return m_paymentTypes.keys(); }
    int points() const { return m_wallets.value(m_paymentType).points; }
    int pointsEquiv() const { return m_wallets.value(m_paymentType).pointsEquiv; }
    int maxSum() const { return m_wallets.value(m_paymentType).maxSum; }
    LoyaltyProvider::Type loyaltyProvider() const { return m_loyaltyProvider; }
    Offers::OfferProgram *offerProgram() const { return m_offerProgram.get(); }

    // What the kiosk allows, from its settings. False: a name is unknown and nothing changed.
    bool update_identifierTypes(const QStringList &names);
    bool update_deliveryMethods(const QStringList &names);
    /// Takes the provider that the back office names; without a name there is none.
    void update_loyaltyProvider(const QString &name);
    void setPayments(const QHash<QString, PaymentType> &paymentTypes);
    int currencyPaymentTypesCount() const;

    Q_INVOKABLE void addCoupon(const QString &couponNum);
    /// Reads the offers of an identified guest.
    void updateOffers(const QVariantMap &specialOffers);
    void sendSelectedOffers(const QVariantList &offers);

public slots:
    // Session and payment
    void authorization();
    void onAuthErr();
    void identifierClear();
    void resetSession();
    void createNewSession();
    void planPaymentType(const QString &paymentType);
    void selectPaymentType(const QString &paymentType);
    void setInactive();
    /// Takes the record of an identified guest.
    void updateCustomer(const QVariantMap &obj);
    void authorized(const QVariantMap &obj);
    /// Forgets the guest, but neither the session nor what the kiosk allows.
    void clear();
    void pay();

    // What the loyalty flow asks the back office, and the answers
    void couponApplied();
    void couponError();
    void loyaltyCheck();
    void loyaltyIdentify();
    void loyaltyRequestCode();
    void loyaltyVerifyCode();
    void loyaltyRegister();
    void loyaltyLogout();
    void rpcLoyaltyIdentifySuccess(const QVariantMap &params);
    void rpcLoyaltyIdentifyFailed(int code);
    void rpcLoyaltyCheckSuccess(const QVariantMap &params);
    void rpcLoyaltyCheckFailed(int code);
    void rpcLoyaltyRequestCodeSuccess(const QVariantMap &params);
    void rpcLoyaltyRequestCodeFailed(int code);
    void rpcLoyaltyVerifyCodeSuccess();
    void rpcLoyaltyVerifyCodeFailed(int code);
    void rpcLoyaltyRegisterSuccess();
    void rpcLoyaltyRegisterFailed(int code);
    void rpcLoyaltyLogoutSuccess();
    void rpcLoyaltyLogoutFailed(int code);

signals:
    void identifierTypesChanged();
    void pointsChanged();
    void maxSumChanged();
    void loyaltyProviderChanged();
    void offerProgramChanged(const Offers::OfferProgram *offerProgram);
    /// No loyalty provider can be used, and the kiosk cannot serve.
    void loyaltyProviderUpdFailed(const QString &msg = {});

    // The guest has chosen how to pay.
    void pinpadSelected();
    void preorderSelected();
    /// The payment needs an authorisation; `hasConf`: with input from the guest.
    void extPayAuth(bool hasConf);
    /// The payment can go on; `hasConf`: when the guest has confirmed it.
    void extPayAfterAuth(bool hasConf);
    /// The receipt comes before the payment.
    void prefiscalize();

    // Payment requests to the back office
    void authorize(const QVariantMap &params);
    void authorizeError();
    void extPay(const QVariantMap &payment);
    /// Pays the whole basket; the receiver adds its sum.
    void extPayFull(const QVariantMap &payment);

    // Loyalty requests to the back office
    void rpcLoyaltyCheck(const QVariantMap &params);
    void rpcLoyaltyIdentify(const QVariantMap &params);
    void rpcLoyaltyRequestCode(const QVariantMap &params);
    void rpcLoyaltyVerifyCode(const QVariantMap &params);
    void rpcLoyaltyRegister(const QVariantMap &params);
    void rpcLoyaltyLogout(const QVariantMap &params);

    // Their outcomes
    void loyaltyCheckVerify();
    void loyaltyCheckIdentify();
    void loyaltyCheckNotFound();
    /// `nameless`: without asking for a name.
    void loyaltyCheckRegister(bool nameless);
    void loyaltyCheckRegisterCard();
    void loyaltyCheckError(int loyaltyErrorCode);
    void loyaltyIdentifyFinished(bool success, int loyaltyErrorCode = 0);
    void loyaltyRequestCodeSuccess();
    void loyaltyRequestCodeError(int loyaltyErrorCode);
    void loyaltyVerifyCodeSuccess();
    void loyaltyVerifyCodeWrong(int loyaltyErrorCode);
    void loyaltyVerifyCodeError(int loyaltyErrorCode);
    void loyaltyRegisterUserSuccess();
    void loyaltyRegisterUserExists(int loyaltyErrorCode);
    void loyaltyRegisterUserError(int loyaltyErrorCode);
    void loyaltyLogoutSuccess();
    void loyaltyLogoutFailed();

    // Coupons and offers
    void applyCoupon(const QVariantMap &params);
    void addCouponSuccess();
    void addCouponFailed();
    void requestMedia(const QList<MediaInfo::MediaRoleData> &media);
    void storeTranslation(const QString &context, const QString &sourceText, const QString &disambiguation,
                          const QString &text, const QString &translationId);
    void selectOffers(const QVariantMap &requestData);
    /// The back office has taken the chosen offers.
    void offersSelected();
    void offersSelectionError();

private:
    // customer_payment.cpp
    static int wholePart(double value);

    // customer_loyalty.cpp
    QVariantMap loyaltyParams() const;
    QString providerName() const;
    void offerRegistration();
    void forgetLoggedOutGuest();

    // customer_offers.cpp
    void dropOffers();

    QHash<QString, PaymentType> m_paymentTypes;
    QHash<QString, Wallet> m_wallets; ///< by payment type
    int m_identifierTypes = 0;
    QStringList m_deliveryMethods;
    bool m_hasIdentifySkipExtP = false;
    LoyaltyProvider::Type m_loyaltyProvider = LoyaltyProvider::None;
    QString m_pendingCoupon;
    QString m_logoutSession; ///< whose log-out was asked for and not answered
    std::unique_ptr<Offers::OfferProgram> m_offerProgram;
};
