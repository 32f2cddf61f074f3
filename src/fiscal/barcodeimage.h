#pragma once

#include "fiscaltypes.h"

#include <QImage>
#include <QLoggingCategory>

namespace veskfp
{

/// The picture of a code. It is null, with the reason in `log`, when the data cannot be encoded.
QImage createBarcode(const QByteArray &data, BarcodeType type, const QLoggingCategory &log);
/// False also when the disk has no room for all of it, which `QImage::save` does not notice.
bool saveBarcode(const QImage &image, const QString &path);

} // namespace veskfp
