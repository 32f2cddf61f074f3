#include "piritcommands.h"

#include "registeredline.h"

namespace veskfp::pirit
{

using Money = dec::decimal<2>;

template <class Value> static QByteArray number(Value value)
{
    return QByteArray::number(int(value));
}

/// Without trailing zeros: "1", "0.5", "12345.67".
static QByteArray decimalText(Money value)
{
    QByteArray text = value.toString().toLatin1();
    if (text.endsWith(".00"))
        text.chop(3);
    else if (text.endsWith('0'))
        text.chop(1);
    return text;
}

static Request request(Command command, const QByteArrayList &fields = {})
{
    return {command, fields.join(fs)};
}

static QByteArray operatorName()
{
    return encodeText(QStringLiteral("Кассир"));
}

Request statusFlags()
{
    return request(Command::StatusFlags);
}

Request shiftInfoZero(int counter)
{
    return request(Command::ShiftCounters, {number(counter)});
}

Request deviceInfo()
{
    return request(Command::DeviceInfo, {"21"});
}

Request printerState()
{
    return request(Command::PrinterState);
}

Request lastError()
{
    return request(Command::LastError, {"1"});
}

Request receiptInfo(StorageInfo info)
{
    return request(Command::StorageInfo, {number(info)});
}

Request startOfWork(const DateAndTime &now)
{
    return request(Command::StartOfWork, {now.date.toLatin1(), now.time.toLatin1()});
}

Request setDateTime(const DateAndTime &now)
{
    return request(Command::SetDateTime, {now.date.toLatin1(), now.time.toLatin1()});
}

Request startPrinting()
{
    return request(Command::PrintSetting, {"1", "0", "35"});
}

Request stopPrinting()
{
    return request(Command::PrintSetting, {"1", "0", "163"});
}

Request xReport()
{
    return request(Command::XReport, {operatorName()});
}

Request closeShift()
{
    return request(Command::CloseShift, {operatorName()});
}

Request openShift()
{
    return request(Command::OpenShift, {operatorName()});
}

Request startDoc(DocumentType type)
{
    // The last field is a zero byte, not the digit.
    return request(Command::OpenDocument, {number(type), "1", operatorName(), "", QByteArray(1, '\0')});
}

Request endDoc(CloseFlags flags)
{
    return {Command::CloseDocument, number(flags) + QByteArray(15, fs)};
}

Request cancelDoc()
{
    return request(Command::CancelDocument);
}

QList<Request> printInDoc(const QStringList &lines, TextAttribute attribute)
{
    QList<Request> requests;
    for (const QString &line : lines)
        requests << request(Command::PrintText, {encodeText(line), number(attribute)});
    return requests;
}

Request barcodeSend(BarcodeType type, const QString &text, int width, int length)
{
    const char *kind = type == BarcodeType::QR ? "8" : type == BarcodeType::Ean13 ? "2" : "";
    return request(Command::PrintBarcode, {"0", number(width), number(length), kind, encodeText(text)});
}

static int taxFromDec(Money rate)
{
    static const QList<Money> rates = {Money(20), Money(10), Money(0), Money(-1), Money(120), Money(110)};
    if (!rates.contains(rate)) {
        qCCritical(VeskPiritFPLogCat, "PiritFP: Unsupported tax value: %s", qUtf8Printable(rate.toString()));
        return 0;
    }
    return rates.indexOf(rate);
}

static Request registerPosition(const Position &position)
{
    qCDebug(VeskPiritFPLogCat) << position;
    const QString name = registeredName(position);
    const Money discount = discountOf(position);
    const char *discountKind = !position.hasDiscount ? "0" : discount >= Money() ? "2" : "4";
    Request result = request(Command::RegisterPosition,
                             {encodeText(name), "", decimalText(position.amount), decimalText(position.unitPrice()),
                              number(taxFromDec(position.tax)), "", "", discountKind, "",
                              decimalText(std::max(discount, -discount)), "", "", "", "", ""});
    result.data += fs;
    return result;
}

QList<Request> preRegisterPosition(const Position &position)
{
    const RegisteredLine whole = {position.amount, position.unitPrice(), position.price};
    QList<Request> requests;
    for (const RegisteredLine &line : linesAddingUpTo(position.sum(), whole)) {
        Position part = position;
        part.amount = line.quantity;
        if (part.hasDiscount)
            part.sumWithDiscount = line.price * line.quantity;
        requests << registerPosition(part);
    }
    return requests;
}

static int paymentFromString(const QString &name)
{
    if (name != QLatin1String("CARD"))
        qCWarning(VeskPiritFPLogCat, "PiritFP: unsupported payment type (%s), set as CARD", qUtf8Printable(name));
    return 1;
}

QList<Request> paymentInput(const QList<Payment> &payments)
{
    // The registrar takes payments only after the second subtotal.
    QList<Request> requests = {request(Command::Subtotal), request(Command::Subtotal)};
    for (const Payment &payment : payments) {
        if (payment.isFiscal)
            requests << request(Command::Payment,
                                {number(paymentFromString(payment.name)), decimalText(payment.amount), ""});
        else
            qCWarning(VeskPiritFPLogCat, "PiritFP: Nonfiscal payment, ignored %s", qUtf8Printable(payment.name));
    }
    return requests;
}

} // namespace veskfp::pirit
