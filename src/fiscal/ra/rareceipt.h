#pragma once

#include "position.h"

#include <QJsonObject>

namespace veskfp
{

/// A receipt as the Armenian cash register takes it and as templates show it afterwards.
struct RAReceipt {
    QList<Position> positions;
    /// For all positions; their own are not sent.
    QString adgCode;
    int department = 0;
    int cashier = 0;

    /// A discounted position needs an amount to have a price.
    bool isValid() const;
    /// The request without its sequential number. Everything counts as paid by card.
    QJsonObject request() const;
    /// The register's answer, joined with what was sent.
    QVariantMap result(const QJsonObject &answer) const;

private:
    QJsonArray populateItems() const;
    QJsonObject populateItem(const Position &position, int productCode) const;
};

} // namespace veskfp
