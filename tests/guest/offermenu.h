#pragma once

#include "menufile.h"
#include "offer.h"
#include "testmenu.h"

/// The tests' menu with special offers for its goods. Each good's picture has the id of its product.
class OfferMenu : public TestMenu
{
public:
    OfferMenu()
    {
        QVariantMap menu = menuFile().toVariantMap();
        QVariantList products = menu["products"].toList();
        for (QVariant &product : products) {
            QVariantMap map = product.toMap();
            map["media"] = QVariantMap{{"defaultImage", map["id"]}};
            product = map;
        }
        menu["products"] = products;
        if (!read(menu))
            qFatal("The menu could not be read");
        Offers::Offer::setGoodSupplier(&m_supplier);
    }
    ~OfferMenu() { Offers::Offer::setGoodSupplier(nullptr); }

    const QJsonObject specialOffers = jsonFile(QFINDTESTDATA("specialoffers.json"));

private:
    std::function<Good *(QString &)> m_supplier
        = [this](const QString &uuid) { return goods.goods().value(uuid).data(); };
};
