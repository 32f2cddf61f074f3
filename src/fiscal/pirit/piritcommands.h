#pragma once

#include "operationparams.h"
#include "piritframe.h"

/// The requests that the driver sends.
namespace veskfp::pirit
{

enum class DocumentType { Barcode = 1, SilentSale = 2, Service = 17, Sale = 18, Return = 19 };
enum class CloseFlags { Cut = 0, ServiceUncut = 1, ReceiptUncut = 5 };
enum class TextAttribute { Plain = 0, LargeFM = 48, Large = 54 };
enum class StorageInfo { State = 2, Shift = 6, LastDocument = 19 };

struct DateAndTime {
    QString date;
    QString time;
};

Request statusFlags();
Request shiftInfoZero(int counter);
Request deviceInfo();
Request printerState();
Request lastError();
Request receiptInfo(StorageInfo info);

Request startOfWork(const DateAndTime &now);
Request setDateTime(const DateAndTime &now);
Request startPrinting();
Request stopPrinting();

Request xReport();
Request closeShift();
Request openShift();

Request startDoc(DocumentType type);
Request endDoc(CloseFlags flags);
Request cancelDoc();
QList<Request> printInDoc(const QStringList &lines, TextAttribute attribute = TextAttribute::Plain);
Request barcodeSend(BarcodeType type, const QString &text, int width, int length);

/// One request, or two where no single unit price gives the discounted sum.
QList<Request> preRegisterPosition(const Position &position);
/// The subtotals and the fiscal payments.
QList<Request> paymentInput(const QList<Payment> &payments);

} // namespace veskfp::pirit
