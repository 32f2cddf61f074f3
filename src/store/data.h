#pragma once

#include "basket.h"
#include "contentmanager.h"
#include "goodsgroup.h"
#include "goodstorage.h"
#include "mediainfo.h"
#include "package.h"
#include "productstorage.h"
#include "qmlproperty.h"
#include "relatedgood.h"
#include "settingsenums.h"
#include "systempath.h"
#include "tagstorage.h"

#include <QJsonArray>
#include <QJsonObject>
#include <QLoggingCategory>

Q_DECLARE_LOGGING_CATEGORY(ODA)

/// The menu store: turns the back office's menu into goods and categories, keeps the last menu for a start without a
/// link, and makes the copies of goods that the guest configures and puts into the basket.
class Data : public QObject
{
    Q_OBJECT
    /// The top categories in their order.
    Q_PROPERTY(ObjectListModelBase *mainMenu READ mainMenu CONSTANT)
    /// What the guest's card shows and changes: a draft or a line of the basket.
    Q_PROPERTY(Good *activeGood READ activeGood NOTIFY activeGoodChanged)
    Q_PROPERTY(Dish *promoDish READ promoDish NOTIFY promoDishChanged)
    /// What is recommended with the active good, with the amounts that the guest chose.
    Q_PROPERTY(ObjectListModelBase *relatedGoods READ relatedGoods CONSTANT)
    /// The promotional start page.
    Q_PROPERTY(ContentManager *contentManager READ contentManager CONSTANT)
    Q_PROPERTY(Basket *basket READ basket CONSTANT)
    Q_PROPERTY(ObjectListModelBase *searchResults READ searchResults CONSTANT)
    /// The back office has priced the basket as it is now.
    QML_READONLY_AUTO_PROPERTY(bool, synchronized)
    QML_READONLY_AUTO_PROPERTY(bool, isMenuReady)

public:
    /// Why a scanned code did not become a line of the basket.
    enum MarkedDishError {
        Busy = 0,
        WrongBarcodeScanned = 1,
        NotAllowed = 2,
        ValidationFailed = 3,
        AlreadyInBasket = 4,
        GenericMarkedError = 5,
        GenericError = 6
    };
    Q_ENUM(MarkedDishError)

    /// The last menu that the back office sent, in the working directory.
    static inline QString backupPath = QStringLiteral("backupMenu.json");
    /// The cells of the start page.
    static inline QString contentPath = systemPath("/etc/zet-iiko/content.json");

    explicit Data(QObject *parent = nullptr);

    ObjectListModel<GoodsGroup> *mainMenu() const { return m_mainMenu; }
    Good *activeGood() const { return m_activeGood; }
    Dish *promoDish() const { return m_promoDish; }
    ObjectListModel<RelatedGood> *relatedGoods() const { return m_relatedGoods; }
    ContentManager *contentManager() const { return m_contentManager; }
    Basket *basket() const { return m_basket; }
    ObjectListModel<Good> *searchResults() const { return m_searchResults; }

    /// The menu's own good, to be shown and not changed; null when there is none.
    Q_INVOKABLE Good *menuGood(const QString &uuid) const { return m_goodStorage.goods().value(uuid); }

    /// Loads the last menu that the back office sent.
    void loadCached();
    /// Whether the main menu begins with a category that holds all others.
    void setUniversalGroup(bool enabled);
    /// Asks for every picture that the menu names.
    void requestImages();
    void setSettingsParam(const QString &key, const QVariant &value);

    /// The basket as the back office reads it.
    QVariantMap packOrderItemsForIiko() const;
    /// Whether the basket can be sent.
    bool basketValid() const;
    /// Has the basket priced again although the guest did not change it.
    Q_INVOKABLE void forceSyncBasket();
    /// Forgets a scanned code that is still asked for or checked, since the guest's visit is over.
    void dropDishRequest();

public slots:
    void addGoodToBasket(const QString &goodUuid);
    void handleGoodByBarcode(const QString &barcode);
    bool createGood(const QString &goodUuid);
    bool createPackageFromBasketDish(const QString &dishUuid, const QString &packageUuid);
    void editGood(const QString &goodUuid);
    void moveToBasket();
    void moveToBasketOnlyRelated();
    void replaceBasketGoodWithActiveGood(const QString &goodUuid);
    void cloneBasketGood(const QString &uuid);
    void clearBasket();
    void searchByName(const QString &pattern);
    void clearSearchResults();
    /// Ends with `dataConsideredValid` or `dataConsideredInvalid`.
    void fromIikoJson(const QJsonObject &data);
    /// Takes over the basket as the back office answered it.
    void synchronizeBasket(const QVariantMap &basketData);
    /// Notes changes of the stop list; `doProductChangeAvailability()` applies them. Only a basket that holds one of
    /// the goods is priced again.
    void planProductChangeAvailability(const QJsonArray &data);
    void doProductChangeAvailability();
    void onGotRequestedDish(const QVariantMap &obj);
    /// Forgets what was sent or is still asked for because of scanned codes.
    void resetUserSession();
    void onRequestDishError(Data::MarkedDishError err);
    void onCheckDish(bool result);

signals:
    void activeGoodChanged(const Good *activeGood);
    void promoDishChanged(const Dish *promoDish);
    /// A scanned dish became the active good and wants its card.
    void activeDishCreated();
    /// The back office has left less of these goods in the basket than the guest had put there.
    void goodsWithdrawn(const QStringList &names);
    void dataConsideredValid();
    void dataConsideredInvalid(const QString &reason);
    void requestDish(const QVariantMap &params);
    void requestDishError(Data::MarkedDishError err);
    /// The marking code of the dish is to be checked; `onCheckDish()` takes the answer. An answer that finds the dish
    /// gone must not be passed on: by then another guest's dish may be waiting for its own.
    void checkDish(QPointer<Dish> dish);
    void productAvailabilityChangePending();
    void requestImage(const MediaInfo::MediaRoleData &media);
    void storeTranslation(const QString &context, const QString &sourceText, const QString &disambiguation,
                          const QString &text, const QString &translationId);
    /// Those of the last menu count no longer.
    void forgetTranslations();

private:
    // data.cpp
    void installSuppliers();
    Good *findGood(const QString &uuid) const;
    void setActiveGood(Good *good);
    void setPromoDish(Dish *dish);

    // data_menu.cpp
    void clearPreviousData();
    void takeOverAvailability(const QJsonObject &data);
    bool parseMenu(const QVariantMap &menu);
    bool parseTagsList(const QVariant &value);
    bool parseProducts(const QVariant &value, bool cached);
    bool parseDishes(const QVariant &value);
    bool parsePackages(const QVariant &value);
    bool parseMenuHierarchy(const QVariant &value);
    bool parsePromoDish(const QVariant &value);
    void loadStartPage();
    void publishTranslations(Translatable &item);
    bool fail(const QString &reason);
    bool refuse(const QString &reason);
    bool refuse(const char *kind, const Entity &entity);

    // data_services.cpp
    void registerDishesForSearch();

    // data_basket.cpp
    Good *synchronizeLine(QVariantMap line, bool isDish);
    void addRemoteGood(Good *good, const QVariantMap &line);
    void outdatePrices();
    Good *aNewGood(const QString &uuid) const;

    // data_editing.cpp
    void setDraft(Good *good);
    bool draftIsActive(const char *caller) const;
    void takeOverRelatedGoods(const Good *good);

    // data_scan.cpp
    void handleMenuDish(const Dish &dish);
    bool basketHasMarkingCode(const QString &code) const;

    ObjectListModel<GoodsGroup> *const m_mainMenu;
    ObjectListModel<RelatedGood> *const m_relatedGoods;
    ContentManager *const m_contentManager;
    Basket *const m_basket;
    ObjectListModel<Good> *const m_searchResults;
    QPointer<Good> m_activeGood;
    QPointer<Dish> m_promoDish;
    QPointer<Good> m_goodForBasket; ///< the draft that the guest configures on a card; copies of it go into the basket
    ProductStorage m_productStorage;
    GoodStorage m_goodStorage;
    TagStorage m_tagStorage;
    QMap<QString, QJsonValue> m_availabilityPlan; ///< by product: whether it may be sold
    uint m_menuHash = 0; ///< of the last menu whose load was begun
    bool m_universalGroupEnabled = false;
    bool m_dishRequestPending = false; ///< a scanned code is asked for or checked
    QPointer<Dish> m_requestedDish; ///< what the back office sent for it, while it is checked
    SettingsEnums::ScanQuickAddMode m_scanQuickAddMode = SettingsEnums::ScanQuickAddMode::Sufficient;
};
