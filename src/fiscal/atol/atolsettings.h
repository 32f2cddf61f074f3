#pragma once

#include "argument.h"

namespace veskfp
{

/// The settings of an ATOL device. Each device class takes some of them; the others keep these values.
struct AtolSettings {
    bool orderNumInsideReceipt = false; ///< order and locator number before the positions, not after the receipt
    bool orderNumAsText = false;
    bool printDataInNonFiscalDoc = false;
    bool printMissingReports = false;
    bool noVAT = false; ///< positions are registered without a tax type
    QString kktIP;
    QString kktPort;
    QString kktUSB;
    QString defaultReceiptReceiver;
    bool skipDefaultSNOCheck = false;
    int defaultQrScale = 10;
    int deviceLineLengthPx = 576; ///< until the device has told its own
    QString cashierName = QStringLiteral("Кассир");
    QString cashierINN = QStringLiteral("966797094480");

    /// The descriptors of these settings, in this order.
    static QList<Argument> arguments(const QStringList &names);
    static QList<Argument> allArguments();

    /// Takes from `args` what `list` names.
    void read(const QVariantMap &args, const QList<Argument> &list);
};

} // namespace veskfp
