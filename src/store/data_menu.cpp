/*
 * Builds the menu store from the menu object, whether it comes from the back office or from the
 * backup file. fromIikoJson() compares hashes: a menu that is already loaded only refreshes which
 * products may be sold, while another one empties the store and is parsed anew. Parsing runs from
 * tags and products through dishes and packages to categories, since the later parts look up the
 * earlier ones in the storages. The first bad element ends it with dataConsideredInvalid, and
 * isMenuReady stays false.
 */
#include "data.h"

#include "menuvalue.h"
#include "wholefile.h"

#include <QFile>
#include <QJsonDocument>

#include <algorithm>
#include <memory>

// The keys of the menu object.
static const QString MENU_JSON_TAGS_LIST_KEY = QStringLiteral("tagsList");
static const QString MENU_JSON_PRODUCTS_KEY = QStringLiteral("products");
static const QString MENU_JSON_DISHES_KEY = QStringLiteral("dishes");
static const QString MENU_JSON_PACKAGES_KEY = QStringLiteral("dishPackages");
static const QString MENU_JSON_GROUPS_KEY = QStringLiteral("groups");
static const QString MENU_JSON_PROMO_DISH_KEY = QStringLiteral("promoDish");

// A file that cannot be opened changes nothing and emits neither signal. Text that is not JSON
// becomes an empty object, which parseTagsList() refuses because it has no list.
void Data::loadCached()
{
    QFile file(backupPath);
    if (file.open(QIODevice::ReadOnly))
        fromIikoJson(QJsonDocument::fromJson(file.readAll()).object());
}

static void backupMenu(const QByteArray &text)
{
    QString error;
    if (!writeWholeFile(Data::backupPath, text, Readers::All, &error))
        qCWarning(ODA, "Data::backupMenu: %s", qUtf8Printable(error));
}

void Data::fromIikoJson(const QJsonObject &data)
{
    const QByteArray text = QJsonDocument(data).toJson();
    // QJsonObject keeps its keys sorted, so the order in which they were sent does not change the
    // hash.
    const uint hash = qHash(text); // that of the object takes null and an empty text for the same
    // Without the check of m_isMenuReady, a menu that was refused would count as loaded when it is
    // sent again, for its hash is stored before the parse.
    if (m_isMenuReady && hash == m_menuHash) {
        qCInfo(ODA, "New menu data hash matches the old one, no need for further processing");
        takeOverAvailability(data);
    } else {
        // Goes out before the old goods do, and stays false if the parse fails.
        update_isMenuReady(false);
        m_menuHash = hash;
        backupMenu(text);
        clearPreviousData();
        if (!parseMenu(data.toVariantMap()))
            return;
        registerDishesForSearch();
        // The start page finds its dishes, packages and categories through the suppliers, which
        // search this store, so it has to wait for the whole menu.
        loadStartPage();
        // Only now is every good stored; a dish may be related to one that was parsed after it.
        for (const QPointer<Good> &good : m_goodStorage.goods()) {
            if (auto *dish = qobject_cast<Dish *>(good))
                dish->linkToRelatedGoods(m_goodStorage.goods());
        }
    }
    // Reached by both branches, so a menu that is sent again also asks for its pictures again.
    requestImages();
    update_isMenuReady(true);
    emit dataConsideredValid();
}

/// Changes of the stop list are missed while the link is down.
void Data::takeOverAvailability(const QJsonObject &data)
{
    const QJsonArray products = data.value(MENU_JSON_PRODUCTS_KEY).toArray();
    // With "a" allowed and then "a" not allowed, going backwards sets false first and true last,
    // so the first entry wins.
    for (int i = products.size() - 1; i >= 0; --i) { // of several with one id, the first counts
        const QJsonObject map = products[i].toObject();
        // A missing `allowedForSale` reads as false and takes the product off sale.
        if (const auto product = m_productStorage.value(map.value(QLatin1String("id")).toString()))
            product->changeEnabled(map.value(QLatin1String("allowedForSale")).toBool());
    }
}

// Without a readable file loadData() gets an empty map, and the page stays empty as
// clearPreviousData() left it.
void Data::loadStartPage()
{
    QFile file(contentPath);
    const QByteArray text = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    m_contentManager->loadData(QJsonDocument::fromJson(text).object().toVariantMap());
}

/// Empties the lists of goods at once. Otherwise the goods leave them one by one as they are deleted, and whatever
/// shows a list has to follow each time.
static void emptyCategories(const ObjectListModel<GoodsGroup> &categories)
{
    for (const GoodsGroup *category : categories) {
        category->goods()->clear();
        emptyCategories(*category->childGroups());
    }
}

// Runs before each new parse. The storages must be empty by then, or the ids of the old menu would
// clash with the same ids in the new one.
void Data::clearPreviousData()
{
    m_contentManager->clear();
    // A QPointer whose object is deleted turns null without a signal, so both properties are reset
    // while their goods still exist.
    setActiveGood(nullptr);
    setPromoDish(nullptr);
    dropDishRequest();
    m_searchResults->clear();
    m_basket->clear();
    m_relatedGoods->clear();
    // Has to come before the main menu is cleared, since the categories are reached through it.
    emptyCategories(*m_mainMenu);
    m_mainMenu->clear();
    // The draft is a copy that belongs to this object, so clearing the storage would not remove
    // it.
    if (m_goodForBasket)
        m_goodForBasket->deleteLater();
    // The reverse of the parse order: goods are built from products and therefore go first.
    m_goodStorage.clear();
    m_productStorage.clear();
    m_tagStorage.clear();
    emit forgetTranslations();
}

// The order matters, and && stops at the first part that fails: dishes and packages look up
// products, while packages, categories and the promo dish look up goods stored before them.
bool Data::parseMenu(const QVariantMap &menu)
{
    return parseTagsList(menu.value(MENU_JSON_TAGS_LIST_KEY))
        && parseProducts(menu.value(MENU_JSON_PRODUCTS_KEY), false) && parseDishes(menu.value(MENU_JSON_DISHES_KEY))
        && parsePackages(menu.value(MENU_JSON_PACKAGES_KEY)) && parseMenuHierarchy(menu.value(MENU_JSON_GROUPS_KEY))
        && parsePromoDish(menu.value(MENU_JSON_PROMO_DISH_KEY));
}

/// Always false, like the following two. The reason is logged already.
bool Data::fail(const QString &reason)
{
    emit dataConsideredInvalid(reason);
    return false;
}

bool Data::refuse(const QString &reason)
{
    qCCritical(ODA, "Data::fromIikoJson: %s", qUtf8Printable(reason));
    return fail(reason);
}

// For example, kind "Dish" and id "42" give "Dish is invalid (id: 42)". An entity may be invalid
// just because its id is missing, hence the substitute text.
bool Data::refuse(const char *kind, const Entity &entity)
{
    const QString uuid = entity.uuid().isEmpty() ? QStringLiteral("(bad uuid value)") : entity.uuid();
    return refuse(QStringLiteral("%1 is invalid (id: %2)").arg(QLatin1String(kind), uuid));
}

// clearPreviousData() has emitted forgetTranslations before the first of these, so the new texts
// are not dropped with the old.
void Data::publishTranslations(Translatable &item)
{
    const QList<Translatable::TranslationData> translations = item.takeTranslations();
    for (const auto &data : translations)
        emit storeTranslation(data.context, data.sourceText, data.disambiguation, data.text, data.translationId);
}

bool Data::parseTagsList(const QVariant &value)
{
    if (value.type() != QVariant::List)
        return refuse(QStringLiteral("tagsList is not a list"));
    const QVariantList list = value.toList();
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return refuse(QStringLiteral("Tag Data element is not a map"));
        auto tag = std::make_unique<Tag>(element.toMap(), nullptr);
        if (!tag->isValid())
            return refuse("Tag", *tag);
        publishTranslations(*tag);
        // The unique_ptr lets go only after the storage has accepted the tag; on a refusal it
        // deletes the tag.
        if (!m_tagStorage.insert(tag->uuid(), tag.get()))
            return fail(m_tagStorage.lastError());
        (void)tag.release();
    }
    return true;
}

bool Data::parseProducts(const QVariant &value, bool cached)
{
    if (value.type() != QVariant::List)
        return refuse(QStringLiteral("Products content is not a list"));
    const QVariantList list = value.toList();
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return refuse(QStringLiteral("Product content is not a map"));
        auto product = std::make_unique<Product>(element.toMap(), nullptr);
        if (!product->isValid())
            return refuse("Product", *product);
        publishTranslations(*product);
        // Unlike with tags and goods, a refused insert does not end the load: the product is
        // deleted and the next one follows.
        if (m_productStorage.insert(product->uuid(), product.get(), cached))
            (void)product.release();
    }
    return true;
}

bool Data::parseDishes(const QVariant &value)
{
    if (value.type() != QVariant::List)
        return refuse(QStringLiteral("dishes content is not a list"));
    const QVariantList list = value.toList();
    for (const QVariant &element : list) {
        // An element that is not a map becomes an empty map here, and the verdict is left to
        // isValid().
        auto dish = std::make_unique<Dish>(element.toMap(), m_productStorage.productGetter(), nullptr);
        if (!dish->isValid())
            return refuse("Dish", *dish);
        if (!m_goodStorage.insert(dish->uuid(), dish.get()))
            return fail(m_goodStorage.lastError());
        publishTranslations(*dish.release());
    }
    return true;
}

bool Data::parsePackages(const QVariant &value)
{
    if (value.type() != QVariant::List)
        return refuse(QStringLiteral("dishPackages is not a list"));
    const QVariantList list = value.toList();
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return refuse(QStringLiteral("dishPackages element is not a map"));
        auto package = std::make_unique<Package>(element.toMap(), m_productStorage.productGetter(),
                                                 m_goodStorage.goods(), nullptr);
        if (!package->isValid())
            return refuse("Package", *package);
        // Dishes and packages share one storage, so this also refuses a package with the id of a
        // dish. It comes before the translations, so none are published for a duplicate.
        if (m_goodStorage.goods().contains(package->uuid()))
            return refuse(QStringLiteral("Got package with duplicate id: %1").arg(package->uuid()));
        publishTranslations(*package);
        if (!m_goodStorage.insert(package->uuid(), package.get())) {
            qCCritical(ODA, "WTF This could not happen");
            return fail(m_goodStorage.lastError());
        }
        (void)package.release();
    }
    return true;
}

bool Data::parseMenuHierarchy(const QVariant &value)
{
    if (value.type() != QVariant::List)
        return refuse(QStringLiteral("groups is not a list"));
    // Holds the categories until all are read. If one is refused, those before it are deleted and
    // the main menu stays empty.
    std::vector<std::unique_ptr<GoodsGroup>> groups;
    const QVariantList list = value.toList();
    for (const QVariant &element : list) {
        if (element.type() != QVariant::Map)
            return refuse(QStringLiteral("groups element is not a map"));
        auto group = std::make_unique<GoodsGroup>(element.toMap(), m_goodStorage.goods(), nullptr);
        if (!group->isValid())
            return refuse(QStringLiteral("group is not valid"));
        // Skipped and deleted without making the menu invalid.
        if (group->isEmpty()) {
            qCWarning(ODA, "Data::fromIikoJson: group '%s' is empty", qUtf8Printable(group->uuid()));
            continue;
        }
        publishTranslations(*group);
        groups.push_back(std::move(group));
    }

    QList<GoodsGroup *> menu;
    for (auto &group : groups)
        menu.append(group.release());
    // Made from the list before it is appended, so it does not contain itself. Its place in the
    // menu is left to the sort.
    if (m_universalGroupEnabled)
        menu.append(GoodsGroup::createUniversalGroup(menu));
    // Stable, so categories that GoodsGroup::comp ranks equal keep the order in which they were
    // sent.
    std::stable_sort(menu.begin(), menu.end(), GoodsGroup::comp);
    m_mainMenu->append(menu);
    return true;
}

bool Data::parsePromoDish(const QVariant &value)
{
    // A menu may do without a promo dish; clearPreviousData() has already reset the former one.
    if (MenuValue::isNull(value))
        return true;
    if (value.type() != QVariant::String)
        return refuse(QStringLiteral("promoDish data is neither null nor a string"));
    const QString uuid = value.toString();
    const auto good = m_goodStorage.goods().constFind(uuid);
    if (good == m_goodStorage.goods().cend()) {
        const QString reason = QStringLiteral("Could not find dish with uuid %1 for promoDish").arg(uuid);
        // Logged as a warning and so not passed to refuse(), yet the menu is still declared
        // invalid.
        qCWarning(ODA, "Data::fromIikoJson:  %s", qUtf8Printable(reason));
        return fail(reason);
    }
    // The storage holds QPointers, so an entry can outlast its good.
    if (!*good)
        return refuse(QStringLiteral("goodStorage has invalid good pointer (uuid %1)").arg(uuid));
    // The id may belong to a package, which is stored among the same goods.
    auto *dish = qobject_cast<Dish *>(*good);
    if (!dish)
        return refuse(QStringLiteral("promoDish is not a Dish (uuid %1)").arg(uuid));
    setPromoDish(dish);
    return true;
}

void Data::setUniversalGroup(bool enabled)
{
    if (m_universalGroupEnabled == enabled)
        return;
    m_universalGroupEnabled = enabled;
    // Serves a menu that is already loaded; a later one gets its universal group in
    // parseMenuHierarchy(). The check above keeps a repeated call from adding a second.
    if (enabled)
        m_mainMenu->prepend(GoodsGroup::createUniversalGroup(m_mainMenu->toList()));
}
