/*
 * Answers for an operation that a device does not offer, with the failure signal its caller waits
 * for.
 */
#include "veskfiscal.h"

#include "post.h"
#include "veskfiscalprinter.h"

Q_LOGGING_CATEGORY(VeskFiscalLogCat, "vesk.fp.fiscal")

namespace veskfp
{

VeskFiscal::VeskFiscal(QObject *parent)
    : QObject(parent)
{
}

void VeskFiscal::unsupported(Operations op)
{
    qCWarning(VeskFiscalPrinterLogCat) << op << "is not supported in" << deviceTypeInfo().type;
    // Posted, so that the failure does not arrive inside the call that asked for the operation.
    post(this, [this, op] {
        if (op == Operations::Fiscalize)
            emit fiscalizeFailed(PrintStatus::Undefined);
        else if (op == Operations::FiscalizeReturn)
            emit fiscalizeReturnFailed(PrintStatus::Undefined);
        else if (op == Operations::ValidateMark)
            emit validateMarkFailed();
    });
}

} // namespace veskfp
