/*
 * Holds what is known of the present guest, from the session id and the payment to the loyalty
 * data and the receipt's delivery, and resets it. The session ids have a life of their own:
 * createNewSession() and resetSession() handle them, while clear() leaves them alone. The settings
 * at the end are checked against the known names before they are taken over. Identifier types have
 * to be set before a loyalty provider, which is refused without them.
 */
#include "customer.h"

#include <QUuid>

Q_LOGGING_CATEGORY(CustomerLogCat, "zet.customer")

Customer::Customer(QObject *parent)
    : QObject(parent)
{
    m_paymentAmount = -1;
    connect(this, &Customer::paymentTypeChanged, this, [this](const QString &name) {
        // An unknown name yields a default entry here and is not added to m_paymentTypes.
        if (m_paymentTypes.value(name).hasConf)
            emit pointsChanged();
    });
}

// Calls during a running session keep its id. Otherwise the former id goes before the new one
// appears, so the two are not set together.
void Customer::createNewSession()
{
    if (!m_userSession.isEmpty())
        return;
    update_lastUserSession({});
    update_userSession(QUuid::createUuid().toString(QUuid::WithoutBraces));
    qCInfo(CustomerLogCat, "New user session created %s", qUtf8Printable(m_userSession));
}

// The id is copied first because m_userSession is already empty when lastUserSession gets it.
// Without a running session both end up empty.
void Customer::resetSession()
{
    const QString session = m_userSession;
    update_userSession({});
    update_lastUserSession(session);
    set_isAdult(false);
}

// Does not touch the configured identifier types, delivery methods and loyalty provider, nor
// isAdult, which resetSession() takes back.
void Customer::clear()
{
    qCInfo(CustomerLogCat, "Clear customer data");

    // What is assigned without its signal belongs to screens and to the kiosk's flow, which start again on a change.
    update_receiptFiscalized(false);
    m_selectedType = invalid;
    m_extPaymentPass.clear();
    m_plannedPaymentType.clear();
    m_paymentType.clear();
    m_preorderPayment = false;
    m_identifier.clear();
    m_id.clear();
    m_paymentAmount = -1;
    m_lockCode.clear();
    update_name({});
    set_receiptDeliveryMethod(ReceiptDeliveryType::Paper);
    set_receiptDeliveryAddress({});
    update_isActive(false);
    update_balance(0);
    m_wallets.clear();
    m_locatorNum.clear();
    m_sbpQr.clear();
    m_pendingCoupon.clear();
    update_currentCoupon({});
    update_authRequiresVerification(false);
    set_requestCodeType(RequestCodeType::Auth);
    update_isVerified(false);
    update_codeType({});
    set_verificationCode({});
    update_customerPhone({});
    update_customerEmail({});
    set_registrationName({});
    update_skipVerifyOnRegister(false);
    update_isLoggedIn(false);
    update_pointsEnabled(false);
    dropOffers();
}

void Customer::setInactive()
{
    update_isActive(false);
}

void Customer::identifierClear()
{
    m_identifier.clear();
}

// The names are gathered in a local set, so a bad one leaves the former types in force. An empty
// list is valid, but after it update_loyaltyProvider() accepts no provider except None.
bool Customer::update_identifierTypes(const QStringList &names)
{
    const QMetaEnum metaEnum = QMetaEnum::fromType<IdentifierTypes>();
    IdentifierTypes types;
    for (const QString &name : names) {
        const auto type = enumFromName<IdentifierType>(name, metaEnum);
        if (!type) {
            qCCritical(CustomerLogCat, "Bad identifier type from config file:'%s'. Valid options are: %s",
                       qUtf8Printable(name), qUtf8Printable(enumNames(metaEnum)));
            return false;
        }
        types |= *type;
    }
    m_identifierTypes = types;
    emit identifierTypesChanged();
    return true;
}

// One unknown name rejects the whole list and keeps the former one. An empty list passes.
bool Customer::update_deliveryMethods(const QStringList &names)
{
    static const QStringList known = {QStringLiteral("GO_GREEN")};
    for (const QString &name : names) {
        if (!known.contains(name)) {
            qCCritical(CustomerLogCat, "Unhandled receipt delivery method '%s'", qUtf8Printable(name));
            return false;
        }
    }
    m_deliveryMethods = names;
    return true;
}

void Customer::update_loyaltyProvider(const QString &name)
{
    const auto fail = [this](const QString &message) {
        qCCritical(CustomerLogCat, "%s", qUtf8Printable(message));
        emit loyaltyProviderUpdFailed(message);
    };

    const auto provider = name.isEmpty() ? LoyaltyProvider::None : enumFromName<LoyaltyProvider::Type>(name);
    // Tests whether the name was found, not whether it means None. An empty name gives a valid
    // None and goes on to the last branch, which can switch a provider off.
    if (!provider) {
        m_loyaltyProvider = LoyaltyProvider::None;
        fail(QStringLiteral("Invalid loyalty provider: '%1'. Candidates are: %2")
                 .arg(name, enumNames(LoyaltyProvider::TypeMetaEnum)));
    } else if (provider != LoyaltyProvider::None && m_identifierTypes == 0) {
        // The provider that was in force stays.
        fail(QStringLiteral("No IdentifierTypes configured for loyalty provider '%1'").arg(name));
    } else if (provider != m_loyaltyProvider) {
        // Reached only on a real change, so setting the same provider again emits nothing.
        m_loyaltyProvider = *provider;
        emit loyaltyProviderChanged();
    }
}
