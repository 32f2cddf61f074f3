#pragma once

#include "../catalogue/testmenu.h"
#include "offer.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTest>

/// The catalogue's menu with special offers for its goods. Each good's picture has the id of its product.
class OfferMenu : public TestMenu
{
public:
    OfferMenu()
    {
        QVariantMap menu = file(QFINDTESTDATA("../catalogue/menu.json")).toVariantMap();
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

    const QJsonObject specialOffers = file(QFINDTESTDATA("specialoffers.json"));

private:
    static QJsonObject file(const QString &path)
    {
        QFile file(path);
        return file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()).object() : QJsonObject();
    }

    std::function<Good *(QString &)> m_supplier
        = [this](const QString &uuid) { return goods.goods().value(uuid).data(); };
};
