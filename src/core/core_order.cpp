#include "core.h"

#include "corelog.h"
#include "harmfulrequests.h"
#include "ordersdb.h"
#include "unsentorders.h"

#include <QJsonDocument>

void Core::connectOrder()
{
    connect(basket(), &Basket::submitBasket, this, &Core::submitBasket);
    connect(&m_iiko, &IikoConnector::onRpcSubmitBasket, this, &Core::onRpcSubmitBasket);
    connect(&m_iiko, &IikoConnector::onRpcSubmitBasketError, this, &Core::onPricingFailed);
    m_pricingTimer.setObjectName(QStringLiteral("pricingTimer"));
    m_pricingTimer.setSingleShot(true);
    m_pricingTimer.setInterval(15000);
    connect(&m_pricingTimer, &QTimer::timeout, this, &Core::onPricingFailed);

    connect(&m_customer, &Customer::preorderSelected, this, [this] {
        m_sale.agreedSum = sumToPay();
        whenPriced([this] { placeUnpaid(); });
    });
    connect(m_machine, &DieMaschine::paymentsCompleteNotifier, this, &Core::onPaymentsComplete);
    connect(m_machine, &DieMaschine::enteredPlacing, this, [this] {
        if (!model()->preorder())
            return sendOrder();
        // Nobody chose how to pay, so nothing has waited for the prices yet.
        whenPriced([this] { basket()->isEmpty() ? m_machine->placingError() : sendOrder(); });
    });
    // In this order: the answer may have to store the order that is then marked as sent.
    connect(&m_iiko, &IikoConnector::onRpcFinalize, this, &Core::onRpcFinalize);
    connect(&m_iiko, &IikoConnector::onRpcFinalize, m_ordersDb, &OrdersDB::setSend);
    connect(&m_iiko, &IikoConnector::onRpcFinalizeError, m_machine, &DieMaschine::placingError);

    const auto *unsentOrders = new UnsentOrders(&m_iiko, m_machine, m_ordersDb, this);
    connect(unsentOrders, &UnsentOrders::incident, this, [this](const QString &message) {
        if (m_restarter.isNews(message))
            reportIncident(message);
    });

    const auto *harmfulRequests = new HarmfulRequests(&m_iiko, m_machine, this);
    connect(harmfulRequests, &HarmfulRequests::putOff, unsentOrders, &UnsentOrders::passOver);
    connect(harmfulRequests, &HarmfulRequests::putOff, &m_unfinishedPayments, &UnfinishedPayments::onPutOff);

    connect(m_ordersDb, &OrdersDB::queryError, this, [this] { model()->update_databaseFixRequired(true); });
    connect(model(), &TheDataModel::databaseFixProcessingTrue, m_ordersDb, &OrdersDB::tryFix, Qt::QueuedConnection);
    connect(m_ordersDb, &OrdersDB::fixSuccess, this, [this] {
        model()->update_databaseFixProcessing(false);
        model()->update_databaseFixRequired(false);
    });
    connect(m_ordersDb, &OrdersDB::fixError, this, [this] {
        model()->update_databaseFixProcessing(false);
        model()->update_databaseFixFaied(true);
        if (!m_sale.isStored || !m_sale.isSubmitted || std::exchange(m_sale.isPlaced, true))
            return;
        m_ordersDb->setSend(); // once the staff have entered it, it must not come a second time
        reportIncident(QStringLiteral("Order %1 for %2 is paid, but could neither be placed nor stored. "
                                      "Enter it by hand, unless it has arrived")
                           .arg(m_currentOrderNumber, QString::number(basket()->sum(), 'f', 2)));
    });
}

void Core::submitBasket()
{
    // What the guest is paying now must not get another price, in the back office's books either.
    if (m_customer.userSession().isEmpty() || isSumFixed() || !m_data.basketValid())
        return endWaitForPricing();

    m_iiko.reqWrapper(RpcMethod::SubmitBasket,
                      {{QStringLiteral("basketContent"), m_data.packOrderItemsForIiko()},
                       {QStringLiteral("orderParams"), QVariantMap{{QStringLiteral("inside"), m_orderInside}}},
                       {QStringLiteral("basketLocked"), basket()->isLocked()},
                       {QStringLiteral("revision"), QString::number(basket()->revision())},
                       {QStringLiteral("userSession"), m_customer.userSession()}});
}

void Core::onRpcSubmitBasket(const QVariantMap &result)
{
    if (result.value(QStringLiteral("revision")).toULongLong() != basket()->revision())
        return submitLater();

    const QVariantMap orderInfo = result.value(QStringLiteral("orderInfo")).toMap();
    if (!m_sale.isPlaced) {
        m_requiresProduction = orderInfo.value(QStringLiteral("requiresProduction")).toBool();
        update_currentOrderNumber(orderInfo.value(QStringLiteral("number")).toString());
    }
    if (!isSumFixed()) {
        m_data.synchronizeBasket(orderInfo.value(QStringLiteral("basketContent")).toMap());
        submitLater(); // if the answer made no sense
        cancelOverpayment();
    }
    endWaitForPricing();
}

/// Goes on with `next` once the basket is submitted again and priced. If it cannot be, the known prices hold.
void Core::priceAnew(const std::function<void()> &next)
{
    m_sale.onPriced = next;
    m_pricingTimer.start();
    m_data.forceSyncBasket();
}

void Core::whenPriced(const std::function<void()> &next)
{
    if (m_data.synchronized() && !m_iiko.awaitsPrices())
        next();
    else
        priceAnew(next);
}

/// Unless another answer may still change the prices. The timer limits that, too.
void Core::endWaitForPricing()
{
    if (m_pricingTimer.isActive() && m_iiko.awaitsPrices())
        return;
    m_pricingTimer.stop();
    if (const auto next = std::exchange(m_sale.onPriced, {}))
        next();
}

void Core::onPricingFailed()
{
    endWaitForPricing();
    submitLater();
}

/// "Pay" waits for prices, and nobody else asks again for a basket that does not change.
void Core::submitLater()
{
    if (!m_data.synchronized() && !isSumFixed())
        basket()->submitLater();
}

/// The guest is paying that sum or has paid it. Other prices now would not be those that are charged.
bool Core::isSumFixed() const
{
    return m_terminalOperation == TerminalOperation::Payment || m_sale.isStored || m_sale.isSubmitted;
}

/// In hundredths; negative when more is held than the order costs.
qint64 Core::sumToPay() const
{
    return dec::decimal<2>(basket()->remainingSum()).hundredths();
}

/// False when the guest has to be told another sum before paying it.
bool Core::isAsAgreed() const
{
    return sumToPay() == m_sale.agreedSum && !basket()->isEmpty();
}

bool Core::isPaidOnKiosk() const
{
    return !model()->preorder() && !m_customer.preorderPayment();
}

/// Unless the guest has turned to something else meanwhile.
void Core::placeUnpaid()
{
    if (!m_machine->isActive("PAYMENT_SELECTION") && !m_machine->isActive("PAYMENT_SELECTION.PREF"))
        return;
    if (isAsAgreed())
        m_machine->paymentsComplete();
    else // the chart is there already, but the screens wait to be told
        m_machine->submitEvent("entered.PAYMENT_SELECTION");
}

void Core::onPaymentsComplete()
{
    // In prefiscal mode points may have paid everything before there is a receipt, which can still fail.
    if (m_hasGuest && isPaidOnKiosk() && (!model()->prefiscal() || m_sale.isReceiptSettled))
        storeOrder();
}

void Core::sendOrder()
{
    cancelUnansweredHold();
    if (isPaidOnKiosk() && (m_sale.isReceiptSettled || !basket()->payments().isEmpty()))
        storeOrder();
    m_sale.isSubmitted = true;
    m_sale.isReceiptOwed = m_sale.isStored && !m_sale.isReceiptSettled && !basket()->payments().isEmpty();
    m_iiko.dropBasket(); // a repeat could change the price of what is placed
    m_unfinishedPayments.setHeldPayments({}); // they belong to the order now, whatever becomes of the kiosk
    m_customer.update_receiptFiscalized(false); // a receipt that came first is paid now, and stays

    const bool hasLocator = m_settings.showLocatorPage() && !m_customer.locatorNum().isEmpty();
    const QVariantMap params{{QStringLiteral("locatorNum"), hasLocator ? m_customer.locatorNum() : QVariant()},
                             {QStringLiteral("userSession"), m_customer.userSession()},
                             {QStringLiteral("paidOnKiosk"), isPaidOnKiosk()}};
    qCInfo(CORE, "%s", QJsonDocument::fromVariant(params).toJson(QJsonDocument::Compact).constData());
    m_iiko.reqWrapper(RpcMethod::Finalize, params);
}

void Core::onRpcFinalize(const OrderData &data)
{
    qCDebug(CORE) << "Core::onRpcFinalize" << data.number;
    m_sale.isPlaced = true;
    update_currentOrderNumber(data.number);
    update_requiresProduction(data.requiresProduction);
    reportRefusedCardPayment();

    // A picture that cannot be stored would leave the last guest's in its place.
    const QString imageId = QStringLiteral("finalScreenImage");
    const QByteArray image = data.finalScreenImageData.section(QLatin1Char(','), 1).toUtf8();
    update_finalScreenImage(!image.isEmpty() && m_mediaManager.storeMedia({imageId}, image) ? imageId : QString());

    m_machine->placingSuccess();
    m_sale.printActions = data.actions;
    for (Action *action : data.actions)
        action->setParent(this);

    if (model()->basketIsFreeDueToLoyalty() && !m_sale.isStored)
        storeOrder();
    else
        m_ordersDb->setOrderParams(orderParams());
}

void Core::sendNotifyMethod(const QString &notifyMethod, const QString &notifyId)
{
    qCInfo(CORE, "Submitting notify method: Method: %s; Id: hidden", qUtf8Printable(notifyMethod));
    m_iiko.reqWrapper(RpcMethod::NotifyOnReady,
                      {{QStringLiteral("userSession"), m_customer.userSession()},
                       {QStringLiteral("notifyMethod"), notifyMethod},
                       {QStringLiteral("notifyId"), notifyId}});
}

/// The payments come last: only with them does the store count the order among those that are to be sent.
void Core::storeOrder()
{
    if (std::exchange(m_sale.isStored, true))
        return;
    m_ordersDb->writeTogether([this] {
        if (!m_ordersDb->orderExists(m_customer.userSession()))
            addOrderToDB();
        addPaymentsToDB();
    });
}

/// A held payment has completed the order at the very moment at which its guest turned away from it.
void Core::withdrawOrder()
{
    if (!m_sale.isStored || m_sale.isSubmitted || basket()->payments().contains(QStringLiteral("CARD")))
        return;
    m_sale.isStored = false;
    m_ordersDb->removeOrder();
}

QVariantMap Core::orderParams() const
{
    return {{QStringLiteral("inside"), m_orderInside},
            {QStringLiteral("customerId"), m_customer.id()},
            {QStringLiteral("locatorNum"), m_customer.locatorNum()},
            {QStringLiteral("paidOnKiosk"), isPaidOnKiosk()},
            {QStringLiteral("number"), m_currentOrderNumber},
            {QStringLiteral("fiscalDevice"), m_sale.fiscalDevice}};
}

void Core::addOrderToDB()
{
    m_ordersDb->addOrder();
    m_ordersDb->setOrderParams(orderParams());
    m_ordersDb->setBasketContent(m_data.packOrderItemsForIiko());
}

void Core::addPaymentsToDB()
{
    QVariantList entries;
    for (const PaymentType &type : Payments::paymentTypePresets()) {
        for (const PaymentData &payment : basket()->payments().values(type.externalKey)) {
            const QVariant transactionData = payment.transactionData.isEmpty() ? QVariant() : payment.transactionData;
            entries.append(QVariantMap{{QStringLiteral("name"), type.printName},
                                       {QStringLiteral("key"), type.externalKey},
                                       {QStringLiteral("isFiscalType"), type.isFiscal},
                                       {QStringLiteral("amount"), payment.amount / 100.0},
                                       {QStringLiteral("transactionData"), transactionData}});
        }
    }
    m_ordersDb->setPayments(entries);
}
