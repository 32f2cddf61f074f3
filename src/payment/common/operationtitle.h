#pragma once

#include "enumname.h"
#include "runningoperation.h"

/// The operation in the log line that tells its outcome, as in "QNB: payment cancel failed".
inline const char *operationTitle(RunningOperation::Type type)
{
    using Type = RunningOperation::Type;
    static const QMap<Type, const char *> titles{
        {Type::Init, "initialize"},
        {Type::TestConnection, "testconnection"},
        {Type::Payment, "payment"},
        {Type::PaymentCancelLast, "payment cancel"},
        {Type::PaymentReturn, "payment return"},
        {Type::Reconciliation, "reconciliation"},
    };
    return titles.value(type, enumName(type));
}
