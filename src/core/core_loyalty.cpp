/*
 * Connects the loyalty dialogue, coupons and offers with the server. A loyalty request goes from
 * the chart in m_loyaltyMachine through m_customer to m_iiko, and the answer returns through
 * m_customer, which turns it into the event that moves the chart on. Coupons and offers run
 * between customer and link without the chart. Where a successful answer may change prices,
 * forceSyncBasket has the basket priced again. Identification makes a detour through Core, which
 * keeps the result in m_guestInfo until the chart reports success.
 */
#include "core.h"

#include "loyaltymachine.h"

// The chart says what to ask, the customer knows with which data, and the link sends it.
void Core::connectLoyaltyRequests()
{
    // A dialogue that opens by itself may be answered before there is a session which the account could belong to.
    const auto check = [this] {
        // Runs on both signals, so whichever comes last starts the check. If the chart asks while
        // the session is empty, nothing is sent, and the next userSessionChanged tries again. The
        // test for the active state keeps a session change outside this step of the dialogue from
        // sending a check.
        if (m_loyaltyMachine->isActive("loyalty.rpc.check") && !m_customer.userSession().isEmpty())
            m_customer.loyaltyCheck();
    };
    connect(m_loyaltyMachine, &LoyaltyMachine::check, this, check);
    connect(&m_customer, &Customer::userSessionChanged, this, check);
    connect(m_loyaltyMachine, &LoyaltyMachine::identify, &m_customer, &Customer::loyaltyIdentify);
    connect(m_loyaltyMachine, &LoyaltyMachine::requestCode, &m_customer, &Customer::loyaltyRequestCode);
    connect(m_loyaltyMachine, &LoyaltyMachine::verifyCode, &m_customer, &Customer::loyaltyVerifyCode);
    connect(m_loyaltyMachine, &LoyaltyMachine::registerUser, &m_customer, &Customer::loyaltyRegister);
    connect(m_loyaltyMachine, &LoyaltyMachine::logout, &m_customer, &Customer::loyaltyLogout);

    connect(&m_customer, &Customer::rpcLoyaltyCheck, &m_iiko, &IikoConnector::rpcLoyaltyCheck);
    connect(&m_customer, &Customer::rpcLoyaltyIdentify, &m_iiko, &IikoConnector::rpcLoyaltyIdentify);
    connect(&m_customer, &Customer::rpcLoyaltyRequestCode, &m_iiko, &IikoConnector::rpcLoyaltyRequestCode);
    connect(&m_customer, &Customer::rpcLoyaltyVerifyCode, &m_iiko, &IikoConnector::rpcLoyaltyVerifyCode);
    connect(&m_customer, &Customer::rpcLoyaltyRegister, &m_iiko, &IikoConnector::rpcLoyaltyRegister);
    connect(&m_customer, &Customer::rpcLoyaltyLogout, &m_iiko, &IikoConnector::rpcLoyaltyLogout);

    // This failure disables the whole kiosk, not just the loyalty dialogue.
    connect(&m_customer, &Customer::loyaltyProviderUpdFailed, this,
            [this](const QString &message) { m_machine->setDisabled(AuthorizeError, message); });
}

// The answers take the same way back.
void Core::connectLoyaltyAnswers()
{
    using Link = IikoConnector;
    connect(&m_iiko, &Link::onRpcLoyaltyCheck, &m_customer, &Customer::rpcLoyaltyCheckSuccess);
    connect(&m_iiko, &Link::onRpcLoyaltyCheckError, &m_customer, &Customer::rpcLoyaltyCheckFailed);
    connect(&m_iiko, &Link::onRpcLoyaltyIdentify, this, &Core::onLoyaltyIdentify);
    connect(&m_iiko, &Link::onRpcLoyaltyIdentifyError, &m_customer, &Customer::rpcLoyaltyIdentifyFailed);
    connect(&m_iiko, &Link::onRpcLoyaltyRequestCode, &m_customer, &Customer::rpcLoyaltyRequestCodeSuccess);
    connect(&m_iiko, &Link::onRpcLoyaltyRequestCodeError, &m_customer, &Customer::rpcLoyaltyRequestCodeFailed);
    connect(&m_iiko, &Link::onRpcLoyaltyVerifyCode, &m_customer, &Customer::rpcLoyaltyVerifyCodeSuccess);
    connect(&m_iiko, &Link::onRpcLoyaltyVerifyCodeError, &m_customer, &Customer::rpcLoyaltyVerifyCodeFailed);
    connect(&m_iiko, &Link::onRpcLoyaltyRegister, &m_customer, &Customer::rpcLoyaltyRegisterSuccess);
    connect(&m_iiko, &Link::onRpcLoyaltyRegisterError, &m_customer, &Customer::rpcLoyaltyRegisterFailed);

    // Prices the basket again after a logout, whether the server accepted or refused it. Without a
    // session there is no guest to price for. It is connected ahead of the customer's own slots,
    // and Qt calls slots in the order of connection, so the session is tested before the customer
    // handles the answer.
    const auto priceWithoutAccount = [this] {
        if (!m_customer.userSession().isEmpty())
            m_data.forceSyncBasket();
    };
    connect(&m_iiko, &Link::onRpcLoyaltyLogout, this, priceWithoutAccount);
    connect(&m_iiko, &Link::onRpcLoyaltyLogout, &m_customer, &Customer::rpcLoyaltyLogoutSuccess);
    connect(&m_iiko, &Link::onRpcLoyaltyLogoutError, this, priceWithoutAccount);
    connect(&m_iiko, &Link::onRpcLoyaltyLogoutError, &m_customer, &Customer::rpcLoyaltyLogoutFailed);

    using Chart = LoyaltyMachine;
    connect(&m_customer, &Customer::loyaltyCheckVerify, m_loyaltyMachine, &Chart::checkVerify);
    connect(&m_customer, &Customer::loyaltyCheckIdentify, m_loyaltyMachine, &Chart::checkIdentify);
    connect(&m_customer, &Customer::loyaltyCheckNotFound, m_loyaltyMachine, &Chart::checkNotFound);
    connect(&m_customer, &Customer::loyaltyCheckRegister, m_loyaltyMachine, &Chart::checkRegister);
    connect(&m_customer, &Customer::loyaltyCheckRegisterCard, m_loyaltyMachine, &Chart::checkRegisterCard);
    connect(&m_customer, &Customer::loyaltyCheckError, m_loyaltyMachine, &Chart::checkError);
    connect(&m_customer, &Customer::loyaltyIdentifyFinished, this, &Core::onLoyaltyIdentifyFinished);
    connect(&m_customer, &Customer::loyaltyRequestCodeSuccess, m_loyaltyMachine, &Chart::requestCodeSuccess);
    connect(&m_customer, &Customer::loyaltyRequestCodeError, m_loyaltyMachine, &Chart::requestCodeError);
    connect(&m_customer, &Customer::loyaltyVerifyCodeSuccess, m_loyaltyMachine, &Chart::verifyCodeSuccess);
    connect(&m_customer, &Customer::loyaltyVerifyCodeWrong, m_loyaltyMachine, &Chart::verifyCodeWrong);
    connect(&m_customer, &Customer::loyaltyVerifyCodeError, m_loyaltyMachine, &Chart::verifyCodeError);
    connect(&m_customer, &Customer::loyaltyRegisterUserSuccess, m_loyaltyMachine, &Chart::registerUserSuccess);
    // The chart gets the same event for an account that exists already as for any other failed
    // registration, so it cannot tell the two apart.
    connect(&m_customer, &Customer::loyaltyRegisterUserExists, m_loyaltyMachine, &Chart::registerUserError);
    connect(&m_customer, &Customer::loyaltyRegisterUserError, m_loyaltyMachine, &Chart::registerUserError);

    // The guest's data reaches the customer only here. Until the chart reports success, the result
    // stored by onLoyaltyIdentify just waits in m_guestInfo.
    connect(m_loyaltyMachine, &Chart::identifySuccessful, this, [this] { m_customer.updateCustomer(m_guestInfo); });
}

void Core::connectOffers()
{
    connect(&m_customer, &Customer::applyCoupon, &m_iiko, &IikoConnector::rpcAddCoupon);
    connect(&m_iiko, &IikoConnector::onRpcAddCouponError, &m_customer, &Customer::couponError);
    // A refused coupon brings no new prices, so a guest who has pressed "Pay" goes on with the
    // known ones. endWaitForPricing still holds back while its timer runs and the link awaits
    // another answer about prices.
    connect(&m_iiko, &IikoConnector::onRpcAddCouponError, this, &Core::endWaitForPricing);
    connect(&m_iiko, &IikoConnector::onRpcAddCoupon, this, [this](const QVariantMap &result) {
        m_customer.couponApplied();
        announceActions(result);
        m_data.forceSyncBasket(); // "Pay" waits for the new prices
    });

    connect(&m_customer, &Customer::storeTranslation, m_translationManager, &TranslationManager::addTranslation);
    // reserveMedia is overloaded, so the wanted signature has to be named for connect.
    connect(&m_customer, &Customer::requestMedia, &m_mediaManager,
            qOverload<const QList<MediaInfo::MediaRoleData> &>(&MediaManager::reserveMedia));
    connect(&m_customer, &Customer::selectOffers, &m_iiko, &IikoConnector::rpcSelectOffers);
    connect(&m_iiko, &IikoConnector::onRpcSelectOffersError, &m_customer, &Customer::offersSelectionError);
    connect(&m_iiko, &IikoConnector::onRpcSelectOffersError, this, &Core::endWaitForPricing);
    // Success does not end the wait for prices, unlike the error above. The basket is submitted
    // again, and the answer to that, or the pricing timer, lets the payment go on.
    connect(&m_iiko, &IikoConnector::onRpcSelectOffers, this, [this] {
        m_data.forceSyncBasket();
        emit m_customer.offersSelected();
    });
}

// The result is stored before the customer gets it, because the customer's answer can move the
// chart as far as identifySuccessful, whose handler reads m_guestInfo. In the other order it could
// find the previous guest's data there.
void Core::onLoyaltyIdentify(const QVariantMap &result)
{
    update_guestInfo(result);
    announceActions(result);
    m_customer.rpcLoyaltyIdentifySuccess(result);
}

// A failure goes to the chart with its error code and leaves the basket alone. After a success the
// new pricing is requested before the chart moves on, and isVerified decides which of its two
// branches it takes.
void Core::onLoyaltyIdentifyFinished(bool success, int loyaltyErrorCode)
{
    if (!success)
        return m_loyaltyMachine->identifyError(loyaltyErrorCode);

    m_data.forceSyncBasket();
    if (m_customer.isVerified())
        m_loyaltyMachine->identifyVerified();
    else
        m_loyaltyMachine->identifyUnverified();
}

// Emits actionReceived for each usable entry of additionalInfo. A missing key gives an empty list,
// so nothing happens. From a valid map, a string and an invalid map, only the first is announced:
// the string is skipped, and the action made from the invalid map is deleted.
void Core::announceActions(const QVariantMap &result)
{
    const QVariantList elements = result.value(QStringLiteral("additionalInfo")).toList();
    for (const QVariant &element : elements) {
        if (element.userType() != QMetaType::QVariantMap)
            continue;
        // Core is the parent, so an announced action lives as long as Core unless a receiver
        // deletes it or gives it another parent.
        auto *action = new Action(element.toMap(), this);
        if (action->isValid())
            emit actionReceived(action);
        else
            delete action;
    }
}
