/*
 * Turns the guest's properties into loyalty requests and the back office's answers into properties
 * and outcome signals. A slot emits a request signal with a parameter map, and the answer comes
 * back through the matching Success or Failed slot. The usual path is check, then verification or
 * registration where needed, then identification, which alone sets the guest as logged in here.
 * Requests read the session, identifier and type when they are emitted, so these must be set
 * before. Log-out remembers its session, because its answer may come after the guest has changed.
 */
#include "customer.h"

/// Errors of the back office's loyalty requests that the kiosk does not just report.
enum LoyaltyError {
    UserExists = 2101,
    UserNotFound = 2201,
    NamelessRegistration = 2221,
    NamelessUnverifiedRegistration = 2222,
    WrongCode = 2302
};

// Only logs; the calling slot decides what follows. A code outside the table is logged as "Unknown
// error code".
static void logFailure(int code)
{
    static const QHash<int, const char *> texts = {
        {2001, "Incorrect loyaltyProvider"},
        {2011, "Incorrect identifierType"},
        {2012, "Incorrect identifier"},
        {2013, "Incorrect targetAction"},
        {2014, "Unsupported identifierType for selected targetAction"},
        {2041, "Loyalty common error (plugin)"},
        {2051, "Loyalty common error (external system)"},
        {UserExists, "User with specified credentials already exists"},
        {2111, "Mandatory data not provided in \"info\" section"},
        {2141, "Registration common error (plugin)"},
        {2151, "Registration common error (external system)"},
        {UserNotFound, "User with specified credentials not found"},
        {2211, "Verification required"},
        {NamelessRegistration, "Forced registration without name input required"},
        {NamelessUnverifiedRegistration, "Forced registration without name input required, skip verification"},
        {2241, "Authorization common error (plugin)"},
        {2251, "Authorization common error (external system)"},
        {2301, "Failed to send validation code"},
        {WrongCode, "Incorrect validation code"},
        {2341, "Verification common error (plugin)"},
        {2351, "Verification common error (external system)"},
    };
    qCWarning(CustomerLogCat, "%s", texts.value(code, "Unknown error code"));
}

/// What every request about the guest's account begins with.
QVariantMap Customer::loyaltyParams() const
{
    // To the back office a number typed from a card is the card.
    const IdentifierType type = m_selectedType == manual ? card : m_selectedType;
    // The enum's key in capitals goes on the wire: phone becomes "PHONE", and card and manual both
    // become "CARD". Renaming an enum value would change the request.
    const char *typeName = QMetaEnum::fromType<IdentifierTypes>().valueToKey(type);
    return {{QStringLiteral("userSession"), m_userSession},
            {QStringLiteral("identifier"), m_identifier},
            {QStringLiteral("identifierType"), QString::fromLatin1(typeName).toUpper()},
            {QStringLiteral("loyaltyProvider"), providerName()}};
}

// The enum's key is sent as it is spelled, without the capitals that the identifier type gets.
QString Customer::providerName() const
{
    return QString::fromLatin1(LoyaltyProvider::TypeMetaEnum.valueToKey(m_loyaltyProvider));
}

void Customer::loyaltyCheck()
{
    emit rpcLoyaltyCheck(loyaltyParams());
}

void Customer::rpcLoyaltyCheckSuccess(const QVariantMap &params)
{
    // A missing field reads as false and leads straight to identification. The property is set
    // first so that receivers of either signal find the new value.
    update_authRequiresVerification(params.value(QStringLiteral("authRequiresVerification")).toBool());
    if (m_authRequiresVerification)
        emit loyaltyCheckVerify();
    else
        emit loyaltyCheckIdentify();
}

void Customer::rpcLoyaltyCheckFailed(int code)
{
    logFailure(code);
    switch (code) {
    case NamelessRegistration:
    case NamelessUnverifiedRegistration:
        // Set for both codes, so that an earlier check leaves nothing behind: 2221 gives false,
        // 2222 gives true.
        update_skipVerifyOnRegister(code == NamelessUnverifiedRegistration);
        // Later requests then name the identifier type "PHONE", even if the guest had chosen a
        // card. It precedes the signal because a receiver may send the registration at once.
        set_selectedType(phone);
        emit loyaltyCheckRegister(true);
        break;
    case UserNotFound:
        offerRegistration();
        break;
    default:
        emit loyaltyCheckError(code);
    }
}

// Decides what an unknown account leads to: a phone is registered with a name, a card or a typed
// card number takes the card's own path. With no type chosen there is nothing to register, and
// code 2201 is reported as an error.
void Customer::offerRegistration()
{
    if (!m_registerNotFoundUsers) {
        emit loyaltyCheckNotFound();
        return;
    }
    switch (m_selectedType) {
    case phone:
        emit loyaltyCheckRegister(false);
        break;
    case card:
    case manual:
        emit loyaltyCheckRegisterCard();
        break;
    default:
        emit loyaltyCheckError(UserNotFound);
    }
}

void Customer::loyaltyIdentify()
{
    emit rpcLoyaltyIdentify(loyaltyParams());
}

void Customer::rpcLoyaltyIdentifySuccess(const QVariantMap &params)
{
    // Verification and offers are in place before the log-in is announced, so a screen that reacts
    // to it can read them.
    update_isVerified(params.value(QStringLiteral("verified")).toBool());
    updateOffers(params.value(QStringLiteral("specialOffers")).toMap());
    update_isLoggedIn(true);
    emit loyaltyIdentifyFinished(true);
}

void Customer::rpcLoyaltyIdentifyFailed(int code)
{
    logFailure(code);
    emit loyaltyIdentifyFinished(false, code);
}

void Customer::loyaltyRequestCode()
{
    QVariantMap params = loyaltyParams();
    params.insert(QStringLiteral("targetAction"),
                  QString::fromLatin1(RequestCodeType::TypeMetaEnum.valueToKey(m_requestCodeType)));
    emit rpcLoyaltyRequestCode(params);
}

void Customer::rpcLoyaltyRequestCodeSuccess(const QVariantMap &params)
{
    update_codeType(params.value(QStringLiteral("codeType")).toString());
    emit loyaltyRequestCodeSuccess();
}

void Customer::rpcLoyaltyRequestCodeFailed(int code)
{
    logFailure(code);
    emit loyaltyRequestCodeError(code);
}

// Sends the code together with the identifier as it stands now, not as it was when the code was
// requested.
void Customer::loyaltyVerifyCode()
{
    QVariantMap params = loyaltyParams();
    params.insert(QStringLiteral("verificationCode"), m_verificationCode);
    emit rpcLoyaltyVerifyCode(params);
}

// Does not touch isVerified, which follows the "verified" field of the identification's answer.
void Customer::rpcLoyaltyVerifyCodeSuccess()
{
    emit loyaltyVerifyCodeSuccess();
}

void Customer::rpcLoyaltyVerifyCodeFailed(int code)
{
    logFailure(code);
    // Only 2302 means that the guest's input was wrong; a failure such as 2341 takes the error
    // signal.
    if (code == WrongCode)
        emit loyaltyVerifyCodeWrong(code);
    else
        emit loyaltyVerifyCodeError(code);
}

void Customer::loyaltyRegister()
{
    QVariantMap params = loyaltyParams();
    // The name travels in a nested map, which is sent even when the name is empty.
    params.insert(QStringLiteral("info"), QVariantMap{{QStringLiteral("name"), m_registrationName}});
    emit rpcLoyaltyRegister(params);
}

void Customer::rpcLoyaltyRegisterSuccess()
{
    emit loyaltyRegisterUserSuccess();
}

void Customer::rpcLoyaltyRegisterFailed(int code)
{
    logFailure(code);
    if (code == UserExists)
        emit loyaltyRegisterUserExists(code);
    else
        emit loyaltyRegisterUserError(code);
}

void Customer::loyaltyLogout()
{
    // After the visit userSession is empty, and the last one names the guest to log out. The
    // choice is kept for forgetLoggedOutGuest() to compare.
    m_logoutSession = m_userSession.isEmpty() ? m_lastUserSession : m_userSession;
    emit rpcLoyaltyLogout(
        {{QStringLiteral("userSession"), m_logoutSession}, {QStringLiteral("loyaltyProvider"), providerName()}});
}

void Customer::rpcLoyaltyLogoutSuccess()
{
    forgetLoggedOutGuest();
    emit loyaltyLogoutSuccess();
}

void Customer::rpcLoyaltyLogoutFailed(int code)
{
    logFailure(code);
    // A refused log-out forgets the guest too, under the same condition as a successful one.
    forgetLoggedOutGuest();
    emit loyaltyLogoutFailed();
}

/// The request outlives the visit, and its answer may find the next guest at the kiosk. The loyalty chart also asks
/// twice for one log-out, and a guest may have identified anew before the second answer.
void Customer::forgetLoggedOutGuest()
{
    // If the log-out was for session A and B is now open, B's guest is kept. If A is still open or
    // no session is, the data is cleared.
    if (!m_userSession.isEmpty() && m_userSession != m_logoutSession)
        return;
    // With this empty, a second answer no longer matches an open session, not even the same one,
    // and so cannot clear a guest who has identified again.
    m_logoutSession.clear();
    clear();
}

// Replaces the whole record: a field missing from the answer becomes empty, false or zero instead
// of keeping the last guest's value.
void Customer::updateCustomer(const QVariantMap &obj)
{
    update_lockCode(obj.value(QStringLiteral("lockCode")).toString());
    update_name(obj.value(QStringLiteral("customerName")).toString());
    update_id(obj.value(QStringLiteral("customerId")).toString());
    update_customerPhone(obj.value(QStringLiteral("customerPhone")).toString());
    update_customerEmail(obj.value(QStringLiteral("customerEmail")).toString());
    update_pointsEnabled(obj.value(QStringLiteral("pointsEnabled")).toBool());

    const QVariantMap account = obj.value(QStringLiteral("wallet")).toMap();
    update_balance(account.value(QStringLiteral("balance")).toDouble());
    Wallet wallet;
    wallet.id = account.value(QStringLiteral("id")).toString();
    wallet.name = account.value(QStringLiteral("name")).toString();
    wallet.type = account.value(QStringLiteral("type")).toString();
    // The fraction is cut off, so a balance of 120.75 gives 120 points.
    wallet.points = wallet.pointsEquiv = wholePart(m_balance);
    m_wallets.insert(QStringLiteral("points"), wallet);
    emit pointsChanged();
    // Comes last, so that whoever reacts to it finds the record and the wallet filled.
    update_isActive(true);
}
