/*
 * Turns the signals of a fiscal backend into plain values that a test can compare after the fact.
 * Finished operations and changes of session, device and shift become short lines of text in one
 * list. The last operation result, the statuses and the states are also kept whole, each new
 * signal replacing the value before it.
 */
#pragma once

#include "veskfpbackend.h"

#include <QMetaEnum>

/// Writes down what a backend tells, in the order in which it comes. Statuses and states come as devices are polled and
/// are kept apart.
class BackendClient : public QObject
{
public:
    // Signals emitted before this runs are not recorded, so create the client before giving the
    // backend any work. With this as context, the connections end when the client is destroyed.
    explicit BackendClient(veskfp::VeskFPBackend *backend)
    {
        using namespace veskfp;
        connect(backend, &VeskFPBackend::addDevicesFinished, this, [this](const AddDevicesResult &result) {
            events << QStringLiteral("added %1: %2").arg(result.code).arg(QStringList(result.devices.keys()).join(' '));
        });
        connect(backend, &VeskFPBackend::sessionStartFinished, this,
                [this](bool success) { events << QStringLiteral("started %1").arg(success); });
        connect(backend, &VeskFPBackend::sessionEndFinished, this,
                [this](bool success) { events << QStringLiteral("ended %1").arg(success); });
        connect(backend, &VeskFPBackend::sessionActiveChanged, this,
                [this](bool active) { events << QStringLiteral("active %1").arg(active); });
        connect(backend, &VeskFPBackend::setActiveDeviceFinished, this,
                [this](bool success) { events << QStringLiteral("device set %1").arg(success); });
        // The text has one name=success pair per device, so a failed sale on device a reads
        // "PrintFiscalReceipt a=0".
        connect(backend, &VeskFPBackend::operationFinished, this, [this](const OperationResultCache &result) {
            lastResult = result;
            QString text = key(result.op);
            for (auto it = result.results.begin(); it != result.results.end(); ++it)
                text += QStringLiteral(" %1=%2").arg(it.key()).arg(it->success);
            events << text;
        });
        // Till::open waits for the word "shifts", so keep it in the text.
        connect(backend, &VeskFPBackend::shiftStatesChanged, this, [this](const ShiftStateCache &shifts) {
            QString text = QStringLiteral("shifts");
            for (auto it = shifts.begin(); it != shifts.end(); ++it)
                text += QStringLiteral(" %1=%2").arg(it.key(), key(*it));
            events << text;
        });
        connect(backend, &VeskFPBackend::devicesStatusesChanged, this,
                [this](const DeviceStatusesCache &map) { statuses = map; });
        connect(backend, &VeskFPBackend::devicesStatesChanged, this,
                [this](const DeviceStatesCache &map) { states = map; });
    }

    QStringList events;
    veskfp::OperationResultCache lastResult;
    veskfp::DeviceStatusesCache statuses;
    veskfp::DeviceStatesCache states;

private:
    // The enum must be known to the Qt meta-object system. A value without a name gives an empty
    // string.
    template <class Enum> static QString key(Enum value)
    {
        return QLatin1String(QMetaEnum::fromType<Enum>().valueToKey(int(value)));
    }
};
