#pragma once

#include <QMap>
#include <QString>

/// The texts that stand on a receipt for the codes of the Russian fiscal document format.
namespace veskfp
{

extern const QMap<unsigned int, QString> taxesTagStrings; ///< VAT rate, tag 1199
extern const QMap<unsigned int, QString> measureUnitStrings; ///< unit of measure, tag 2108
extern const QMap<unsigned int, QString> measureUnitStringsEn;
extern const QMap<unsigned int, QString> itemSignStrings; ///< subject of the payment, tag 1212
extern const QMap<unsigned int, QString> typeSignStrings; ///< payment method, tag 1214
extern const QMap<unsigned int, QString> markingStatusStrings; ///< result of the marking-code check, tag 2106

} // namespace veskfp
