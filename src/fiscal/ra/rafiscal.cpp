/*
 * Translates the outcome of a receipt or return into the fiscalize signals: a receipt passes on
 * its result, a return only its success, and either failure the printer status.
 */
#include "rafiscal.h"

namespace veskfp
{

RAFiscal::RAFiscal(const QVariantMap &args, QObject *parent)
    : RADevice(args, parent)
{
}

void RAFiscal::reportReceipt(const Outcome &outcome)
{
    if (outcome.success)
        emit fiscalizeSuccess(outcome.result);
    else
        emit fiscalizeFailed(outcome.status);
}

void RAFiscal::reportReturn(const Outcome &outcome)
{
    if (outcome.success)
        emit fiscalizeReturnSuccess();
    else
        emit fiscalizeReturnFailed(outcome.status);
}

} // namespace veskfp
