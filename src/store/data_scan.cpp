/*
 * Takes a scanned barcode to the basket by one of two paths. A dish found in m_goodStorage is
 * handled at once by handleMenuDish(); any other code goes out with requestDish and comes back
 * through onGotRequestedDish() and onCheckDish(). m_dishRequestPending stands from the request to
 * its end, m_requestedDish from the answer to the check's result, and dropDishRequest() resets
 * both.
 */
#include "data.h"

void Data::handleGoodByBarcode(const QString &barcode)
{
    // Asked before the lookup, so even a dish of the menu has to wait while a request is open.
    if (m_dishRequestPending) {
        qCWarning(ODA, "Data::handleGoodByBarcode: Already handling another dish, try later");
        emit requestDishError(Busy);
        return;
    }
    if (const auto *dish = qobject_cast<const Dish *>(m_goodStorage.goodByBarcode(barcode))) {
        qCInfo(ODA) << "Vendor code" << barcode; // of any other it is not certain that it is no card's
        handleMenuDish(*dish);
        return;
    }
    // Set before the signal: a slot that answered during the emit would otherwise be ignored by
    // onGotRequestedDish().
    m_dishRequestPending = true;
    emit requestDish({{QStringLiteral("barcode"), barcode}});
}

void Data::handleMenuDish(const Dish &dish)
{
    using Mode = SettingsEnums::ScanQuickAddMode;

    if (!dish.isEnabled()) {
        emit requestDishError(NotAllowed);
        return;
    }
    if (dish.marked() == veskfp::MarkingType::Permissive) {
        emit requestDishError(WrongBarcodeScanned);
        return;
    }
    if ((m_scanQuickAddMode == Mode::Simple && dish.isSimple())
        || (m_scanQuickAddMode == Mode::Sufficient && dish.isSufficient())) {
        addGoodToBasket(dish.uuid());
        return;
    }
    // Whatever the quick-add mode does not cover becomes the active dish instead of going straight
    // to the basket.
    createGood(dish.uuid());
    emit activeDishCreated();
}

void Data::onGotRequestedDish(const QVariantMap &obj)
{
    if (!m_dishRequestPending || m_requestedDish) // the guest who scanned it has left, or it is the answer once more
        return;
    if (!parseProducts(obj.value(QStringLiteral("products")), true)) {
        onRequestDishError(GenericError);
        return;
    }
    QVariantMap map = obj.value(QStringLiteral("dish")).toMap();
    // The amount stands beside "dish" in the answer, not in it. If it is missing, an invalid
    // QVariant takes its place in the map.
    map[QStringLiteral("amount")] = obj.value(QStringLiteral("amount"));
    m_requestedDish = Dish::createFromRemoteProd(map, m_productStorage.productGetter(), this);
    if (!m_requestedDish->isValid()) {
        qCCritical(ODA, "Data::onGotRequestedDish: Remote dish is not valid (%s)",
                   qUtf8Printable(m_requestedDish->uuid()));
        onRequestDishError(GenericError);
        return;
    }
    if (!m_requestedDish->isEnabled()) {
        onRequestDishError(NotAllowed);
        return;
    }
    if (m_requestedDish->marked() != veskfp::MarkingType::Permissive) {
        // No outside check is needed here, so the dish takes the same way as one whose check
        // succeeded.
        onCheckDish(true);
        return;
    }

    m_requestedDish->markingCode = obj.value(QStringLiteral("dataMatrix")).toString();
    if (basketHasMarkingCode(m_requestedDish->markingCode))
        onRequestDishError(AlreadyInBasket);
    else
        emit checkDish(m_requestedDish);
}

bool Data::basketHasMarkingCode(const QString &code) const
{
    for (const Good *good : *m_basket) {
        const auto *dish = qobject_cast<const Dish *>(good);
        if (dish && dish->hasMarkingCode(code)) {
            qCCritical(ODA, "Data::onGotRequestedDish: Basket already contains dish with scanned dataMatrix (%s)",
                       qUtf8Printable(QString(code).remove(QChar(0x1D))));
            return true;
        }
    }
    return false;
}

void Data::onCheckDish(bool result)
{
    if (!m_requestedDish) // the guest who scanned it has left
        return;
    if (!result) {
        onRequestDishError(ValidationFailed);
        return;
    }
    // The basket gets a copy, as dropDishRequest() deletes the requested dish itself.
    m_basket->addGood(m_requestedDish->copy(nullptr));
    dropDishRequest();
}

void Data::onRequestDishError(Data::MarkedDishError err)
{
    // Dropped before the signal, so that a slot which scans again at once is not told Busy.
    dropDishRequest();
    emit requestDishError(err);
}

void Data::dropDishRequest()
{
    m_dishRequestPending = false;
    // Deleted later because this may run inside a slot of checkDish, whose sender still holds the
    // pointer. Cleared at once, so a late onCheckDish() finds nothing.
    if (m_requestedDish)
        m_requestedDish->deleteLater();
    m_requestedDish.clear();
}
