#include "core.h"

#include "corelog.h"
#include "loyaltymachine.h"
#include "uieventspy.h"

static QString cut(const QString &code, int first, int last)
{
    const QString rest = code.mid(std::max(first, 0));
    return rest.chopped(std::clamp(last, 0, rest.size()));
}

void Core::connectScanner()
{
    const auto disable = [this] { m_spy->update_scanMode(ScanMode::Disabled); };
    connect(m_machine, &DieMaschine::enteredMaintenance, this, disable);
    connect(m_machine, &DieMaschine::exitedMenuBrowsing, this, disable);
    connect(m_machine, &DieMaschine::enteredExtPAuthInit, this,
            [this] { m_spy->update_scanMode(ScanMode::ExtPayment); });
    connect(m_machine, &DieMaschine::exitedExtPAuthInit, this, &Core::setShoppingScanMode);
    connect(model(), &TheDataModel::fiscalSessionActiveChanged, this, [this] {
        if (m_machine->isActive("IDLE"))
            setShoppingScanMode();
    });
    connect(&m_customer, &Customer::selectedTypeChanged, this, &Core::setLoyaltyScanMode);
    connect(m_loyaltyMachine, &LoyaltyMachine::enteredConfigure, this, &Core::setLoyaltyScanMode);
    connect(m_loyaltyMachine, &LoyaltyMachine::identifySuccessful, this, &Core::setShoppingScanMode);
    connect(m_loyaltyMachine, &LoyaltyMachine::enteredUnauthorized, this, &Core::setShoppingScanMode);

    connect(m_spy, &UIEventSpy::barcodeScanned, m_machine, &DieMaschine::restartResetTimer);
    connect(m_spy, &UIEventSpy::barcodeScanned, this, &Core::onBarcodeScanned);
    connect(m_spy, &UIEventSpy::adminCardScanned, this, &Core::onAdminCardScanned);
    connect(m_spy, &UIEventSpy::loyaltyScanned, this, &Core::onLoyaltyScanned);
    connect(m_spy, &UIEventSpy::extPaymentScanned, &m_customer, &Customer::set_identifier);

    connect(&m_data, &Data::requestDish, &m_iiko, &IikoConnector::rpcRequestDish);
    connect(&m_iiko, &IikoConnector::onRpcRequestDish, this, [this](const QVariantMap &dish) {
        if (takesGoods())
            m_data.onGotRequestedDish(dish);
        else
            m_data.dropDishRequest(); // nothing joins a basket that is being paid for
    });
    connect(&m_iiko, &IikoConnector::onRpcRequestDishError, this, &Core::onRequestDishError);
    connect(&m_data, &Data::checkDish, this, &Core::checkMarkingCode);

    // Queued, since the screens set the two one after the other and only then wait for the outcome.
    connect(this, &Core::removingMarkedChanged, this, &Core::removeLineWithoutCode, Qt::QueuedConnection);
    connect(this, &Core::markedToRemoveChanged, this, &Core::removeLineWithoutCode, Qt::QueuedConnection);
}

bool Core::takesGoods() const
{
    // No visit can begin, and no marking code be checked, before the last visit's fiscal session has ended.
    return m_machine->isActive("MENU_BROWSING") || m_machine->isActive("CONFIG_ORDER")
        || (m_machine->isActive("IDLE") && !model()->fiscalSessionActive());
}

void Core::setShoppingScanMode()
{
    // The guest is to scan a card, or nothing. One that is looked up must not be taken for a good when it is held to
    // the scanner again.
    if (m_loyaltyMachine->isActive("loyalty.ui.configure") || m_loyaltyMachine->awaitsAccount())
        return;
    m_spy->update_scanMode(takesGoods() ? ScanMode::Barcode : ScanMode::Disabled);
}

void Core::onBarcodeScanned(const QString &barcode)
{
    const QString code = cut(barcode, m_settings.firstCharCut(), m_settings.lastCharCut());
    if (m_removingMarked)
        return removeMarked(code);

    if (takesGoods())
        m_data.handleGoodByBarcode(code);
    emit barcodeScanned();
}

void Core::removeMarked(const QString &code)
{
    qCInfo(CORE, "Removing marked dish");
    auto *chosen = qobject_cast<Dish *>(basket()->get(m_markedToRemove));
    if (!chosen) {
        qCWarning(CORE, "Marked item being removed is not present in basket");
        emit removeMarkedFailed();
        return;
    }
    if (chosen->markingCode.isEmpty() || chosen->hasMarkingCode(code)) {
        chosen->remove();
        qCInfo(CORE, "Marked position removed directly");
        emit removeMarkedSuccess();
        return;
    }

    // The guest cannot tell which of two equal bottles belongs to which line.
    qCInfo(CORE, "Continue search by GTIN");
    for (Good *good : basket()->toList()) {
        auto *dish = qobject_cast<Dish *>(good);
        if (dish && dish->gtin() == chosen->gtin() && !dish->markingCode.isEmpty() && dish->hasMarkingCode(code)) {
            dish->remove();
            qCInfo(CORE, "Marked position removed by GTIN");
            emit removeMarkedSuccess();
            return;
        }
    }
    qCWarning(CORE, "Failed to remove marked position");
    emit removeMarkedFailed();
    emit barcodeScanned();
}

/// A marked good that was not scanned has no code that could take it out again.
void Core::removeLineWithoutCode()
{
    const auto *chosen = qobject_cast<Dish *>(basket()->get(m_markedToRemove));
    if (m_removingMarked && chosen && chosen->markingCode.isEmpty())
        removeMarked({});
}

void Core::onAdminCardScanned(const QString &code)
{
    if (!code.isEmpty() && code == m_settings.adminCard())
        emit adminCardVerified();
    else
        emit adminCardVerificationFailed();
}

void Core::onRequestDishError(int code)
{
    static const QHash<int, Data::MarkedDishError> errors{
        {1305, Data::WrongBarcodeScanned}, {1307, Data::NotAllowed}, {1309, Data::GenericMarkedError}};
    m_data.onRequestDishError(errors.value(code, Data::GenericError));
}

void Core::checkMarkingCode(const QPointer<Dish> &dish)
{
    if (dish && m_isFiscalPrinterDummy)
        return m_data.onCheckDish(true);
    // A fiscal session that was opened for nobody's visit would keep every guest from starting one.
    if (!dish || !dish->product() || !m_machine->isActive("MENU_BROWSING"))
        return m_data.onCheckDish(false);

    veskfp::OperationParams params;
    params.fiscalData = dishPosition(dish, 1).fiscalData;
    // The sale may still be waiting for its device.
    m_fiscalSession->whenIdle([this, dish, params, visit = m_visit] {
        if (visit != m_visit)
            return;
        m_fiscalSession->run(Purpose::Sale, m_sale.fiscalDevice, Operations::ValidateMark, params,
                             [this, dish, visit](const auto &result) {
                                 if (dish && visit == m_visit)
                                     m_data.onCheckDish(result.success && takesGoods());
                             });
    });
}

void Core::setLoyaltyScanMode()
{
    m_customer.identifierClear();
    const bool wantsCard
        = m_loyaltyMachine->isActive("loyalty.ui.configure") && m_customer.selectedType() == Customer::card;
    m_spy->update_scanMode(wantsCard ? ScanMode::Loyalty : ScanMode::Disabled);
}

void Core::onLoyaltyScanned(const QString &code)
{
    m_customer.set_identifier(cut(code, m_settings.firstCharErase(), m_settings.lastCharErase()));
    m_loyaltyMachine->submitEvent("loyalty.ui.login");
    m_spy->update_scanMode(ScanMode::Disabled);
}
