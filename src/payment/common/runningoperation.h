#pragma once

#include "patienttimer.h"

#include <QObject>
#include <QStringList>
#include <QVariantMap>

#include <chrono>

class VeskPayment;

/// The one operation that a terminal is busy with. It turns the operation's end into the terminal's signal, once and
/// on a later turn of the event loop, and ends it with an error when the device stays silent.
class RunningOperation : public QObject
{
    Q_OBJECT

public:
    enum class Type {
        Idle,
        Init,
        TestConnection,
        ShowServiceMenu,
        Payment,
        PaymentCancelLast,
        PaymentReturn,
        Reconciliation,
        SelfMaintenance,
        PaymentVoid, ///< No signal of `VeskPayment` ends it: a terminal that has it posts its own.
    };
    Q_ENUM(Type)

    enum class Result { Undefined, Success, Error, Failed };
    Q_ENUM(Result)

    explicit RunningOperation(VeskPayment *terminal);

    Type type() const { return m_type; }
    bool isIdle() const { return m_type == Type::Idle; }

    /// Only while idle: each terminal refuses a second operation in its own way.
    void begin(Type type);
    /// Gives the device this long from now on. There is no way to switch the guard off but to end.
    void guard(std::chrono::milliseconds limit);
    /// Becomes idle and posts the outcome. Does nothing while idle, so a late or repeated answer is harmless.
    void finish(Result result, const QStringList &slip = {}, const QVariantMap &transactionData = {});
    /// Becomes idle without a signal: only for an operation whose call returns false.
    void abandon();
    /// Posts the outcome of an operation that is answered or refused on the spot; the running one is not touched.
    /// Whatever is neither a success nor a decline that the operation can have is its error.
    void post(Type type, Result result, const QStringList &slip = {}, const QVariantMap &transactionData = {});

    /// Whether the running operation is one of those for which a terminal prints a slip.
    bool hasSlip() const { return !slipKind().isEmpty(); }
    /// As `VeskPayment::saveSlip()` takes it; empty for an operation without a slip.
    QString slipKind() const;
    /// Files the slip under the kind of the running operation, so it belongs before `finish()`.
    void saveSlip(const QStringList &lines) const;

signals:
    /// The guard ran out. Unless a receiver finishes the operation or guards it anew, it then ends with its error.
    void timedOut();

private:
    void onGuardTimeout();
    void emitOutcome(Type type, Result result, const QStringList &slip, const QVariantMap &transactionData);

    VeskPayment *m_terminal;
    Type m_type = Type::Idle;
    PatientTimer m_guard{this};
};
