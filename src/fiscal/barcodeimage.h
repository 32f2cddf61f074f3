#pragma once

#include "fiscaltypes.h"

#include <QImage>
#include <QLoggingCategory>

namespace veskfp
{

/// The picture of a code. It is null, with the reason in `log`, when the data cannot be encoded.
QImage createBarcode(const QByteArray &data, BarcodeType type, const QLoggingCategory &log);

} // namespace veskfp
