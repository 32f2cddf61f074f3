#pragma once

#include "runningoperation.h"

#include <QHash>

/// A terminal's result codes with their texts. Codes are compared exactly: "1" is not "001".
using CodeTable = QHash<QString, QString>;

struct CodeMeaning {
    /// Undefined for a code that stands in no table.
    RunningOperation::Result result = RunningOperation::Result::Undefined;
    QString text;
};

/// A code that stands in several tables means the worst of them.
inline CodeMeaning meaningOf(const QString &code, const CodeTable &successes, const CodeTable &declines,
                             const CodeTable &errors = {})
{
    if (errors.contains(code))
        return {RunningOperation::Result::Error, errors.value(code)};
    if (declines.contains(code))
        return {RunningOperation::Result::Failed, declines.value(code)};
    if (successes.contains(code))
        return {RunningOperation::Result::Success, successes.value(code)};
    return {};
}
