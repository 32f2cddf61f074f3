/*
 * Holds one menu as a JSON object and searches its lists afresh at each call, so a newly loaded
 * menu or a changed stop list counts from the next question on.
 */
#include "demomenu.h"

#include "demodata.h"

#include <QFile>
#include <QJsonDocument>

DemoMenu::DemoMenu()
    : m_directory(demoObject(QStringLiteral("menu.json")))
{
}

bool DemoMenu::load(const QString &path)
{
    QFile file(path);
    const QJsonObject menu = QJsonDocument::fromJson(file.open(QIODevice::ReadOnly) ? file.readAll() : "").object();
    // A file that cannot be opened or parsed gives an empty object, which has no products either,
    // and the menu in use stays.
    if (!menu.contains("products"))
        return false;
    m_directory = menu;
    return true;
}

QJsonObject DemoMenu::product(const QString &id) const
{
    return find(m_directory["products"], "id", id);
}

QJsonObject DemoMenu::dish(const QString &id) const
{
    return find(m_directory["dishes"], "id", id);
}

QJsonObject DemoMenu::package(const QString &id) const
{
    return find(m_directory["dishPackages"], "id", id);
}

QJsonObject DemoMenu::productByCode(const QString &code) const
{
    const QJsonArray products = m_directory["products"].toArray();
    for (const QJsonValue &product : products) {
        const QString gtin = product["gtin"].toString();
        // With the gtin "0460" a code "0104609" matches, as it begins with "01" and "0460". A
        // product without a gtin is left out, or it would match whatever begins with "01".
        if (product["barcodes"].toArray().contains(code) || (!gtin.isEmpty() && code.startsWith("01" + gtin)))
            return product.toObject();
    }
    return {};
}

bool DemoMenu::setAllowedForSale(const QString &productId, bool allowed)
{
    return editEntry(m_directory, "products", productId,
                     [allowed](QJsonObject &product) { product["allowedForSale"] = allowed; });
}
