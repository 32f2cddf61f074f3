#pragma once

#include <QHash>
#include <QString>

namespace veskfp
{

/// The files that the folder of templates must hold, by their keys.
inline const QHash<QString, QString> printTemplates{
    {"receipt", "receipt.rtdf"},       {"strings", "strings.rtdf"},   {"reportZ", "reportZ.rtdf"},
    {"postfiscal", "postfiscal.rtdf"}, {"preorder", "preorder.rtdf"},
};

/// Those that it may hold.
inline const QHash<QString, QString> optionalTemplates{{"barcode", "barcode.rtdf"}};

} // namespace veskfp
