/*
 * Registers C++ classes and enumerations with QML by URI, version and name, which QML files must
 * import and spell exactly so. `registerQmlTypes` is the one way in: it does the enumerations,
 * then the classes, then lets `Timeline` add its own. It has to run before the first QML file that
 * uses these names is loaded, as `Screens` does. Whether QML may create a type, only name it or
 * only reach it through properties depends on the registering call chosen.
 */
#include "qmltypes.h"

#include "action.h"
#include "categorycontentitem.h"
#include "connectionstate.h"
#include "customer.h"
#include "data.h"
#include "groupmodifier.h"
#include "maintenancereason.h"
#include "mediafiles.h"
#include "modifier.h"
#include "paymenttoreturn.h"
#include "product.h"
#include "rules.h"
#include "settings.h"
#include "shownitemsmodel.h"
#include "theme.h"
#include "timeline.h"
#include "translator.h"
#include "variantlistmodel.h"

#include <QtQml>

static const char *const module = "kelvane.zet";

// `Holder` needs a static meta-object, whose enumerations QML then reaches through `name`. `kind`
// only fills the message that QML gives when somebody tries to create an object of that name.
template <class Holder> static void registerEnum(const char *name, const char *kind = "class")
{
    qmlRegisterUncreatableMetaObject(Holder::staticMetaObject, module, 1, 0, name,
                                     QStringLiteral("Enum %1, can't be instanciated !").arg(QLatin1String(kind)));
}

// QML can use the name for property types and enumeration values, but objects have to come from
// C++. The reason given for a refused creation is empty.
template <class T> static void registerUncreatable(const char *name)
{
    qmlRegisterUncreatableType<T>(module, 1, 0, name, {});
}

static void registerEnums()
{
    registerEnum<ConnectionState>("ConnectionState");
    registerEnum<MaintenanceReason>("MaintenanceReason");
    registerEnum<LoyaltyProvider>("LoyaltyProvider");
    registerEnum<ReceiptDeliveryType>("ReceiptDeliveryType");
    registerEnum<RequestCodeType>("RequestCodeType");
    registerEnum<AddingType>("AddingType");
    registerEnum<VisualType>("VisualType");
    registerEnum<ModifiersDisplayType>("ModifiersDisplayType");
    registerEnum<TagType>("TagType");
    registerEnum<TagDisplayType>("TagDisplayType");
    registerEnum<BehaviorFlags>("BehaviorFlags", "flags");
    registerEnum<MediaInfo::MediaType>("MediaType");
    registerEnum<MediaInfo::MediaRole>("MediaRole");
    registerEnum<AgeRestrictedGoodsSaleMode>("AgeRestrictedGoodsSaleMode");
    qmlRegisterUncreatableMetaObject(veskfp::veskfp_3::staticMetaObject, module, 1, 0, "MarkingType", {});
    // The name stands for the whole meta-object of `Data`, so each enumeration declared in it is
    // reached through "MarkedDishError".
    qmlRegisterUncreatableMetaObject(Data::staticMetaObject, module, 1, 0, "MarkedDishError", {});
}

static void registerClasses()
{
    // These two have a URI and version of their own, so a QML file needs a second import to name
    // them.
    qmlRegisterUncreatableType<ObjectListModelBase>("kelvane.zet.models", 2, 0, "ObjectListModel",
                                                    QStringLiteral("!!!"));
    qmlRegisterUncreatableType<VariantListModel>("kelvane.zet.models", 2, 0, "VariantListModel", QStringLiteral("!!!"));

    registerUncreatable<ProductSize>("ProductSize");
    registerUncreatable<ProductScale>("ProductScale");
    registerUncreatable<Product>("Product");
    registerUncreatable<GroupModifier>("GroupModifier");
    registerUncreatable<RelatedGood>("RelatedGood");
    registerUncreatable<Dish>("Dish");
    registerUncreatable<GoodsGroup>("GoodsGroup");
    registerUncreatable<Good>("Good");
    registerUncreatable<CategoryContentItem>("CategoryContentItem");
    registerUncreatable<Settings>("Settings");
    // Here the QML name differs from that of the class, as with "CppAction" and "CppPackage"
    // below. QML files know only the string.
    registerUncreatable<Modifier>("SimpleModifier");
    registerUncreatable<Action>("CppAction");
    registerUncreatable<Package>("CppPackage");
    // From here on QML can create the objects itself, so each class needs a constructor without
    // arguments.
    qmlRegisterType<Theme>(module, 1, 0, "Theme");
    qmlRegisterType<PaymentToReturn>(module, 1, 0, "PaymentToReturn");
    // Each instance of the template is a separate C++ type and needs its own registration and
    // name.
    qmlRegisterType<ObjectListModel<ProductSize>>(module, 1, 0, "ProductSizeModel");
    qmlRegisterType<ObjectListModel<Modifier>>(module, 1, 0, "ModifierModel");
    qmlRegisterType<ObjectListModel<GroupModifier>>(module, 1, 0, "GroupModifierModel");
    qmlRegisterType<ObjectListModel<Dish>>(module, 1, 0, "DishModel");
    qmlRegisterType<ObjectListModel<GoodsGroup>>(module, 1, 0, "GoodsGroupModel");
    qmlRegisterType<ObjectListModel<PaymentToReturn>>(module, 1, 0, "PaymentToReturnModel");
    qmlRegisterType<Basket>(module, 1, 0, "Basket");
    qmlRegisterType<ShownItemsModel>(module, 1, 0, "ShownItemsModel");
    // The callback runs when QML first uses the singleton, once for each engine. The engine then
    // owns the object and deletes it.
    qmlRegisterSingletonType<Rules>(module, 1, 0, "Rules", [](QQmlEngine *, QJSEngine *) { return new Rules; });
    qmlRegisterSingletonType<MediaFiles>(module, 1, 0, "MediaFiles",
                                         [](QQmlEngine *, QJSEngine *) { return new MediaFiles; });

    // Reached only through properties.
    qmlRegisterAnonymousType<ContentManager>(module, 1);
    qmlRegisterAnonymousType<Offers::OfferProgram>(module, 1);
    qmlRegisterAnonymousType<PackageGroup>(module, 1);
    // Makes the enumeration known to Qt's meta-type system, so its values can travel through
    // properties and queued signals.
    qRegisterMetaType<CategoryContentItem::ContentItemType>();
}

void registerQmlTypes()
{
    static bool registered = false;
    // Sets the flag and returns its former value in one step: the first call gets false and goes
    // on, later ones get true.
    if (std::exchange(registered, true))
        return;
    registerEnums();
    registerClasses();
    Timeline::registerTypes();
}
