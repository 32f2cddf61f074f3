#pragma once

#include "fptrparameters.h"
#include "operationparams.h"

#include <optional>

namespace veskfp
{

/// One line of text on the paper.
struct AtolTextLine {
    static constexpr int noFont = -1; ///< the device's own choice

    QString text;
    int font = noFont;
    fptr::Alignments alignment = fptr::AlignLeft;
    bool doubleSize = false;
};

/// Lays out the order summary: positions, total, payments, VAT and the order's number. Nothing, after a log line, when
/// a position has no price that could be shown.
std::optional<QList<AtolTextLine>> atolSummary(const OperationParams &params);

} // namespace veskfp
