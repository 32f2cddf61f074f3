/*
 * Builds a menu dish from its map of values and answers questions about it, mostly by passing them
 * on to its product. Reading is a chain of steps that stops at the first refusal. Modifiers and
 * groups are wired to the dish as they are added, so a change in one of them reaches the dish's
 * sums and status through signals. Combos are only noted by uuid while reading; linkToRelatedGoods
 * resolves them once the other goods exist.
 */
#include "dish.h"

#include "groupmodifier.h"
#include "menuvalue.h"
#include "modifier.h"
#include "package.h"
#include "product.h"
#include "relatedgood.h"
#include "taghelper.h"

#include <algorithm>

Q_LOGGING_CATEGORY(ObjectsDish, "zet.objects.dish", QtWarningMsg)

Dish::Dish(QObject *parent)
    : Good(parent)
    , m_modifiers(new ObjectListModel<Modifier>(this, "name", "uuid"))
    , m_groupModifiers(new ObjectListModel<GroupModifier>(this, "name", "uuid"))
    , m_relatedPackages(new ObjectListModel<Package>(this, "name", "uuid"))
    , m_relatedGoods(new ObjectListModel<RelatedGood>(this, "name", "uuid"))
    , m_tags(new ObjectListModel<Tag>(this, "name", "uuid"))
    , m_icons(new ObjectListModel<Tag>(this, "name", "uuid"))
{
    // The connections form one chain: a new amount or price announces the local extras sum, then
    // the local sum, the sum and the extras sum. None of the links may lead back to an earlier
    // signal, or the emission would never end.
    connect(this, &Dish::amountChanged, this, &Dish::localExtrasSumChanged);
    connect(this, &Dish::priceChanged, this, &Dish::localExtrasSumChanged);
    connect(this, &Dish::localExtrasSumChanged, this, &Dish::localSumChanged);
    connect(this, &Dish::localSumChanged, this, &Dish::sumChanged);
    connect(this, &Dish::sumChanged, this, &Dish::extrasSumChanged);
    connect(this, &Dish::addedRemotelyChanged, this, &Dish::isSufficientChanged);
}

Dish::Dish(const QVariantMap &map, const ProductGetter &productGetter, QObject *parent)
    : Dish(parent)
{
    m_isValid = read(map, productGetter, false);
}

Dish *Dish::createFromRemoteProd(const QVariantMap &map, const ProductGetter &productGetter, QObject *parent)
{
    auto *dish = new Dish(parent);
    // The last argument makes the amount compulsory, which a menu dish is read without.
    dish->m_isValid = dish->read(map, productGetter, true);
    return dish;
}

static bool refuse(const char *field, const QString &uuid)
{
    qCCritical(ObjectsDish, "Bad value for Dish's %s (%s)", field, qUtf8Printable(uuid));
    return false;
}

bool Dish::read(const QVariantMap &map, const ProductGetter &productGetter, bool remote)
{
    if (!MenuValue::readFilled(map, QStringLiteral("id"), m_uuid)) {
        qCCritical(ObjectsDish, "Bad value for Dish's id");
        return false;
    }
    // The order matters: readProduct has to stay before the modifiers and groups, which take
    // m_scale from it, and before readTags, which dereferences m_product.
    const bool accepted = readBehavior(map) && readProduct(productGetter) && (!remote || readAmount(map))
        && readModifiers(map, productGetter) && readGroupModifiers(map, productGetter) && readTags(map)
        && readRelatedGoods(map) && readRelatedPackages(map);
    if (accepted) {
        // The options get their size only after all groups and modifiers are in, and the status is
        // worked out last, from the finished dish. A refused dish skips both.
        giveSizeToOptions();
        updateDishStatus();
    }
    return accepted;
}

bool Dish::readBehavior(const QVariantMap &map)
{
    QString displayType;
    if (!MenuValue::read(map, QStringLiteral("modifiersDisplayType"), displayType))
        return refuse("modifiersDisplayType", m_uuid);
    // An unknown display type refuses the whole dish, whereas an unknown behaviour flag below is
    // merely skipped by fromList.
    const auto type = ModifiersDisplayType::fromString(displayType);
    if (!type) {
        qCCritical(ObjectsDish, "Undefined value for Dish's modifiersDisplayType (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    m_modifiersDisplayType = *type;

    QVariantList flags;
    if (!MenuValue::read(map, QStringLiteral("behaviorFlags"), flags)) {
        qCCritical(ObjectsDish, "Bad value for Dish's behaviorFlags");
        return false;
    }
    m_behaviorFlags = BehaviorFlags::fromList(flags);
    return true;
}

bool Dish::readProduct(const ProductGetter &productGetter)
{
    const QPointer<Product> product = productGetter(m_uuid);
    if (!product) {
        qCCritical(ObjectsDish, "Product for Dish not found (%s)", qUtf8Printable(m_uuid));
        return false;
    }
    if (!product->isValid()) {
        qCCritical(ObjectsDish, "Will not create Dish from invalid product");
        return false;
    }
    setProduct(product);
    // The dish gets a scale object of its own, because the chosen size belongs to this dish and
    // not to the product. For a product without one, m_scale stays null.
    if (product->scale())
        setScale(new ProductScale(*product->scale(), this, false));
    return true;
}

bool Dish::readAmount(const QVariantMap &map)
{
    const QVariant amount = map.value(QStringLiteral("amount"));
    if (amount.userType() != QMetaType::Double && amount.userType() != QMetaType::LongLong) {
        qCCritical(ObjectsDish, "'amount' value is invalid for remote Dish withproduct uuid %s",
                   qUtf8Printable(sourceUuid()));
        return false;
    }
    m_amount = amount.toDouble();
    return true;
}

struct ItemTexts {
    const char *list;
    const char *element;
    const char *item;
};

/// Reads the objects of a list with `create`, up to the first bad one.
template <class Item, class Create>
static bool readItems(const QVariantMap &map, const QString &key, const ItemTexts &texts, const QString &uuid,
                      QList<Item *> &items, Create create)
{
    QVariantList elements;
    if (!MenuValue::read(map, key, elements))
        return refuse(texts.list, uuid);
    for (const QVariant &element : std::as_const(elements)) {
        if (element.type() != QVariant::Map)
            return refuse(texts.element, uuid);
        // The callback must return a new object, never null, because it is asked for its validity
        // at once. A bad one is deleted here; those made before it stay in the list, so after a
        // refusal it may hold a good beginning, for example two items when the third of five is
        // bad.
        Item *item = create(element.toMap());
        if (!item->isValid()) {
            delete item;
            qCCritical(ObjectsDish, "Could not create %s for dish (%s), halting", texts.item, qUtf8Printable(uuid));
            return false;
        }
        items.append(item);
    }
    return true;
}

// Sorts by the items' own operator<. The sort is stable, so items that compare equal keep the
// order in which the menu lists them.
template <class Item> static void sortByValue(QList<Item *> &items)
{
    std::stable_sort(items.begin(), items.end(), [](const Item *a, const Item *b) { return *a < *b; });
}

bool Dish::readModifiers(const QVariantMap &map, const ProductGetter &productGetter)
{
    QList<Modifier *> modifiers;
    const bool accepted = readItems(
        map, QStringLiteral("simpleModifiers"), {"SimpleModifiers", "SimpleModifiers element", "Modifier"}, m_uuid,
        modifiers, [&](const QVariantMap &element) { return new Modifier(element, productGetter, true, this); });
    if (!accepted)
        return false;
    sortByValue(modifiers);
    for (Modifier *modifier : std::as_const(modifiers))
        addModifier(modifier);
    return true;
}

bool Dish::readGroupModifiers(const QVariantMap &map, const ProductGetter &productGetter)
{
    QList<GroupModifier *> groups;
    const bool accepted = readItems(
        map, QStringLiteral("groupModifiers"), {"Items", "Items element", "GroupModifier"}, m_uuid, groups,
        [&](const QVariantMap &element) { return new GroupModifier(element, productGetter, m_scale, this); });
    if (!accepted)
        return false;
    sortByValue(groups);
    for (GroupModifier *group : std::as_const(groups)) {
        // The groups hand their translations over to the dish, which keeps them in one collection.
        m_translations += group->takeTranslations();
        addGroupModifier(group);
    }
    return true;
}

bool Dish::readTags(const QVariantMap &map)
{
    QVariantList tags;
    if (!MenuValue::read(map, QStringLiteral("tags"), tags))
        return refuse("tag", m_uuid);
    if (!TagHelper::fillTagModels(m_tags, m_icons, tags, m_uuid))
        return false;
    TagHelper::addProductTags(m_tags, m_icons, *m_product, ObjectsDish, "Dish", m_uuid);
    return true;
}

// The lists keep the order of the menu; unlike modifiers they are not sorted.
bool Dish::readRelatedGoods(const QVariantMap &map)
{
    QList<RelatedGood *> lists;
    const bool accepted
        = readItems(map, QStringLiteral("relatedGoods"), {"Related goods", "Related goods item", "Related good"},
                    m_uuid, lists, [this](const QVariantMap &element) { return new RelatedGood(element, this); });
    m_relatedGoods->append(lists);
    return accepted;
}

bool Dish::readRelatedPackages(const QVariantMap &map)
{
    QVariantList uuids;
    if (!MenuValue::read(map, QStringLiteral("comboSpecification"), uuids))
        return refuse("Related combos", m_uuid);
    for (const QVariant &uuid : std::as_const(uuids)) {
        if (uuid.type() != QVariant::String)
            return refuse("Related package item", m_uuid);
        m_relatedPackageUuids.append(uuid.toString());
    }
    return true;
}

void Dish::linkToRelatedGoods(const QHash<QString, QPointer<Good>> &goods)
{
    for (RelatedGood *list : *m_relatedGoods)
        list->linkToRelatedGoods();
    // Combos found by an earlier call, or taken over by a copy, must not be listed twice.
    if (!m_relatedPackages->isEmpty())
        return;

    QList<Package *> packages;
    // Taking the uuids out of the member means that each is looked up, and a missing one reported,
    // only once.
    const QStringList uuids = std::exchange(m_relatedPackageUuids, {});
    for (const QString &uuid : uuids) {
        const auto good = goods.constFind(uuid);
        if (good == goods.cend()) {
            qCCritical(ObjectsDish,
                       "Dish::linkToRelatedGoods: No related package found for dish (%s), related package uuid: %s",
                       qUtf8Printable(sourceUuid()), qUtf8Printable(uuid));
        } else if (auto *package = qobject_cast<Package *>(good->data())) {
            packages.append(package);
        } else {
            // This branch also catches an entry whose good has since been deleted, as qobject_cast
            // turns a null pointer into null.
            qCCritical(ObjectsDish, "Dish::linkToRelatedGoods: Related package for dish (%s) is not a package (%s)",
                       qUtf8Printable(sourceUuid()), qUtf8Printable(uuid));
        }
    }
    // The dearest combo comes first by its price at this moment; a later change of price does not
    // sort the list again.
    std::sort(packages.begin(), packages.end(),
              [](const Package *a, const Package *b) { return a->price() > b->price(); });
    m_relatedPackages->append(packages);
}

void Dish::setProduct(Product *product)
{
    m_product = product;
    // When the product goes on or off sale, the status of the dish is decided anew. Copies come
    // through here as well, so each follows the product by itself.
    if (product)
        connect(product, &Product::isEnabledChanged, this, &Dish::updateDishStatus);
}

// Expects a scale that is not null. A new active size can change the picture, the price and
// whether the choice is sufficient; priceChanged in turn sets off the chain of sums from the
// constructor.
void Dish::setScale(ProductScale *scale)
{
    m_scale = scale;
    connect(scale, &ProductScale::activeSizeChanged, this, &Dish::imageIdChanged);
    connect(scale, &ProductScale::activeSizeChanged, this, &Dish::priceChanged);
    connect(scale, &ProductScale::activeSizeChanged, this, &Dish::isSufficientChanged);
    m_hiddenFlag = scale->hidden(); // so that the screens hear when a size appears
    emit scaleChanged(scale);
}

void Dish::addModifier(Modifier *modifier)
{
    m_modifiers->append(modifier);
    // The scale has to be set by now, since this call ties the modifier to it; it is null for a
    // dish without sizes.
    modifier->followSizes(m_scale);

    // sumChanged reports just the extras sum, while localSumChanged enters the chain from the
    // constructor and so reaches the total sums as well.
    connect(modifier, &Modifier::sumChanged, this, &Dish::extrasSumChanged);
    connect(modifier, &Modifier::localSumChanged, this, &Dish::localExtrasSumChanged);
    connect(modifier, &Modifier::availabilityChanged, this, &Dish::updateDishStatus);
}

void Dish::addGroupModifier(GroupModifier *group)
{
    m_groupModifiers->append(group);
    if (group->scale())
        group->scale()->followChoice(*m_scale);

    connect(group, &GroupModifier::sumChanged, this, &Dish::extrasSumChanged);
    connect(group, &GroupModifier::localSumChanged, this, &Dish::localExtrasSumChanged);
    connect(group, &GroupModifier::isSufficientChanged, this, &Dish::isSufficientChanged);
    connect(group, &GroupModifier::minPriceChanged, this, &Dish::updateDishStatus);
}

double Dish::foodValueFat() const
{
    return valueOf(m_product, &Product::foodValueFat);
}

double Dish::foodValueProtein() const
{
    return valueOf(m_product, &Product::foodValueProtein);
}

double Dish::foodValueCarbohydrate() const
{
    return valueOf(m_product, &Product::foodValueCarbohydrate);
}

double Dish::foodValueCaloricity() const
{
    return valueOf(m_product, &Product::foodValueCaloricity);
}

QString Dish::number() const
{
    return valueOf(m_product, &Product::number);
}

QString Dish::units() const
{
    return valueOf(m_product, &Product::units);
}

double Dish::taxPercent() const
{
    return valueOf(m_product, &Product::taxPercent);
}

bool Dish::prohibitedToMinors() const
{
    return valueOf(m_product, &Product::prohibitedToMinors);
}

/// Scanners and the back office do not agree on whether the separators between the fields are a part of the code.
bool Dish::hasMarkingCode(QString code) const
{
    const QChar separator(0x1D);
    // Both sides are stripped on copies, so markingCode keeps its separators. With | for the
    // separator, "01|21" and "0121" count as the same code.
    return QString(markingCode).remove(separator) == code.remove(separator);
}

veskfp::MarkingType Dish::marked() const
{
    return valueOf(m_product, &Product::marked);
}

QString Dish::gtin() const
{
    return valueOf(m_product, &Product::gtin);
}

QString Dish::name() const
{
    return valueOf(m_product, &Product::name);
}

QString Dish::defaultName() const
{
    return valueOf(m_product, &Product::defaultName);
}

QString Dish::description() const
{
    return valueOf(m_product, &Product::description);
}

QStringList Dish::barcodes() const
{
    return valueOf(m_product, &Product::barcodes);
}

QString Dish::imageId() const
{
    const ProductSize *size = m_scale ? m_scale->activeSize() : nullptr;
    // A size's picture wins only if it is its own and not empty; otherwise the dish's picture is
    // used.
    const bool sizeHasImage = size && !size->hasDefaultImage() && !size->imageId().isEmpty();
    return sizeHasImage ? size->imageId() : defaultImageId();
}

QString Dish::defaultImageId() const
{
    return valueOf(m_product, &Product::imageId);
}

bool Dish::hasDefaultImage() const
{
    return !m_product || m_product->hasDefaultImage();
}

QString Dish::sourceUuid() const
{
    return m_product ? m_product->uuid() : QString();
}

bool Dish::hasModifiers() const
{
    return !m_modifiers->isEmpty() || !m_groupModifiers->isEmpty();
}

bool Dish::hasSizes() const
{
    // A scale with a single size leaves nothing to choose and counts as no sizes, though m_scale
    // is not null then.
    return m_scale && m_scale->productSizes()->count() > 1;
}

bool Dish::isSimple() const
{
    return !hasModifiers() && !hasSizes();
}
