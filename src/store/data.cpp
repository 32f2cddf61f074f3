#include "data.h"

#include "offer.h"

Q_LOGGING_CATEGORY(ODA, "zet.objects.data", QtInfoMsg)

Data::Data(QObject *parent)
    : QObject(parent)
    , m_mainMenu(new ObjectListModel<GoodsGroup>(this, "name", "uuid"))
    , m_relatedGoods(new ObjectListModel<RelatedGood>(this, "name", "uuid"))
    , m_contentManager(new ContentManager(this))
    , m_basket(new Basket(this))
    , m_searchResults(new ObjectListModel<Good>(this, "name", "uuid"))
{
    qRegisterMetaType<MarkedDishError>();
    m_synchronized = true;
    installSuppliers();
    connect(m_basket, &Basket::localSumChanged, this, [this] { update_synchronized(false); });
    // A line that has left the basket is deleted soon, so no card may go on showing it.
    connect(m_basket, &Basket::countChanged, this, [this] {
        if (m_activeGood != m_goodForBasket && !m_basket->contains(m_activeGood))
            setActiveGood(nullptr);
    });
}

Good *Data::findGood(const QString &uuid) const
{
    return m_goodStorage.goods().value(uuid);
}

/// Lets classes that do not know the menu store find objects of the menu. The lookups stay installed for the rest of
/// the process and find nothing once the store is gone.
void Data::installSuppliers()
{
    static QPointer<const Data> store;
    store = this;
    static std::function<Good *(QString &)> good
        = [](const QString &uuid) { return store ? store->findGood(uuid) : nullptr; };
    static std::function<Dish *(QString &)> dish = [](QString &uuid) { return qobject_cast<Dish *>(good(uuid)); };
    static std::function<Package *(QString &)> package
        = [](QString &uuid) { return qobject_cast<Package *>(good(uuid)); };
    static std::function<GoodsGroup *(QString &)> category
        = [](const QString &uuid) { return store ? store->m_mainMenu->get(uuid) : nullptr; };
    static std::function<Tag *(QString &)> tag
        = [](const QString &uuid) { return store ? store->m_tagStorage.value(uuid).data() : nullptr; };

    ContentManager::setDishSupplier(&dish);
    ContentManager::setPackageSupplier(&package);
    ContentManager::setCategorySupplier(&category);
    ContentManager::setTagsSupplier(&tag);
    Offers::Offer::setGoodSupplier(&good);
    RelatedGood::setGoodSupplier(&good);
}

void Data::setActiveGood(Good *good)
{
    if (m_activeGood == good)
        return;
    m_activeGood = good;
    emit activeGoodChanged(good);
}

void Data::setPromoDish(Dish *dish)
{
    if (m_promoDish == dish)
        return;
    m_promoDish = dish;
    emit promoDishChanged(dish);
}

void Data::clearBasket()
{
    setActiveGood(nullptr);
    m_relatedGoods->clear(); // or the next guest buys what this one chose
    m_searchResults->clear();
    m_basket->clear();
}

void Data::resetUserSession()
{
    dropDishRequest();
    m_productStorage.clearCached();
}

void Data::setSettingsParam(const QString &key, const QVariant &value)
{
    if (key == QLatin1String("scanQuickAddMode"))
        m_scanQuickAddMode = SettingsEnums::ScanQuickAddMode(value.toInt());
}
