#include "ksafiscal.h"

#include "barcodeimage.h"
#include "post.h"
#include "receiptsums.h"

#include <QDateTime>
#include <QFile>

Q_LOGGING_CATEGORY(VeskKSAFiscalLogCat, "vesk.fp.fiscal.ksa", QtInfoMsg)

namespace veskfp
{

enum class InvoiceTag : char { Seller = 1, VatNumber, Time, Total, VatTotal };

static constexpr int maxFieldSize = 255; // the length has one byte

static QByteArray field(InvoiceTag tag, const QString &value)
{
    const QByteArray bytes = value.toUtf8();
    return QByteArray(1, char(tag)) + char(bytes.size()) + bytes;
}

static bool fitsField(const QVariantMap &args, const char *name)
{
    const int size = args.value(QLatin1String(name)).toString().toUtf8().size();
    if (size > 0 && size <= maxFieldSize)
        return true;
    qCCritical(VeskKSAFiscalLogCat, "KSAFiscal: %s must have 1 to %d bytes, it has %d", name, maxFieldSize, size);
    return false;
}

static dec::decimal<2> vatTotal(const QList<Position> &positions, bool vatIncluded)
{
    const dec::decimal<2> hundred(100);
    dec::decimal<2> total;
    for (const Position &line : positions) {
        if (line.tax >= hundred) // a calculated rate, 115 for 15/115
            total += includedVat(line.sum(), line.tax - hundred);
        else if (line.tax > dec::decimal<2>())
            total += vatIncluded ? includedVat(line.sum(), line.tax) : line.sum() * line.tax / hundred;
    }
    return total;
}

KSAFiscal::KSAFiscal(const QVariantMap &args, QObject *parent)
    : VeskFiscal(parent)
    , m_qrFilename(args.value(QStringLiteral("qrFilename")).toString())
{
    if (!Argument::validateArgs(args, argsList) || !fitsField(args, "companyName") || !fitsField(args, "vatNum"))
        return;
    if (m_qrFilename.isEmpty()) {
        qCCritical(VeskKSAFiscalLogCat, "KSAFiscal: qrFilename is empty");
        return;
    }
    m_tlvHead = field(InvoiceTag::Seller, args.value(QStringLiteral("companyName")).toString())
        + field(InvoiceTag::VatNumber, args.value(QStringLiteral("vatNum")).toString());
    m_vatIncluded = Argument::values(args, argsList).value(QStringLiteral("vatIncluded")).toBool();
    m_valid = true;
}

void KSAFiscal::init()
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Init");
    post(this, &KSAFiscal::initSuccess);
}

void KSAFiscal::requestDeviceInfo()
{
    post(this, [this] { emit deviceInfoResult({}); });
}

void KSAFiscal::statusCheck()
{
    post(this, [this] { emit statusCheckFinished(DeviceStatus::OK); });
}

void KSAFiscal::shiftStateCheck()
{
    post(this, [this] { emit shiftStateCheckFinished(m_shiftState); });
}

void KSAFiscal::selfMaintenance()
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Self maintenance");
    post(this, &KSAFiscal::selfMaintenanceSuccess);
}

void KSAFiscal::shiftOpen(const OperationParams &)
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Open shift");
    m_shiftState = ShiftState::Opened;
    post(this, &KSAFiscal::shiftOpenSuccess);
}

void KSAFiscal::shiftClose(const OperationParams &)
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Close shift");
    m_shiftState = ShiftState::Closed;
    post(this, [this] { emit shiftCloseSuccess(); });
}

void KSAFiscal::fiscalize(const OperationParams &params)
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Fiscalize");
    const QByteArray invoice = m_tlvHead
        + field(InvoiceTag::Time, QDateTime::currentDateTimeUtc().toString(Qt::ISODate))
        + field(InvoiceTag::Total, positionsTotal(params.positions).toString())
        + field(InvoiceTag::VatTotal, vatTotal(params.positions, m_vatIncluded).toString());
    createQR(invoice.toBase64());
    // Also without a picture: the guest has paid and needs the receipt with the order's number.
    post(this, [this] { emit fiscalizeSuccess(); });
}

void KSAFiscal::createQR(const QByteArray &text) const
{
    const QImage image = createBarcode(text, BarcodeType::QR, VeskKSAFiscalLogCat());
    if (saveBarcode(image, m_qrFilename))
        return;
    if (!image.isNull())
        qCCritical(VeskKSAFiscalLogCat, "Image not saved");
    QFile::remove(m_qrFilename); // or the receipt would show the last guest's invoice
}

void KSAFiscal::fiscalizeReturn(const OperationParams &)
{
    qCInfo(VeskKSAFiscalLogCat, "KSAFiscal: Fiscalize return");
    post(this, [this] { emit fiscalizeReturnSuccess(); });
}

void KSAFiscal::validateMark(const OperationParams &)
{
    qCCritical(VeskKSAFiscalLogCat, "KSAFiscal::validateMark: Marking is not supported");
    emit validateMarkFailed();
}

void KSAFiscal::clearMarkingTable()
{
    qCCritical(VeskKSAFiscalLogCat, "KSAFiscal::clearMarkingTable: Marking is not supported");
}

} // namespace veskfp
