#pragma once

#include "veskfpbackend.h"

#include <QQueue>

#include <functional>

/// Keeps the session of the fiscal backend, which refuses whatever comes while it is busy or has no session, and which
/// ends the session with every failure.
///
/// Here requests wait for each other in the order in which they were made. Each continues with the session that is
/// active or gets a new one, and each is answered exactly once, perhaps inside the call.
class FiscalSession : public QObject
{
    Q_OBJECT

public:
    using Operations = veskfp::FiscalPrinter::Operations;

    enum class Purpose { None, OpenShift, CloseShift, Sale, Refund, ReconciliationSlip, FixPrinting };

    struct Result {
        bool success = false;
        /// False: nothing has happened. There was no session or no such device, or the device was not ready for the
        /// operation or does not have it.
        bool wasStarted = false;
        veskfp::PrintStatuses status = {};
        QVariantMap data = {};

        /// The document counts, even if it did not come out of the printer.
        bool isRegistered() const { return success || status.testFlag(veskfp::PrintStatus::FDFiscalized); }
        bool isInDoubt() const { return status.testFlag(veskfp::PrintStatus::InDoubt); }
    };
    using Answer = std::function<void(const Result &)>;

    FiscalSession(veskfp::VeskFPBackend *backend, QObject *parent);

    /// Has a session ready on that device.
    void open(Purpose purpose, const QString &device, const Answer &answer);
    /// Without a device the operation runs on the active one; those of the shift run on all.
    void run(Purpose purpose, const QString &device, Operations operation, const veskfp::OperationParams &params,
             const Answer &answer);
    /// Ends the session, if there is one when the earlier requests are done.
    void end();
    /// Calls back once no request is left, not even those that answers have made since.
    void whenIdle(const std::function<void()> &callback);

private:
    struct Request {
        Purpose purpose = Purpose::None; ///< none: the session is to end
        QString device = {};
        Operations operation = Operations::Idle;
        veskfp::OperationParams params = {};
        Answer answer = {};
    };

    void enqueue(const Request &request);
    void advance();
    void takeStep(const Request &request);
    void finish(const Result &result);

    void fiscalSessionStartFinished(bool success);
    void fiscalSessionEndFinished();
    void setActiveFiscalDeviceFinished(bool success);
    void fiscalOperationFinished(const veskfp::OperationResultCache &cache);

    veskfp::VeskFPBackend *const m_backend;
    QQueue<Request> m_requests; ///< the first one is being worked on
    QQueue<std::function<void()>> m_idleCallbacks;
    QString m_activeDevice;
    bool m_awaitsBackend = false;
    bool m_isAdvancing = false;
};
