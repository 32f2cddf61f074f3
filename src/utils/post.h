#pragma once

#include <QObject>

#include <type_traits>

/// Emits a signal of `object`, or runs a function, on a later turn of the event loop, if the object still lives then.
template <class Object, class Call> void post(Object *object, Call call)
{
    QMetaObject::invokeMethod(object, call, Qt::QueuedConnection);
}

template <class Object, class Sender, class Value>
void post(Object *object, void (Sender::*signal)(Value), std::decay_t<Value> value)
{
    post(object, [object, signal, value] { emit(object->*signal)(value); });
}
