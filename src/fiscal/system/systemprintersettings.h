#pragma once

#include <QString>

namespace veskfp
{

/// The group [Document] of the print settings file, which is only ever read.
struct SystemPrinterSettings {
    int fontSize = 0; ///< points
    QString pageSize; ///< not used: a page is as long as its document
    QString printer;
    int lineWidth = 0; ///< the paper's, in millimetres

    bool loadSettings(const QString &path);
};

} // namespace veskfp
