#pragma once

#include <QJsonObject>

class DemoMenu;

qint64 toHundredths(const QJsonValue &price);
QJsonValue fromHundredths(qint64 price);

/// Prices the lines of a basket from the menu alone: what the kiosk reckons may already hold an earlier answer. All
/// amounts of money are hundredths.
class Pricing
{
public:
    Pricing(const DemoMenu &menu, int discountPercent);

    QJsonObject dish(const QJsonObject &line) const;
    QJsonObject package(QJsonObject line) const;

private:
    QJsonObject dish(QJsonObject line, qint64 price) const;
    /// Prices those options that belong to the group, and returns their sum.
    qint64 options(QJsonArray &lines, const QJsonObject &group, const QString &sizeId) const;
    qint64 price(const QString &productId, const QString &sizeId) const;
    qint64 discounted(qint64 price) const;

    const DemoMenu &m_menu;
    const int m_discountPercent;
};
