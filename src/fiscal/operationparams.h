#pragma once

#include "fiscaltypes.h"
#include "position.h"

#include <QStringList>

namespace veskfp
{

struct Payment {
    QString name;
    dec::decimal<2> amount;
    bool isFiscal = false; ///< counts for the fiscal receipt
};

/// The input of one operation. Each operation reads only its own fields.
struct OperationParams {
    bool printReport = false; ///< ShiftOpen, ShiftClose

    // Receipts
    QString receiptId; ///< the same for every try at one receipt
    bool isInDoubt = false; ///< the last try at it has ended so, perhaps before the kiosk was started
    QList<Position> positions;
    QList<Payment> payments;
    QString receiptDeliveryAddress; ///< telephone number or e-mail address for an electronic receipt
    QVariantMap templateArgs;
    QVariantMap fiscalDocumentData; ///< what the fiscal half of a compound device returned, for its printing half

    QString documentTemplate; ///< PrintTemplateDocument: file name
    QVariantMap documentArgs;

    QStringList textLines; ///< PrintTextLines

    // PrintBarcode
    BarcodeType barcodeType = BarcodeType::QR;
    QString barcode;
    QString header;
    QString footer;

    FiscalData fiscalData; ///< ValidateMark: the marked item
    QVariantMap returnData; ///< returns: what the device told when it printed the sale's receipt
};

} // namespace veskfp
