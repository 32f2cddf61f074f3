/*
 * Fills a payment type from a map and holds the table of presets built the same way. Plain fields
 * are taken as they come, and a missing key gives an empty string, 0 or false. Only the two enum
 * fields are checked, by readKinds(), whose answer becomes isValid. Whoever looks up a type should
 * therefore check isValid before using the rest.
 */
#include "paymenttype.h"

#include "enumholder.h"

// Goes through the same reading with an empty map: readKinds() finds no payment method, logs that
// and leaves isValid false.
PaymentType::PaymentType()
    : PaymentType(QVariantMap())
{
}

// Members are initialised in the order of their declaration. isValid has to stay declared after
// paymentMethodType and authInputType, because readKinds() writes to both: declared earlier, it
// would have its results overwritten by their default values. The timeout is not read from the map
// and stays 0.
PaymentType::PaymentType(const QVariantMap &map)
    : name(map.value(QStringLiteral("name")).toString())
    , order(map.value(QStringLiteral("order")).toInt())
    , externalKey(map.value(QStringLiteral("externalKey")).toString())
    , allowCombining(map.value(QStringLiteral("allowCombining")).toBool())
    , printName(map.value(QStringLiteral("printName")).toString())
    , requiresLoyalty(map.value(QStringLiteral("requiresLoyalty")).toBool())
    , hasAuth(map.value(QStringLiteral("hasAuth")).toBool())
    , hasConf(map.value(QStringLiteral("hasConf")).toBool())
    , isFiscal(map.value(QStringLiteral("isFiscal")).toBool())
    , isDefault(map.value(QStringLiteral("isDefault")).toBool())
    , isValid(readKinds(map))
{
}

bool PaymentType::readKinds(const QVariantMap &map)
{
    const QString method = map.value(QStringLiteral("paymentMethodType")).toString();
    const auto knownMethod = enumFromName<PaymentMethodType>(method);
    if (!knownMethod) {
        qCritical("PaymentType::paymentMethodType Unknown payment method type: '%s'. Candidates are: %s",
                  qUtf8Printable(method), qUtf8Printable(enumNames(QMetaEnum::fromType<PaymentMethodType>())));
        return false;
    }
    paymentMethodType = *knownMethod;

    const QString input = map.value(QStringLiteral("authInputType")).toString();
    const auto knownInput = enumFromName<AuthInputType>(input);
    // Unlike the payment method, the input type may be missing or empty and then means NoInput.
    // Only a text that names no known type makes the payment type invalid.
    if (!knownInput && !input.isEmpty()) {
        qCritical("PaymentType::PaymentType Unknown auth input type: '%s'. Candidates are: %s", qUtf8Printable(input),
                  qUtf8Printable(enumNames(QMetaEnum::fromType<AuthInputType>())));
        return false;
    }
    authInputType = knownInput.value_or(NoInput);
    return true;
}

QHash<QString, PaymentType> Payments::paymentTypePresets()
{
    // Built on the first call and kept; each call returns a copy that shares its data until
    // someone changes it. The kinds are given by their enum names because readKinds() parses them:
    // "Scan" gives the gift card the input type Scan, while "points", which has hasAuth but no
    // authInputType, gets NoInput.
    static const QHash<QString, PaymentType> presets = {
        {"points",
         PaymentType({{"name", "Iiko card"},
                      {"paymentMethodType", "Loyalty"},
                      {"order", 1},
                      {"externalKey", "loyalty"},
                      {"printName", "Iiko card"},
                      {"requiresLoyalty", true},
                      {"hasAuth", true},
                      {"hasConf", true}})},
        {"card",
         PaymentType({{"name", "CREDIT CARD"},
                      {"paymentMethodType", "Card"},
                      {"order", 2},
                      {"externalKey", "CARD"},
                      {"printName", "Bank Card"},
                      {"isFiscal", true},
                      {"isDefault", true}})},
        {"giftcard",
         PaymentType({{"name", "GIFT CARD"},
                      {"paymentMethodType", "External"},
                      {"order", 3},
                      {"externalKey", "GIFT_CARD"},
                      {"printName", "Gift Card"},
                      {"hasAuth", true},
                      {"authInputType", "Scan"},
                      {"hasConf", true}})},
        {"sbp",
         PaymentType({{"name", "SBP"},
                      {"paymentMethodType", "External"},
                      {"order", 4},
                      {"externalKey", "SBP"},
                      {"printName", "СБП"},
                      {"hasAuth", true},
                      {"isFiscal", true}})},
        {"preorder",
         PaymentType({{"name", "Preorder"},
                      {"paymentMethodType", "Preorder"},
                      {"order", 5},
                      {"printName", "Оплата на кассе"}})},
    };
    return presets;
}
