/*
 * Joins the request engine RA with the signals of Base. init() and selfMaintenance() connect the
 * socket; alreadyConnected() asks for the operators where a login is needed, react() goes on to
 * the login when that succeeds, and reportLogin() emits the final signal. Outcomes of requests
 * pass through postOutcome() to react(), which hands receipts and returns to the derived class.
 * Shift calls and status checks send no request and answer from what is known locally.
 */
#pragma once

#include "operationparams.h"
#include "post.h"
#include "ra.h"
#include "receiptsums.h"

namespace veskfp
{

/// What the cash register does alike as a fiscal printer and as a fiscal-only device; `Base` is the base class of that
/// kind. The register knows no shifts, so the state of the shift is only kept here.
template <class Base> class RADevice : public Base, public RA
{
public:
    bool valid() const override { return engineValid(); }
    bool canRegister(const OperationParams &receipt) const override
    {
        // An empty receipt totals 0 and is refused, as is one whose lines cancel out.
        return positionsTotal(receipt.positions) > dec::decimal<2>();
    }
    void init() override { connectSocket(true); }
    void selfMaintenance() override { connectSocket(false); }

    void requestDeviceInfo() override
    {
        // Base is a template parameter, so its members need this-> to be found.
        post(this, [this] { emit this->deviceInfoResult({MarkingSupport::None}); });
    }

    void statusCheck() override
    {
        if (!loggedIn())
            qCWarning(RALogCat, "%s", socketConnected() ? "Operator is not logged in" : "Socket is not connected");
        const DeviceStatus status = loggedIn() ? DeviceStatus::OK : DeviceStatus::NotConnected;
        post(this, [this, status] { emit this->statusCheckFinished(status); });
    }

    void shiftStateCheck() override
    {
        post(this, [this] { emit this->shiftStateCheckFinished(m_shiftState); });
    }

    void shiftOpen(const OperationParams &) override
    {
        m_shiftState = ShiftState::Opened;
        post(this, [this] { emit this->shiftOpenSuccess(); });
    }

    void shiftClose(const OperationParams &) override
    {
        m_shiftState = ShiftState::Closed;
        post(this, [this] { emit this->shiftCloseSuccess(); });
    }

    void validateMark(const OperationParams &) override { this->unsupported(Base::Operations::ValidateMark); }
    void clearMarkingTable() override { this->unsupported(Base::Operations::ClearMarkingTable); }

protected:
    struct Outcome {
        bool success = false;
        QVariantMap result;
        PrintStatuses status;
    };

    // Base is constructed before RA, so its part of the object is complete when RA receives this.
    RADevice(const QVariantMap &args, QObject *parent)
        : Base(parent)
        , RA(args, this)
    {
    }

    virtual void reportReceipt(const Outcome &outcome) = 0;
    virtual void reportReturn(const Outcome &outcome) = 0;

private:
    void requestSuccess() override { postOutcome({true, receiptResult(), {}}); }
    void requestFailed() override { postOutcome({false, {}, printStatuses()}); }

    void alreadyConnected() override
    {
        post(this, [this] {
            // Maintenance of a connection that is still logged in needs no new login; init goes
            // through it in either case.
            if (connectsForInit() || !loggedIn())
                return reqGetOperators();
            qCInfo(RALogCat, "Skipping maintenance");
            emit this->selfMaintenanceSuccess();
        });
    }

    void connectionFailed() override
    {
        post(this, [this] { reportLogin(false); });
    }

    void postOutcome(const Outcome &outcome)
    {
        // currentFunction() is read here and not inside the lambda body, so a request started in
        // between cannot change which function the outcome is reported for.
        post(this, [this, function = currentFunction(), outcome] { react(function, outcome); });
    }

    void react(RAFunction function, const Outcome &outcome)
    {
        switch (function) {
        case RAFunction::GetOperators:
            return outcome.success ? reqOperatorLogin() : reportLogin(false);
        case RAFunction::OperatorLogin:
            return reportLogin(outcome.success);
        case RAFunction::ReceiptPrinting:
            return reportReceipt(outcome);
        case RAFunction::PrintReturnReceipt:
            return reportReturn(outcome);
        // The outcome of a logout or of a request for receipt data ends here: it is logged and no
        // signal is emitted.
        default:
            qCCritical(RALogCat, "Ignoring unhandled request %s: %d", outcome.success ? "success" : "failed",
                       int(function));
        }
    }

    void reportLogin(bool success)
    {
        if (connectsForInit())
            emit success ? this->initSuccess() : this->initFailed();
        else
            emit success ? this->selfMaintenanceSuccess() : this->selfMaintenanceError();
    }

    // A new object counts the shift as open without any shiftOpen().
    ShiftState m_shiftState = ShiftState::Opened;
};

} // namespace veskfp
