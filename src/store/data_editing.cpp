/*
 * Carries a good from the menu to the card and on into the basket. createGood() and
 * createPackageFromBasketDish() make a draft, held in m_goodForBasket and shown as the active
 * good; the basket gets copies of it, so the draft itself never becomes a line. editGood() makes a
 * line of the basket the active good instead, and draftIsActive() then turns away the calls that
 * need the draft. Recommended goods wait in m_relatedGoods until moveToBasketOnlyRelated() takes
 * over the chosen ones.
 */
#include "data.h"

#include <memory>

/// The draft that the card shows; the former one goes.
void Data::setDraft(Good *good)
{
    // deleteLater() waits for the event loop, so the former draft still exists while
    // activeGoodChanged is emitted.
    if (m_goodForBasket)
        m_goodForBasket->deleteLater();
    // Comes before setActiveGood(): the handler of Basket::countChanged spares an active good
    // outside the basket only while it is also m_goodForBasket.
    m_goodForBasket = good;
    good->setParent(this); // QML would collect an object without parent
    good->setAmount(1);
    setActiveGood(good);
    // A caller that wants the recommendations of the new good must fill the list after setDraft(),
    // as createGood() does.
    m_relatedGoods->clear();
}

// Appends copies without clearing m_relatedGoods, so callers empty it first. A package adds
// nothing.
void Data::takeOverRelatedGoods(const Good *good)
{
    const auto *dish = qobject_cast<const Dish *>(good);
    if (!dish)
        return;
    for (const RelatedGood *list : *dish->relatedGoods())
        m_relatedGoods->append(new RelatedGood(*list, nullptr));
}

bool Data::createGood(const QString &goodUuid)
{
    Good *good = aNewGood(goodUuid);
    if (!good) {
        qCCritical(ODA, "Data::createGood: Could not create good");
        return false;
    }
    setDraft(good);
    takeOverRelatedGoods(good);
    return true;
}

void Data::addGoodToBasket(const QString &goodUuid)
{
    Good *good = aNewGood(goodUuid);
    if (!good) {
        qCWarning(ODA, "Data::addGoodToBasket: Could not find good with uuid %s", qUtf8Printable(goodUuid));
        return;
    }
    if (!good->isSufficient()) {
        qCWarning(ODA, "Data::addGoodToBasket: Would not add insufficient good to basket (uuid %s)",
                  qUtf8Printable(goodUuid));
        // Nobody owns the copy before the basket has it.
        delete good;
        return;
    }
    good->setAmount(1);
    m_basket->addGood(good);
    qCInfo(ODA, "Data::addGoodToBasket: Successfully added good to basket (uuid: %s)", qUtf8Printable(goodUuid));
}

/// Whether the card shows the draft. While it shows a line of the basket, there is nothing to add.
bool Data::draftIsActive(const char *caller) const
{
    if (!m_goodForBasket) {
        qCWarning(ODA, "Data::%s: No valid good in goodForBasket", caller);
        return false;
    }
    if (m_goodForBasket != m_activeGood) {
        qCWarning(ODA, "Data::%s: goodForBasket is not activeGood", caller);
        return false;
    }
    return true;
}

void Data::moveToBasket()
{
    if (!draftIsActive("moveToBasket"))
        return;
    if (!m_goodForBasket->isSufficient()) {
        qCWarning(ODA, "Data::moveToBasket: goodForBasket is not sufficient");
        return;
    }
    // The draft stays on the card, so a second call adds a second copy, but no recommended goods:
    // their list is empty by then.
    m_basket->addGood(m_goodForBasket->copy(nullptr));
    moveToBasketOnlyRelated();
}

// Asks for no draft, so it also works while the card shows a line of the basket. Of goods with the
// amounts 0, 2 and 1, two are copied into the basket.
void Data::moveToBasketOnlyRelated()
{
    QList<Good *> chosen;
    for (const RelatedGood *list : *m_relatedGoods) {
        for (const Good *good : *list->goods()) {
            if (good->amount() > 0)
                chosen.append(good->copy(nullptr));
        }
    }
    m_relatedGoods->clear();
    for (Good *good : std::as_const(chosen))
        m_basket->addGood(good);
}

void Data::replaceBasketGoodWithActiveGood(const QString &goodUuid)
{
    if (!draftIsActive("replaceBasketGoodWithActiveGood"))
        return;
    Good *good = m_goodForBasket->copy(nullptr);
    m_basket->replaceGood(good, goodUuid);
    if (!good->parent()) // the line has left the basket meanwhile
        delete good;
    moveToBasketOnlyRelated();
}

void Data::editGood(const QString &goodUuid)
{
    Good *good = m_basket->get(goodUuid);
    if (!good) {
        qCWarning(ODA, "Data::editGood: Could not find good in basket with uuid %s", qUtf8Printable(goodUuid));
        return;
    }
    setActiveGood(good);
    good->saveState();
    if (qobject_cast<Dish *>(good)) {
        m_relatedGoods->clear();
        qCWarning(ODA, "Attempt to get related goods (edit)");
        takeOverRelatedGoods(good);
    }
}

void Data::cloneBasketGood(const QString &uuid)
{
    if (const Good *good = m_basket->get(uuid))
        m_basket->addGood(good->copy(nullptr));
    else
        qCWarning(ODA, "Basket does not contain good with uuid %s", qUtf8Printable(uuid));
}

bool Data::createPackageFromBasketDish(const QString &dishUuid, const QString &packageUuid)
{
    // Hides Data::refuse(), which would declare the whole menu invalid.
    const auto refuse = [](const char *reason) {
        qCCritical(ODA, "Data::createPackageFromBasketDish: %s", reason);
        return false;
    };
    const Good *good = m_basket->get(dishUuid);
    if (!good)
        return refuse("Could not find Good in Basket");
    const auto *dish = qobject_cast<const Dish *>(good);
    if (!dish)
        return refuse("Source Good is not a Dish");
    const Package *menuPackage = dish->relatedPackages()->get(packageUuid);
    if (!menuPackage)
        return refuse("Could not find target Package");
    if (!menuPackage->isEnabled())
        return refuse("Target Package is not allowed for sale");
    // Deleted on its own if the dish does not fit; the former draft and the active good then stay
    // as they were.
    auto package = std::make_unique<Package>(*menuPackage, nullptr);
    if (!package->preconfigureWithDish(dish))
        return refuse("Could not preconfigure target Package with source Dish");
    setDraft(package.release());
    return true;
}
