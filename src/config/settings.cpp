/*
 * Fills the kiosk's properties through one table, whose rows join a key to its setter, its default
 * and the parser that accepts or refuses a text. The constructor runs the defaults through it, so
 * the object has values before a file is read. loadSettings() then goes through it group by group:
 * a refused text gives way to the default, and the group's check settles rules that span several
 * keys. The device groups follow as whole maps. Wrong values do not stop a load; an empty file
 * name or an unreadable file does.
 */
#include "settings.h"

#include "argument.h"
#include "defaulttimeouts.h"
#include "vesksettings.h"

#include <QLoggingCategory>
#include <QRegularExpression>

#include <climits>
#include <cmath>
#include <functional>
#include <optional>

Q_LOGGING_CATEGORY(ZetSettings, "zet.settings")

/// Turns a text of the file into the setting's value; an invalid one refuses the text.
using Parser = std::function<QVariant(const QString &text)>;

// Reads a text by the type that the setter takes. A word or number that does not fit gives an
// invalid QVariant, which Key::apply() treats as a refusal. Other types pass the text on, and
// value<T>() in Key converts it, as for the QUuid of tid.
template <class T> static QVariant plainValue(const QString &text)
{
    if constexpr (std::is_enum_v<T>) {
        const std::optional<T> value = enumFromName<T>(text);
        return value ? QVariant::fromValue(*value) : QVariant();
    } else if constexpr (std::is_same_v<T, bool>) {
        const std::optional<bool> on = Argument::switchValue(text);
        return on ? QVariant(*on) : QVariant();
    } else if constexpr (std::is_same_v<T, int>) {
        // toInt() answers 0 for "abc" and for a number too large for int, so the flag is needed to
        // tell these from a real "0".
        bool isNumber = false;
        const int value = text.toInt(&isNumber);
        return isNumber ? QVariant(value) : QVariant();
    } else {
        return text;
    }
}

// The comparison minds the case, so "Hide" is refused where "hide" is listed. The lambda keeps its
// own copy of the list because it lives on in the static table.
static Parser oneOf(const QStringList &texts)
{
    return [texts](const QString &text) { return texts.contains(text) ? QVariant(text) : QVariant(); };
}

// Both limits belong to the range: between(50, 80) takes "50" and "80" and refuses "81". A text
// that is no whole number, such as "75.5", is refused whatever the limits.
static Parser between(int lowest, int highest)
{
    return [lowest, highest](const QString &text) {
        const QVariant value = plainValue<int>(text);
        return value.isValid() && value.toInt() >= lowest && value.toInt() <= highest ? value : QVariant();
    };
}

static QVariant name(const QString &text)
{
    // \A and \z bind the match to the whole text, so a digit, a blank or a trailing line break
    // refuses it, and so does an empty text.
    static const QRegularExpression format(QStringLiteral("\\A[A-Za-z_]+\\z"));
    return format.match(text).hasMatch() ? QVariant(text) : QVariant();
}

static QVariant duration(const QString &text)
{
    bool valid = false;
    const int milliseconds = VeskSettings::durationToMs(text, &valid);
    return valid ? QVariant(milliseconds) : QVariant();
}

/// In a shorter time nobody reads a page or touches the next button.
static Parser atLeast(int shortest)
{
    return [shortest](const QString &text) {
        const QVariant milliseconds = duration(text);
        // An unreadable duration counts as 0 in the comparison, but either branch then gives an
        // invalid result. With atLeast(10000), "10s" passes and "9s" does not.
        return milliseconds.toInt() >= shortest ? milliseconds : QVariant();
    };
}

/// 0 means never. A question after each touch would leave no time to order.
static QVariant warningTime(const QString &text)
{
    const QVariant milliseconds = duration(text);
    // Values from 1 to 999 ms and negative ones are refused. An unreadable text also compares as
    // 0, but the invalid QVariant itself goes back, so it is not mistaken for "never".
    return milliseconds.toInt() == 0 || milliseconds.toInt() >= 1000 ? milliseconds : QVariant();
}

/// The scanner's pause was always given in seconds, so a plain number is no count of milliseconds here.
static QVariant scanDelay(const QString &text)
{
    bool isNumber = false;
    const double seconds = text.toDouble(&isNumber);
    if (!isNumber)
        return duration(text);
    return seconds >= 0 && seconds < 24 * 60 * 60 ? QVariant(qRound(seconds * 1000)) : QVariant();
}

static QVariant idleFooterHeight(const QString &text)
{
    bool isNumber = false;
    const double percentage = std::trunc(text.toDouble(&isNumber));
    // The range is negated because comparisons with NaN are false: "nan" is refused here, while a
    // test for below 0 or above 100 would let it through to the int conversion.
    if (!isNumber || !(percentage >= 0 && percentage <= 100))
        return {};
    // Small heights are accepted as 0, so "9.9" gives 0 and a warning. A refusal would bring back
    // the default of 20 instead.
    if (percentage < 10) {
        qCWarning(ZetSettings, "idleFooterHeightPercentage set to 0%%, for appearance need 10 and more %%");
        return 0;
    }
    return int(percentage);
}

struct Settings::Key {
    // T comes from the setter's parameter and picks plainValue<T> when no parser is named. A row
    // with its own refusal line must name even the plain parser, as quickAddMode does, because the
    // line comes after it in the arguments.
    template <class T>
    Key(const char *name, bool (Settings::*update)(T), const QVariant &defaultValue, Parser parser = plainValue<T>,
        const char *refusal = nullptr)
        : name(QLatin1String(name))
        , defaultValue(defaultValue)
        , parser(std::move(parser))
        , refusal(refusal)
        , update([update](Settings &settings, const QVariant &value) { (settings.*update)(value.value<T>()); })
    {
    }

    /// Gives back the text that was refused, if any.
    std::optional<QString> apply(Settings &settings, const QVariant &value) const
    {
        // The type of the default, not that of the value read, marks a list setting, so a single
        // word in the file becomes a list of one entry.
        if (defaultValue.type() == QVariant::StringList) {
            const QStringList entries = value.toStringList();
            for (const QString &entry : entries) {
                // One bad entry refuses the whole list before the setter runs: "card" and "menu"
                // for productDescriptionTypes return "menu" and store nothing. An empty list is
                // accepted.
                if (!parser(entry).isValid())
                    return entry;
            }
            update(settings, entries);
            return {};
        }
        // A text with a comma of its own was read as a list.
        const QString text
            = value.type() == QVariant::StringList ? value.toStringList().join(QLatin1Char(',')) : value.toString();
        const QVariant parsed = parser(text);
        if (!parsed.isValid())
            return text;
        update(settings, parsed);
        return {};
    }

    QString name;
    QVariant defaultValue; ///< as it stands in the file
    Parser parser;
    const char *refusal; ///< the line for a refused text (%1), where it has one of its own
    std::function<void(Settings &, const QVariant &)> update;
};

struct Settings::Group {
    QString name;
    std::vector<Key> keys;
    std::vector<Key> strayKeys; ///< kiosks in service may have them in any group
    // Runs after both lists have been read; null where the group has no rule of this kind.
    void (Settings::*check)() = nullptr;
};

// Built on the first call and shared by all objects afterwards. Rows are applied in the order
// written here, so that order also decides which of several errors lastError() ends up with.
const std::vector<Settings::Group> &Settings::groups()
{
    using S = Settings;
    // Must be a typed list: with an empty string as the default, apply() would treat the setting
    // as a single text.
    static const QStringList none;
    // The first braces of a group hold the keys read from that group alone, the second its stray
    // keys. A default must pass its row's own parser, because neither the constructor nor read()
    // looks at what apply() answers for it.
    static const std::vector<Group> groups{
        {"General",
         {
             {"preorderMode", &S::update_preorderMode, "false"},
             {"prefiscalMode", &S::update_prefiscalMode, "false"},
             {"allowedReceiptDeliveryMethods", &S::update_allowedReceiptDeliveryMethods, none, name},
             {"ageRestrictedGoodsSaleMode", &S::update_ageRestrictedGoodsSaleMode, "Warn",
              plainValue<AgeRestrictedGoodsSaleMode::Type>,
              "Unknown ageRestrictedGoodsSaleMode. Expected: Warn, Decline of Verify"},
             {"adminCard", &S::update_adminCard, ""},
             {"disabledModeScale", &S::update_disabledModeScale, "75", between(50, 80),
              "disabledModeScale must be in the range from 50 to 80"},
             {"disabledModeLeftSide", &S::update_disabledModeLeftSide, "false"},
         },
         {
             {"fontFamily", &S::update_fontFamily, "roboto"},
             {"userSessionTimeout", &S::update_userSessionTimeout, DefaultTimeouts::userSessionTimeout, atLeast(10000)},
             {"userSessionWarningTimeoutDelta", &S::update_userSessionWarningTimeoutDelta,
              DefaultTimeouts::userSessionWarningTimeoutDelta, warningTime},
             {"submitBasketTimeout", &S::update_submitBasketTimeout, DefaultTimeouts::submitBasketTimeout, duration},
             {"externalPaymentTypes", &S::update_externalPaymentTypes, none, name},
             {"firstCharCut", &S::update_firstCharCut, "0", between(0, INT_MAX)},
             {"lastCharCut", &S::update_lastCharCut, "0", between(0, INT_MAX)},
             {"firstCharErase", &S::update_firstCharErase, "0", between(0, INT_MAX)},
             {"lastCharErase", &S::update_lastCharErase, "0", between(0, INT_MAX)},
             {"scanDelayTimeout", &S::update_scanDelayTimeout, DefaultTimeouts::scanDelayTimeout, scanDelay},
         },
         &S::checkGeneral},
        {"Idle",
         {
             {"idlePageDisplayMode", &S::update_idlePageDisplayMode, "image",
              oneOf({"image", "imageRotation", "video", "videoRotation"})},
             {"rotationIntervalTimeout", &S::update_rotationIntervalTimeout, DefaultTimeouts::rotationIntervalTimeout,
              duration},
             {"carryOutEnabled", &S::update_carryOutEnabled, "true"},
             {"dineInEnabled", &S::update_dineInEnabled, "true"},
             {"defaultOrderType", &S::update_defaultOrderType, "carryOut"},
             {"orderTypesDirectionLeftToRight", &S::update_orderTypesDirectionLeftToRight, "true"},
             {"showOrderTypePage", &S::update_showOrderTypePage, "false"},
             {"alwaysShowOrderTypeChoice", &S::update_alwaysShowOrderTypeChoice, "false"},
             {"maintenanceFooterHeightPercentage", &S::update_maintenanceFooterHeightPercentage, "30", between(0, 100),
              "maintenanceFooterHeightPercentage must be from 0 to 100"},
             {"idleFooterHeightPercentage", &S::update_idleFooterHeightPercentage, "20", idleFooterHeight,
              "idleFooterHeightPercentage must be from 0 to 100"},
         },
         {},
         &S::checkIdle},
        {"Menu",
         {
             {"productDescriptionTypes", &S::update_productDescriptionTypes, QStringList{"card", "info"},
              oneOf({"card", "info"}), "productDescriptionTypes must contain 'info' and/or 'card', or be empty"},
             {"packageBasingDishAutoOpening", &S::update_packageBasingDishAutoOpening, "true"},
             {"showMenuPage", &S::update_showMenuPage, "true"},
             {"quickAddMode", &S::update_quickAddMode, "No", plainValue<QuickAddMode>,
              "Unknown quickAddMode: %1 | Expected: No, Simple, Sufficient | Defaulting to No"},
             {"showCounterForDishWithModifiers", &S::update_showCounterForDishWithModifiers, "false"},
             {"showPricePrefix", &S::update_showPricePrefix, "true"},
             {"counterForDishInMenuAvailable", &S::update_counterForDishInMenuAvailable, "false"},
             {"counterForDishInCartPreviewAvailable", &S::update_counterForDishInCartPreviewAvailable, "true"},
             {"forceCloneProductWhenMarked", &S::update_forceCloneProductWhenMarked, "true"},
             {"relatedOnBasket", &S::update_relatedOnBasket, "true"},
             {"cartPreviewMode", &S::update_cartPreviewMode, "alwaysShowIfCartNotEmpty",
              oneOf({"alwaysShowIfCartNotEmpty", "showIfCartNotEmpty", "alwaysHide", "hide"})},
             {"stoppedGoodsViewMode", &S::update_stoppedGoodsViewMode, "hide", oneOf({"hide", "cover"}),
              "stoppedGoodsViewMode uncorrect: %1 Must be hide or cover"},
             {"autoselectNextModGroup", &S::update_autoselectNextModGroup, "false"},
             {"showSubcategorySlider", &S::update_showSubcategorySlider, "true"},
             {"sizeSelectorOnTop", &S::update_sizeSelectorOnTop, "false"},
             {"flatStyle", &S::update_flatStyle, "false"},
         },
         {
             {"startPageType", &S::update_startPageType, "no", oneOf({"category", "promo", "no"})},
             {"menuFooterMode", &S::update_menuFooterMode, "separateFooterForAllPages",
              oneOf({"separateFooterForAllPages", "singleFooter"})},
             {"menuProductListType", &S::update_menuProductListType, "threeInOne",
              oneOf({"threeInOne", "threeInOneWithGroups"})},
             {"showMenuTags", &S::update_showMenuTags, "false"},
             {"productCardType", &S::update_productCardType, "1", between(1, 3)},
             {"extendablePackageCardType", &S::update_extendablePackageCardType, "1", between(1, 2)},
             {"relatedProductsBlockType", &S::update_relatedProductsBlockType, "1", between(1, 2)},
             {"showFoodValues", &S::update_showFoodValues, "NonZero", oneOf({"Always", "NonZero", "Never"})},
             {"productSizesDrawerEnabled", &S::update_productSizesDrawerEnabled, "false"},
             {"showAllMenuGroup", &S::update_showAllMenuGroup, "false"},
             {"scanQuickAddMode", &S::update_scanQuickAddMode, "Sufficient"},
         }},
        {"Loyalty",
         {
             {"forceLoyaltyOpening", &S::update_forceLoyaltyOpening, "false"},
             {"customerIdentifierTypes", &S::update_identifierTypes, none, name},
             {"couponsEnabled", &S::update_couponsEnabled, "false"},
             {"hideCouponsForUnauthorized", &S::update_hideCouponsForUnauthorized, "false"},
             {"authEnabled", &S::update_authEnabled, "false"},
             {"cartAuthType", &S::update_cartAuthType, "optional", oneOf({"hide", "optional", "force"}),
              "cartAuthType uncorrect: %1 Must be hide, optional or force"},
         },
         {
             {"registerNotFoundUsers", &S::update_registerNotFoundUsers, "false"},
             {"externalChequeDeliveryTypes", &S::update_externalChequeDeliveryTypes, none, name},
         },
         &S::checkLoyalty},
        {"PostMenu",
         {
             {"showLocatorPage", &S::update_showLocatorPage, "false"},
             {"showLocatorPageNotInside", &S::update_showLocatorPageNotInside, "false"},
             {"canSkipLocatorPage", &S::update_canSkipLocatorPage, "true"},
             {"skipLocatorIfAgeRestrictedGoods", &S::update_skipLocatorIfAgeRestrictedGoods, "false"},
             {"locatorMode", &S::update_locatorMode, "number", oneOf({"number", "name"}),
              "Unknown locatorMode: %1 | Expected: number or name | Defaulting to number"},
             {"paymentSelectForOneType", &S::update_paymentSelectForOneType, "true"},
             {"allowReceiptPageSkip", &S::update_allowReceiptPageSkip, "true"},
         },
         {
             {"receiptShowMinimumTimeout", &S::update_receiptShowMinimumTimeout,
              DefaultTimeouts::receiptShowMinimumTimeout, duration},
             {"finalPageInteractTimeout", &S::update_finalPageInteractTimeout,
              DefaultTimeouts::finalPageInteractTimeout, atLeast(1000)},
         },
         &S::checkPostMenu},
        {"Debug", {{"windowedMode", &S::update_windowedMode, "false"}}, {}},
        {"Iiko",
         {},
         {
             {"autoDiscovery", &S::update_autoDiscovery, "true"},
             {"iikoHost", &S::update_iikoHost, ""},
             {"iikoPort", &S::update_iikoPort, "0", between(0, 65535)},
             {"tid", &S::update_tid, ""},
             {"overrideHostname", &S::update_overrideHostname, ""},
             {"overrideMAC", &S::update_overrideMAC, ""},
         }},
        {"HttpServer",
         {},
         {
             {"port", &S::update_port, "10000", between(0, 65535)},
             {"ip", &S::update_ip, ""},
         }},
        {"Printing",
         {},
         {
             {"splitMarkedProducts", &S::update_splitMarkedProducts, "false"},
             {"printPaymentAndReturnSlips", &S::update_printPaymentAndReturnSlips, "true"},
             {"printSlipsAfterReceipts", &S::update_printSlipsAfterReceipts, "false"},
             {"printReconciliationSlips", &S::update_printReconciliationSlips, "true"},
             {"printPreorderReceipts", &S::update_printPreorderReceipts, "true"},
             {"printXReports", &S::update_printXReports, "false"},
             {"printZReports", &S::update_printZReports, "true"},
             {"disableOrderNumberPrinting", &S::update_disableOrderNumberPrinting, "false"},
             {"disableLocatorNumberPrinting", &S::update_disableLocatorNumberPrinting, "false"},
         }},
    };
    return groups;
}

// Chooses the group from which a stray key is read. A "fontFamily" that stands only under "Menu"
// is taken from there, but a "port" that stands only under "FP" is not taken for the one of
// HttpServer.
static QString groupOfStrayKey(const VeskSettings &file, const QString &group, const QString &key)
{
    // Their keys belong to the devices, whatever their names.
    static const QStringList deviceGroups{"Terminal", "FP", "FP2", "FiscalSchedule"};

    // The key's own group wins over any other; after it, the first match in the order of
    // file.groups() counts.
    if (file.contains(group, key))
        return group;
    const QStringList others = file.groups();
    for (const QString &other : others) {
        if (!deviceGroups.contains(other) && file.contains(other, key))
            return other;
    }
    return group;
}

Settings::Settings()
{
    // The group checks do not run here, so the defaults in the table have to agree with each other
    // as they stand.
    for (const Group &group : groups()) {
        for (const std::vector<Key> *keys : {&group.keys, &group.strayKeys}) {
            for (const Key &key : *keys)
                key.apply(*this, key.defaultValue);
        }
    }
}

void Settings::loadSettings()
{
    // Reset first, so an early return leaves the settings invalid and no old error lingers. The
    // properties are not reset and keep the values they had before the call.
    m_valid = false;
    m_lastError.clear();
    if (m_filename.isEmpty()) {
        reportError(QStringLiteral("Filename is empty"));
        return;
    }
    VeskSettings file(m_filename);
    if (!file.isReadable()) {
        reportError(QStringLiteral("Could not read settings file %1").arg(m_filename));
        return;
    }

    for (const Group &group : groups()) {
        for (const Key &key : group.keys)
            read(key, group.name, file);
        for (const Key &key : group.strayKeys)
            read(key, groupOfStrayKey(file, group.name, key.name), file);
        // The check may overwrite what read() has just set, so it has to come after both lists; a
        // later read would undo its correction.
        if (group.check)
            (this->*group.check)();
    }
    update_terminalArgs(file.group(QStringLiteral("Terminal")));
    update_fpArgs(file.group(QStringLiteral("FP")));
    update_fpArgs2(file.group(QStringLiteral("FP2")));
    update_fiscalSchedule(file.group(QStringLiteral("FiscalSchedule")));

    // Looked at after all values are read, so a syntax error replaces any earlier one in
    // lastError(). The settings still count as valid, and complete() is left out for such a file.
    if (file.syntaxError().isEmpty())
        file.complete();
    else
        reportError(file.syntaxError());
    m_valid = true;
}

// Sets the property before writing, so the id holds for this run even if the write fails. It goes
// to "Iiko", where the next load looks for tid first, so an id in another group no longer counts.
void Settings::saveTid(const QUuid &tid)
{
    update_tid(tid);
    // Unsaved, the kiosk would register anew at every start.
    if (!VeskSettings(m_filename).setValue(QStringLiteral("Iiko"), QStringLiteral("tid"), tid.toString()))
        qCCritical(ZetSettings, "Could not save the terminal id");
}

void Settings::read(const Key &key, const QString &group, VeskSettings &file)
{
    // The optional is tested, not the text in it, since an empty text can be refused too, for
    // instance for a number.
    const std::optional<QString> refused = key.apply(*this, file.value(group, key.name, key.defaultValue));
    if (!refused)
        return;
    // replace() leaves a line without %1 as it is, whereas arg() would warn about it. "Fast" for
    // quickAddMode gives a line that starts with "Unknown quickAddMode: Fast".
    reportError(key.refusal ? QString::fromLatin1(key.refusal).replace(QLatin1String("%1"), *refused)
                            : QStringLiteral("Bad value for setting %1: %2").arg(key.name, *refused));
    // A refused text has not reached the setter, so without this a second load would keep the
    // value of the one before.
    key.apply(*this, key.defaultValue);
}

void Settings::checkGeneral()
{
    if (m_prefiscalMode && !m_allowedReceiptDeliveryMethods.isEmpty()) {
        reportError(QStringLiteral("setting allowedReceiptDeliveryMethods is forbidden when using prefiscalMode"));
        update_allowedReceiptDeliveryMethods({});
    }
    // Verify without an adminCard falls back to Warn, the table's default, so the guest confirms
    // the age instead.
    if (m_ageRestrictedGoodsSaleMode == AgeRestrictedGoodsSaleMode::Verify && m_adminCard.isEmpty()) {
        reportError(QStringLiteral("Verify ageRestrictedGoodsSaleMode requires adminCard to be set"));
        update_ageRestrictedGoodsSaleMode(AgeRestrictedGoodsSaleMode::Warn);
    }
}

void Settings::checkIdle()
{
    // duration() accepts short intervals, so one under 1000 ms is caught here, where the display
    // mode is known too. The default "10s", that is 10000 ms, takes its place.
    if (m_idlePageDisplayMode == QLatin1String("imageRotation") && m_rotationIntervalTimeout < 1000) {
        reportError(
            QStringLiteral("Rotation interval must comply with the XXhXXmXXsXXX format and be greater than 0s."));
        update_rotationIntervalTimeout(VeskSettings::durationToMs(DefaultTimeouts::rotationIntervalTimeout));
    }
    // Both off becomes both on. The two are then equal, so the next test has nothing left to
    // correct.
    if (!m_carryOutEnabled && !m_dineInEnabled) {
        reportError(QStringLiteral("Neither carry out nor dine in are enabled in config file"));
        update_carryOutEnabled(true);
        update_dineInEnabled(true);
    }
    // Unequal switches leave one order type enabled, and the default must be that one. With
    // carryOutEnabled=false and no defaultOrderType in the file, the table's "carryOut" is
    // reported and becomes "dineIn".
    if (m_carryOutEnabled != m_dineInEnabled) {
        const QString enabled = m_carryOutEnabled ? QStringLiteral("carryOut") : QStringLiteral("dineIn");
        if (m_defaultOrderType != enabled) {
            reportError(QStringLiteral("Bad value for setting defaultOrderType: %1").arg(m_defaultOrderType));
            update_defaultOrderType(enabled);
        }
    }
}

void Settings::checkLoyalty()
{
    if (!m_identifierTypes.isEmpty())
        return;
    // No identifier types is also the table's default, so this is logged as information and leaves
    // lastError() alone.
    qCInfo(ZetSettings, "customerIdentifiers and externalChequeDeliveryTypes are not enabled in config file");
    if (m_authEnabled) {
        reportError(QStringLiteral(
            "authEnabled rely on identification and could not be allowed without customerIdentifierTypes"));
        update_authEnabled(false);
    }
}

void Settings::checkPostMenu()
{
    // This contradiction is only a warning and does not show in lastError(). showLocatorPage wins
    // and stays false.
    if (m_showLocatorPageNotInside && !m_showLocatorPage) {
        qCWarning(ZetSettings, "showLocatorPageNotInside cannot be true when showLocatorPage is false");
        update_showLocatorPageNotInside(false);
    }
}

void Settings::reportError(const QString &text)
{
    m_lastError = text;
    // The text may quote the file, so it is an argument of "%s"; as the format itself, a percent
    // sign in it would be read as a placeholder.
    qCCritical(ZetSettings, "%s", qUtf8Printable(text));
}
