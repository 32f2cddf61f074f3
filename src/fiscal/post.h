#pragma once

#include <QObject>

#include <type_traits>

namespace veskfp
{

/// Emits a signal of `device`, or runs a function, on a later turn of the event loop, if the device still lives then.
template <class Device, class Call> void post(Device *device, Call call)
{
    QMetaObject::invokeMethod(device, call, Qt::QueuedConnection);
}

template <class Device, class Sender, class Value>
void post(Device *device, void (Sender::*signal)(Value), std::decay_t<Value> value)
{
    post(device, [device, signal, value] { emit(device->*signal)(value); });
}

} // namespace veskfp
