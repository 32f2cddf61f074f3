/*
 * Each function prepares a failure before the sale or refund runs: in the terminal's outcomes, in
 * the registrar's failures, or through tell(). They share one signature, so that a test can pass
 * them around as values, and they can be combined as in failOrderAndReceipt().
 */
#pragma once

#include "shownkiosk.h"

/// Makes a coming sale or refund fail. Every theme has to show each of them.
using Mishap = void (*)(ShownKiosk &);
Q_DECLARE_METATYPE(Mishap)

inline void declineAtTerminal(ShownKiosk &kiosk)
{
    kiosk.terminal().outcomes << ScriptedTerminal::Error;
}

inline void breakTerminal(ShownKiosk &kiosk)
{
    // The outcome is the same as for a declined card; only isFixable tells the two apart.
    declineAtTerminal(kiosk);
    kiosk.terminal().isFixable = false;
}

inline void refuseOrder(ShownKiosk &kiosk)
{
    kiosk.tell("refuse finalize");
}

inline void failReceipt(ShownKiosk &kiosk)
{
    kiosk.registrar().failures.insert(veskfp::FiscalPrinter::Operations::PrintFiscalReceipt, {});
}

inline void failOrderAndReceipt(ShownKiosk &kiosk)
{
    refuseOrder(kiosk);
    failReceipt(kiosk);
}

inline void failReturnReceipt(ShownKiosk &kiosk)
{
    kiosk.registrar().failures.insert(veskfp::FiscalPrinter::Operations::PrintFiscalReturnReceipt, {});
}

inline void refuseRefundConfirmation(ShownKiosk &kiosk)
{
    kiosk.tell("refuse PaymentReturned");
}
