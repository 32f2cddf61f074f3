/*
 * Works through a queue of requests to the fiscal backend, one backend call at a time. advance()
 * lets takeStep() make the next call that the first request still needs, and the backend's signal
 * lets the loop go on. The request stays at the head through all its steps, until finish() removes
 * it and gives the answer. For a sale on another device without a session, that means starting the
 * session, setting the device, running the operation and then answering. Idle callbacks get their
 * turn only when the queue is empty.
 */
#include "fiscalsession.h"

#include "corelog.h"

#include <QScopedValueRollback>

using veskfp::VeskFPBackend;

// The names serve the log messages only.
static const char *nameOf(FiscalSession::Purpose purpose)
{
    switch (purpose) {
    case FiscalSession::Purpose::OpenShift:
        return "open shift";
    case FiscalSession::Purpose::CloseShift:
        return "close shift";
    case FiscalSession::Purpose::Sale:
        return "sell flow";
    case FiscalSession::Purpose::Refund:
        return "refund flow";
    case FiscalSession::Purpose::ReconciliationSlip:
        return "reconciliation slip printing";
    case FiscalSession::Purpose::FixPrinting:
        return "fix printing";
    case FiscalSession::Purpose::None:
        break;
    }
    return "";
}

FiscalSession::FiscalSession(VeskFPBackend *backend, QObject *parent)
    : QObject(parent)
    , m_backend(backend)
{
    connect(backend, &VeskFPBackend::sessionStartFinished, this, &FiscalSession::fiscalSessionStartFinished);
    connect(backend, &VeskFPBackend::sessionEndFinished, this, &FiscalSession::fiscalSessionEndFinished);
    connect(backend, &VeskFPBackend::setActiveDeviceFinished, this, &FiscalSession::setActiveFiscalDeviceFinished);
    connect(backend, &VeskFPBackend::operationFinished, this, &FiscalSession::fiscalOperationFinished);
}

void FiscalSession::open(Purpose purpose, const QString &device, const Answer &answer)
{
    enqueue({.purpose = purpose, .device = device, .answer = answer});
}

void FiscalSession::run(Purpose purpose, const QString &device, Operations operation,
                        const veskfp::OperationParams &params, const Answer &answer)
{
    enqueue({purpose, device, operation, params, answer});
}

void FiscalSession::end()
{
    enqueue({});
}

void FiscalSession::whenIdle(const std::function<void()> &callback)
{
    m_idleCallbacks.enqueue(callback);
    advance();
}

void FiscalSession::enqueue(const Request &request)
{
    m_requests.enqueue(request);
    advance();
}

// The backend may answer inside the call, and an answer may make requests. Both only change what this loop finds.
void FiscalSession::advance()
{
    if (m_isAdvancing)
        return;
    const QScopedValueRollback advancing(m_isAdvancing, true);

    while (!m_awaitsBackend) {
        // The copy is needed because finish() may remove the head while takeStep() still uses it.
        // Requests are looked at first on each turn, so one made by an idle callback runs before
        // the next callback.
        if (!m_requests.isEmpty())
            takeStep(Request(m_requests.head()));
        else if (!m_idleCallbacks.isEmpty())
            m_idleCallbacks.dequeue()();
        else
            return;
    }
}

void FiscalSession::takeStep(const Request &request)
{
    const bool needsSession = request.purpose != Purpose::None;
    // Set before the call, because a backend that answers inside it clears the flag again. Set
    // afterwards, it would stay true and stop the queue.
    m_awaitsBackend = true;

    // At most one backend call per turn, in the order session, device, operation. A request to end
    // comes by here twice if a session is active: first it ends the session, then it finds none
    // and, having neither device nor operation, finishes.
    if (needsSession && !m_backend->sessionActive())
        m_backend->sessionStart();
    else if (!needsSession && m_backend->sessionActive())
        m_backend->sessionEnd();
    else if (!request.device.isEmpty() && request.device != m_activeDevice)
        m_backend->setActiveDevice(request.device);
    else if (request.operation != Operations::Idle)
        m_backend->startOperation(request.operation, request.params);
    else
        finish({.success = true, .wasStarted = true});
}

void FiscalSession::finish(const Result &result)
{
    // Taken off the queue before the answer runs, so that requests made by the answer line up
    // behind those already waiting.
    const Request request = m_requests.dequeue();
    if (request.answer)
        request.answer(result);
    m_awaitsBackend = false; // only now, or the session would seem idle in the middle of the answer
}

void FiscalSession::fiscalSessionStartFinished(bool success)
{
    qCDebug(CORE, "%s", Q_FUNC_INFO);
    const Purpose purpose = m_requests.head().purpose;
    if (success) {
        m_awaitsBackend = false;
    } else {
        // For a reconciliation slip a missing session is only a warning, for other purposes it is
        // critical. Either way just this request fails, and the next one tries to start a session
        // again.
        if (purpose == Purpose::ReconciliationSlip)
            qCWarning(CORE, "Failed to start fiscal session for%s", nameOf(purpose));
        else
            qCCritical(CORE, "Failed to start fiscal session for %s", nameOf(purpose));
        finish({});
    }
    advance();
}

void FiscalSession::fiscalSessionEndFinished()
{
    qCDebug(CORE, "%s", Q_FUNC_INFO);
    m_awaitsBackend = false;
    advance();
}

void FiscalSession::setActiveFiscalDeviceFinished(bool success)
{
    qCDebug(CORE, "%s", Q_FUNC_INFO);
    if (success) {
        // Remembered only after success and kept beyond the session, so later requests for the
        // same device skip this step.
        m_activeDevice = m_requests.head().device;
        m_awaitsBackend = false;
    } else {
        qCCritical(CORE, "Failed to set active device for %s", nameOf(m_requests.head().purpose));
        finish({});
    }
    advance();
}

void FiscalSession::fiscalOperationFinished(const veskfp::OperationResultCache &cache)
{
    qCDebug(CORE, "%s", Q_FUNC_INFO);
    const auto &entries = cache.results;
    // One failed entry makes the whole operation fail. Without entries it counts as a success, and
    // the other fields keep their defaults.
    const bool success = std::all_of(entries.begin(), entries.end(), [](const auto &entry) { return entry.success; });
    // Only the shift's operations have more than one entry, and those carry nothing but their success.
    const auto first = entries.isEmpty() ? veskfp::OperationResultCacheEntity() : entries.first();
    finish({.success = success, .wasStarted = first.wasStarted, .status = first.status, .data = first.data});
    advance();
}
