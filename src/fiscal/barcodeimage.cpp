#include "barcodeimage.h"

#include <QFile>

#include <zint.h>

#include <memory>

namespace veskfp
{

static bool chooseSymbology(zint_symbol &symbol, BarcodeType type, int length, const QLoggingCategory &log)
{
    switch (type) {
    case BarcodeType::QR:
        symbol.symbology = BARCODE_QRCODE;
        symbol.scale = 2;
        symbol.option_1 = 2; // error correction level M
        symbol.option_2 = 0; // as large as the data need
        return true;
    case BarcodeType::Ean13:
        symbol.symbology = BARCODE_EANX;
        if (length == 9 || length == 11 || length == 13)
            return true;
        qCCritical(log, "Invalid data length. Barcode data length should be 9, 11 or 13 symbols");
        return false;
    }
    qCCritical(log, "Invalid veskfp barcode type");
    return false;
}

QImage createBarcode(const QByteArray &data, BarcodeType type, const QLoggingCategory &log)
{
    const std::unique_ptr<zint_symbol, decltype(&ZBarcode_Delete)> symbol(ZBarcode_Create(), ZBarcode_Delete);
    if (!chooseSymbology(*symbol, type, data.size(), log))
        return {};

    const auto *bytes = reinterpret_cast<const unsigned char *>(data.constData());
    const int result = ZBarcode_Encode_and_Buffer(symbol.get(), bytes, data.size(), 0);
    if (result != 0)
        qCWarning(log, "%s", symbol->errtxt);
    if (result >= ZINT_ERROR) {
        qCCritical(log, "Zint Error %d", result);
        return {};
    }
    const int width = symbol->bitmap_width;
    return QImage(symbol->bitmap, width, symbol->bitmap_height, 3 * width, QImage::Format_RGB888).copy();
}

bool saveBarcode(const QImage &image, const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::WriteOnly) && image.save(&file, "PNG") && file.flush();
}

} // namespace veskfp
