/*
 * Has the device check marking codes, in two ways that share the preparation, the start and the
 * polling. `validateMark()` returns at once, is driven by `m_markPollTimer` and ends in a
 * callback; it declines a code with any result but the valid one. `validateMarkingCode()` holds
 * its caller until the result is there. Both count their polls in `m_markPollCount` and use the
 * same library parameters, so only one check can run at a time.
 */
#include "atol.h"

#include "registeredline.h"

#include <QEventLoop>

namespace veskfp
{

static constexpr int maxMarkPolls = 25;

// Both values come from `openDevice()`; until it has read them the answer is `None`.
MarkingSupport Atol::getMarkingSupportLevel() const
{
    qCInfo(VeskAtolLogCat, "Requesting supported marking level");
    return m_platform5 && m_ffdVersion >= 120 ? MarkingSupport::Full : MarkingSupport::None;
}

void Atol::clearMarkingTable()
{
    cancelUnfinishedValidation();
    m_library.run(FptrLibrary::ClearMarkingCodeValidationResult);
    qCInfo(VeskAtolLogCat, "Atol: Clear marking table finished");
}

void Atol::cancelUnfinishedValidation()
{
    m_library.run(FptrLibrary::CheckMarkingCodeValidationsReady);
    if (m_library.readBool(fptr::MarkingCheckFinished))
        return;
    qCInfo(VeskAtolLogCat, "Atol: We have unfinished validations, cancelling");
    m_library.run(FptrLibrary::CancelMarkingCodeValidation);
}

// The cancelling runs commands of its own, so it comes before the parameters are set. Until
// `beginValidation()` a caller may add parameters but should run no other command.
void Atol::prepareValidation(const FiscalData &fiscalData, bool isReturn)
{
    cancelUnfinishedValidation();
    m_library.setInt(fptr::MarkingCodeKind, 256);
    m_library.setStr(fptr::MarkingCode, fiscalData.tag2000);
    setMarkingCodeStatus(fiscalData, isReturn);
    // Quantity and unit go together: with `tag2108` at 0 the quantity is left out as well, even if
    // `tag1023` holds one.
    if (fiscalData.tag2108 > 0) {
        m_library.setDouble(fptr::LineQuantity, fiscalData.tag1023.toDouble());
        m_library.setInt(fptr::LineUnit, fiscalData.tag2108);
    }
    m_library.setInt(fptr::MarkingMode, 0);
}

void Atol::setMarkingCodeStatus(const FiscalData &fiscalData, bool isReturn)
{
    m_library.setInt(fptr::MarkingPlannedStatus, plannedItemStatus(fiscalData, isReturn));
}

bool Atol::beginValidation()
{
    // After a timeout the counter stands at 25. Without the reset the next check would fail at its
    // first unfinished poll.
    m_markPollCount = 0;
    return run(FptrLibrary::BeginMarkingCodeValidation, "Atol: Failed to start marking code validation");
}

/// A check that has failed is cancelled in the device.
Atol::MarkCheck Atol::pollValidation()
{
    if (run(FptrLibrary::GetMarkingCodeValidationStatus, "Atol: Failed to get marking code validation status")) {
        if (m_library.readBool(fptr::MarkingCheckFinished))
            return MarkCheck::Finished;
        // Polls 1 to 24 may find the check unfinished; the 25th then gives up. The finished flag
        // is tested first, so a check that is done by the 25th poll still counts.
        if (++m_markPollCount < maxMarkPolls)
            return MarkCheck::Running;
        qCCritical(VeskArgumentLogCat, "Atol: Marking code validation timeout exceeded");
    }
    m_library.run(FptrLibrary::CancelMarkingCodeValidation);
    return MarkCheck::Failed;
}

// A wrong type or a refused start calls `validateMarkFailed()` inside this call; otherwise the
// callback comes later from the timer's handler. The code is always checked as for a sale, not a
// return.
void Atol::validateMark(const OperationParams &params)
{
    if (params.fiscalData.marked != MarkingType::Permissive) {
        qCCritical(VeskAtolLogCat, "Atol: Marking type is not permissive");
        return validateMarkFailed();
    }
    prepareValidation(params.fiscalData, false);
    if (beginValidation())
        m_markPollTimer.start();
    else
        validateMarkFailed();
}

// Makes one poll per call and starts the timer again for as long as the check is running.
void Atol::getMCValidationStatusHandler()
{
    const MarkCheck check = pollValidation();
    if (check == MarkCheck::Running)
        return m_markPollTimer.start();
    if (check == MarkCheck::Failed)
        return validateMarkFailed();

    const unsigned result = m_library.readInt(fptr::MarkingCheckResult);
    if (result == fptr::validMarkingCode) {
        m_library.run(FptrLibrary::AcceptMarkingCode);
        qCInfo(VeskArgumentLogCat, "Atol: Validation finished. Marking code accepted");
        validateMarkSuccess();
    } else {
        m_library.run(FptrLibrary::DeclineMarkingCode);
        qCCritical(VeskAtolLogCat, "Atol: Bad online validation result (FFD tag 2106: %i). Marking code declined",
                   result);
        validateMarkFailed();
    }
}

/// Waits for the device's result and accepts the code whatever that is: the goods are paid, and the result goes into
/// the receipt.
std::optional<unsigned> Atol::validateMarkingCode(const FiscalData &fiscalData, bool isReturn)
{
    prepareValidation(fiscalData, isReturn);
    if (fiscalData.marked == MarkingType::OSU)
        m_library.setBool(fptr::MarkingOsuFlag, true);
    m_library.setBool(fptr::MarkingReceiptFlag, false);
    qCDebug(VeskAtolLogCat, "Atol: Marking code validation start");
    if (!beginValidation())
        return {};

    // The loop delivers all other events of the thread too, not just the ticks. Whatever they set
    // off must not start another device operation, or it would disturb this check.
    QEventLoop loop;
    QTimer ticks;
    std::optional<unsigned> result;
    QObject::connect(&ticks, &QTimer::timeout, &loop, [&] {
        const MarkCheck check = pollValidation();
        if (check == MarkCheck::Running)
            return;
        // A failed check leaves `result` empty, which the caller can tell from a result of 0.
        if (check == MarkCheck::Finished) {
            result = m_library.readInt(fptr::MarkingCheckResult);
            m_library.run(FptrLibrary::AcceptMarkingCode);
            qCDebug(VeskArgumentLogCat, "Atol: Marking code validation finished");
        }
        ticks.stop();
        loop.quit();
    });
    // Polls as often as `validateMark()` does, but with a timer of its own, so that the handler
    // with the callbacks stays out of it.
    ticks.start(m_markPollTimer.interval());
    loop.exec();
    return result;
}

} // namespace veskfp
