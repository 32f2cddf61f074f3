/*
 * Feeds the search, applies changes of availability and asks for the menu's pictures.
 * registerDishesForSearch() has to run before searchByName() can find those goods. Availability
 * goes in two steps: planProductChangeAvailability() collects values in m_availabilityPlan, and
 * doProductChangeAvailability() applies them to the products and leaves the plan empty.
 */
#include "data.h"

#include <QJsonDocument>
#include <QSet>

void Data::registerDishesForSearch()
{
    QSet<QString> registered; // a good may stand in several categories
    for (const GoodsGroup *group : *m_mainMenu) {
        const QStringList uuids = group->getChildrenUuids();
        for (const QString &uuid : uuids) {
            const Good *good = findGood(uuid);
            if (!good || good->name().isEmpty() || registered.contains(uuid))
                continue;
            registered.insert(uuid);
            m_goodStorage.addSearchableGood(uuid, good->name());
        }
    }
    m_goodStorage.indexSearchTexts();
}

void Data::searchByName(const QString &pattern)
{
    m_searchResults->clear();
    m_goodStorage.takeCurrentNames(); // the guest may have chosen another language
    const QList<QPointer<Good>> found = m_goodStorage.search(pattern);
    for (const QPointer<Good> &good : found)
        m_searchResults->append(good);
}

void Data::clearSearchResults()
{
    m_searchResults->clear();
}

void Data::planProductChangeAvailability(const QJsonArray &data)
{
    // With the options of its dishes and the dishes of its combos.
    const QByteArray basket
        = m_basket->isEmpty() ? QByteArray() : QJsonDocument::fromVariant(packOrderItemsForIiko()).toJson();
    bool concernsBasket = false;
    for (const QJsonValue &element : data) {
        const QJsonValue id = element[QLatin1String("Id")];
        const QJsonValue allowed = element[QLatin1String("AllowedForSale")];
        // A bad element is logged and skipped; the others still count.
        if (!id.isString()) {
            qCCritical(ODA, "Data::planProductChangeAvailability: Bad Id for item");
        } else if (!allowed.isBool()) {
            qCCritical(ODA, "Data::planProductChangeAvailability: Bad AllowedForSale for item (%s)",
                       qUtf8Printable(id.toString()));
        } else {
            // A back office may repeat it after each basket, perhaps with the amount that is left now.
            const bool isNews = std::exchange(m_availabilityPlan[id.toString()], allowed) != allowed;
            // std::exchange() returns the value planned before: with false in the plan, another
            // false is no news, but true is. The quotes make the id match whole, so 12 is not
            // found in "123".
            concernsBasket |= isNews && basket.contains('"' + id.toString().toUtf8() + '"');
        }
    }
    // Sent for each call, even if no element was usable or new. Prices are outdated only for news
    // about something in the basket.
    emit productAvailabilityChangePending();
    if (concernsBasket)
        outdatePrices();
}

void Data::doProductChangeAvailability()
{
    // Taken out before the loop: if changeEnabled() leads to new planning, that goes into a fresh
    // plan and not into the one being iterated.
    const auto plan = std::exchange(m_availabilityPlan, {});
    for (auto news = plan.cbegin(); news != plan.cend(); ++news) {
        // An unknown id is logged and forgotten, as the plan has already been emptied.
        if (const QPointer<Product> product = m_productStorage.value(news.key()))
            product->changeEnabled(news->toBool());
        else
            qCCritical(ODA, "Data::doProductChangeAvailability: Product not found (%s)", qUtf8Printable(news.key()));
    }
}

void Data::requestImages()
{
    const auto requestFilled = [this](const QString &id) {
        if (!id.isEmpty())
            emit requestImage({id, MediaInfo::MediaType::Image});
    };
    // A generic lambda, since products and their sizes are different types that both offer
    // imageId() and mediaRoleInfo(). Media with a role keep their own type, while a plain image id
    // is requested as Image.
    const auto requestMediaOf = [&](const auto &item) {
        requestFilled(item.imageId());
        for (const MediaInfo::MediaRoleData &media : item.mediaRoleInfo())
            emit requestImage(media);
    };

    // Ids are not compared with each other here, so a picture shared by several items is requested
    // several times.
    for (const QPointer<Product> &product : m_productStorage.menuProducts()) {
        requestMediaOf(*product);
        if (!product->scale())
            continue;
        for (const ProductSize *size : *product->scale()->productSizes())
            requestMediaOf(*size);
    }
    for (const QPointer<Tag> &tag : m_tagStorage.tags())
        requestFilled(tag->imageId());
    for (const GoodsGroup *group : *m_mainMenu) {
        const QStringList ids = group->whoNeedsAnImage();
        for (const QString &id : ids)
            emit requestImage({id, MediaInfo::MediaType::Image});
    }
}
