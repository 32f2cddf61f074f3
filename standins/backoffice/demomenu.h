#pragma once

#include <QJsonObject>

/// The restaurant's menu as the kiosk reads it, with the stop list.
class DemoMenu
{
public:
    DemoMenu();

    const QJsonObject &directory() const { return m_directory; }
    /// Takes another menu, such as a large one. False when the file holds none.
    bool load(const QString &path);

    QJsonObject product(const QString &id) const;
    QJsonObject dish(const QString &id) const;
    QJsonObject package(const QString &id) const;
    /// The product of a barcode or of a marking code, which begins with the product's number in world trade.
    QJsonObject productByCode(const QString &code) const;

    /// False when there is no such product.
    bool setAllowedForSale(const QString &productId, bool allowed);

private:
    QJsonObject m_directory;
};
