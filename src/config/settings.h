/*
 * Carries the kiosk's settings as typed properties, each with a setter named update_ plus the
 * property's name. The constructor gives the defaults; setFilename() and then loadSettings() lay
 * the file's values over them, and isValid() and lastError() tell how that went. Behind this
 * stands a table of Key and Group rows: read() applies one row, and the check methods correct
 * combinations. A new setting needs both a property here and a row in that table, or it gets
 * neither its default nor its value from the file.
 */
#pragma once

#include "agerestrictedgoodssalemode.h"
#include "qmlproperty.h"
#include "settingsenums.h"

#include <QStringList>
#include <QUuid>
#include <QVariantMap>

#include <vector>

// read() takes it by reference, so the name is enough here and users of this header do not depend
// on the file reader.
class VeskSettings;

/// The kiosk's configuration, read once at start from "settings.ini". Every property is named like its key, and
/// durations are in milliseconds. A wrong value in the file is logged and leaves the default in place.
class Settings : public QObject
{
    Q_OBJECT

public:
    /// What the quick-add button of a product card puts into the basket without opening the product.
    enum class QuickAddMode { No, Simple, Sufficient };
    // Registers the names with Qt's meta-object system. The file's text is matched by name and the
    // table's default is "No", so renaming an enumerator changes which words the file may hold.
    Q_ENUM(QuickAddMode)

    // [General]
    QML_READONLY_AUTO_PROPERTY(bool, preorderMode)
    QML_READONLY_AUTO_PROPERTY(bool, prefiscalMode)
    QML_READONLY_AUTO_PROPERTY(QStringList, allowedReceiptDeliveryMethods)
    QML_READONLY_AUTO_PROPERTY(AgeRestrictedGoodsSaleMode::Type, ageRestrictedGoodsSaleMode)
    QML_READONLY_AUTO_PROPERTY(QString, adminCard)
    QML_READONLY_AUTO_PROPERTY(int, disabledModeScale)
    QML_READONLY_AUTO_PROPERTY(bool, disabledModeLeftSide)
    QML_READONLY_AUTO_PROPERTY(QString, fontFamily)
    QML_READONLY_AUTO_PROPERTY(int, userSessionTimeout)
    QML_READONLY_AUTO_PROPERTY(int, userSessionWarningTimeoutDelta)
    QML_READONLY_AUTO_PROPERTY(int, submitBasketTimeout)
    QML_READONLY_AUTO_PROPERTY(QStringList, externalPaymentTypes)
    QML_READONLY_AUTO_PROPERTY(int, firstCharCut)
    QML_READONLY_AUTO_PROPERTY(int, lastCharCut)
    QML_READONLY_AUTO_PROPERTY(int, firstCharErase)
    QML_READONLY_AUTO_PROPERTY(int, lastCharErase)
    QML_READONLY_AUTO_PROPERTY(int, scanDelayTimeout)

    // [Idle]
    QML_READONLY_AUTO_PROPERTY(QString, idlePageDisplayMode)
    QML_READONLY_AUTO_PROPERTY(int, rotationIntervalTimeout)
    QML_READONLY_AUTO_PROPERTY(bool, carryOutEnabled)
    QML_READONLY_AUTO_PROPERTY(bool, dineInEnabled)
    QML_READONLY_AUTO_PROPERTY(QString, defaultOrderType)
    QML_READONLY_AUTO_PROPERTY(bool, orderTypesDirectionLeftToRight)
    QML_READONLY_AUTO_PROPERTY(bool, showOrderTypePage)
    QML_READONLY_AUTO_PROPERTY(bool, alwaysShowOrderTypeChoice)
    QML_READONLY_AUTO_PROPERTY(int, maintenanceFooterHeightPercentage)
    QML_READONLY_AUTO_PROPERTY(int, idleFooterHeightPercentage)

    // [Menu]
    QML_READONLY_AUTO_PROPERTY(QStringList, productDescriptionTypes)
    QML_READONLY_AUTO_PROPERTY(bool, packageBasingDishAutoOpening)
    QML_READONLY_AUTO_PROPERTY(bool, showMenuPage)
    QML_READONLY_AUTO_PROPERTY(QuickAddMode, quickAddMode)
    QML_READONLY_AUTO_PROPERTY(bool, showCounterForDishWithModifiers)
    QML_READONLY_AUTO_PROPERTY(bool, showPricePrefix)
    QML_READONLY_AUTO_PROPERTY(bool, counterForDishInMenuAvailable)
    QML_READONLY_AUTO_PROPERTY(bool, counterForDishInCartPreviewAvailable)
    QML_READONLY_AUTO_PROPERTY(bool, forceCloneProductWhenMarked)
    QML_READONLY_AUTO_PROPERTY(bool, relatedOnBasket)
    QML_READONLY_AUTO_PROPERTY(QString, cartPreviewMode)
    QML_READONLY_AUTO_PROPERTY(QString, stoppedGoodsViewMode)
    QML_READONLY_AUTO_PROPERTY(bool, autoselectNextModGroup)
    QML_READONLY_AUTO_PROPERTY(bool, showSubcategorySlider)
    QML_READONLY_AUTO_PROPERTY(bool, sizeSelectorOnTop)
    QML_READONLY_AUTO_PROPERTY(bool, flatStyle)
    QML_READONLY_AUTO_PROPERTY(QString, startPageType)
    QML_READONLY_AUTO_PROPERTY(QString, menuFooterMode)
    QML_READONLY_AUTO_PROPERTY(QString, menuProductListType)
    QML_READONLY_AUTO_PROPERTY(bool, showMenuTags)
    QML_READONLY_AUTO_PROPERTY(int, productCardType)
    QML_READONLY_AUTO_PROPERTY(int, extendablePackageCardType)
    QML_READONLY_AUTO_PROPERTY(int, relatedProductsBlockType)
    QML_READONLY_AUTO_PROPERTY(QString, showFoodValues)
    QML_READONLY_AUTO_PROPERTY(bool, productSizesDrawerEnabled)
    QML_READONLY_AUTO_PROPERTY(bool, showAllMenuGroup)
    QML_READONLY_AUTO_PROPERTY(SettingsEnums::ScanQuickAddMode, scanQuickAddMode)

    // [Loyalty]
    QML_READONLY_AUTO_PROPERTY(bool, forceLoyaltyOpening)
    QML_READONLY_AUTO_PROPERTY(QStringList, identifierTypes) ///< key "customerIdentifierTypes"
    QML_READONLY_AUTO_PROPERTY(bool, couponsEnabled)
    QML_READONLY_AUTO_PROPERTY(bool, hideCouponsForUnauthorized)
    QML_READONLY_AUTO_PROPERTY(bool, authEnabled)
    QML_READONLY_AUTO_PROPERTY(QString, cartAuthType)
    QML_READONLY_AUTO_PROPERTY(bool, registerNotFoundUsers)
    QML_READONLY_AUTO_PROPERTY(QStringList, externalChequeDeliveryTypes)

    // [PostMenu]
    QML_READONLY_AUTO_PROPERTY(bool, showLocatorPage)
    QML_READONLY_AUTO_PROPERTY(bool, showLocatorPageNotInside)
    QML_READONLY_AUTO_PROPERTY(bool, canSkipLocatorPage)
    QML_READONLY_AUTO_PROPERTY(bool, skipLocatorIfAgeRestrictedGoods)
    QML_READONLY_AUTO_PROPERTY(QString, locatorMode)
    QML_READONLY_AUTO_PROPERTY(bool, paymentSelectForOneType)
    QML_READONLY_AUTO_PROPERTY(bool, allowReceiptPageSkip)
    QML_READONLY_AUTO_PROPERTY(int, receiptShowMinimumTimeout)
    QML_READONLY_AUTO_PROPERTY(int, finalPageInteractTimeout)

    // [Debug]
    QML_READONLY_AUTO_PROPERTY(bool, windowedMode)

    // [Iiko]
    QML_READONLY_AUTO_PROPERTY(bool, autoDiscovery)
    QML_READONLY_AUTO_PROPERTY(QString, iikoHost)
    QML_READONLY_AUTO_PROPERTY(int, iikoPort)
    QML_READONLY_AUTO_PROPERTY(QUuid, tid)
    QML_READONLY_AUTO_PROPERTY(QString, overrideHostname)
    QML_READONLY_AUTO_PROPERTY(QString, overrideMAC)

    // [HttpServer]
    QML_READONLY_AUTO_PROPERTY(int, port)
    QML_READONLY_AUTO_PROPERTY(QString, ip)

    // [Printing]
    QML_READONLY_AUTO_PROPERTY(bool, splitMarkedProducts)
    QML_READONLY_AUTO_PROPERTY(bool, printPaymentAndReturnSlips)
    QML_READONLY_AUTO_PROPERTY(bool, printSlipsAfterReceipts)
    QML_READONLY_AUTO_PROPERTY(bool, printReconciliationSlips)
    QML_READONLY_AUTO_PROPERTY(bool, printPreorderReceipts)
    QML_READONLY_AUTO_PROPERTY(bool, printXReports)
    QML_READONLY_AUTO_PROPERTY(bool, printZReports)
    QML_READONLY_AUTO_PROPERTY(bool, disableOrderNumberPrinting)
    QML_READONLY_AUTO_PROPERTY(bool, disableLocatorNumberPrinting)

    // The groups of the devices, handed on as they are
    QML_READONLY_AUTO_PROPERTY(QVariantMap, terminalArgs)
    QML_READONLY_AUTO_PROPERTY(QVariantMap, fpArgs)
    QML_READONLY_AUTO_PROPERTY(QVariantMap, fpArgs2)
    QML_READONLY_AUTO_PROPERTY(QVariantMap, fiscalSchedule)

public:
    /// Every property has its default.
    Settings();

    // Only remembers the path. It has to come before loadSettings(), which reports an empty name
    // as an error, and before saveTid(), which writes to the same path.
    void setFilename(const QString &path) { m_filename = path; }
    // Gives its result through isValid() and lastError(). With an empty name or an unreadable
    // file, the properties stay as they were.
    void loadSettings();
    /// Keeps the terminal id, also in the file.
    void saveTid(const QUuid &tid);

    /// Whether the file could be read; wrong values in it do not count.
    bool isValid() const { return m_valid; }
    /// The last thing that was wrong with the settings, empty when all were right.
    QString lastError() const { return m_lastError; }

private:
    // One setting, with its key, default, parser and setter. It is defined in settings.cpp, so a
    // change to the table's layout does not touch this header.
    struct Key;
    struct Group;

    // The table that the constructor and loadSettings() both go through. It can be static because
    // its rows point to members of the class, not to an object.
    static const std::vector<Group> &groups();
    // The group is passed separately because a stray key may stand in another one than its row
    // names.
    void read(const Key &key, const QString &group, VeskSettings &file);
    // Like the other checks, this is called through Group::check once its group is read. It works
    // on the properties already set, so a rule may rely only on its own group and on those earlier
    // in the table.
    void checkGeneral();
    void checkIdle();
    void checkLoyalty();
    void checkPostMenu();
    // Keeps the text for lastError() and logs it. A problem logged directly, such as a failed
    // write in saveTid(), does not show in lastError().
    void reportError(const QString &text);

    QString m_filename;
    // Emptied when a load starts, then overwritten by each reported error, so the log is the place
    // to find them all.
    QString m_lastError;
    // True only after a load that ran to its end, even if single values were refused.
    bool m_valid = false;
};
