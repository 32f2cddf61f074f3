/*
 * Records the signals that Customer itself declares, so that a test can show what was emitted or
 * that nothing was. The constructor finds them by reflection and puts a QSignalSpy on each; take()
 * turns the catch into text and empties the spies.
 */
#pragma once

#include "customer.h"

#include <QSignalSpy>

#include <memory>
#include <vector>

Q_DECLARE_METATYPE(const Offers::OfferProgram *)

/// Writes down the signals of a customer with their arguments.
class SignalLog
{
public:
    explicit SignalLog(Customer *customer)
    {
        // A spy can store an argument only if the meta-type system knows its type.
        qRegisterMetaType<const Offers::OfferProgram *>();
        qRegisterMetaType<Customer::IdentifierType>();
        qRegisterMetaType<ReceiptDeliveryType::Type>();
        qRegisterMetaType<RequestCodeType::Type>();
        const QMetaObject &type = Customer::staticMetaObject;
        // Starts behind the inherited methods, which leaves out the signals of the base classes.
        for (int i = type.methodOffset(); i < type.methodCount(); ++i) {
            if (type.method(i).methodType() == QMetaMethod::Signal && !isClone(type.method(i)))
                m_spies.emplace_back(type.method(i).name(), std::make_unique<QSignalSpy>(customer, type.method(i)));
        }
    }

    /// In the order of their declaration.
    QStringList take()
    {
        QStringList calls;
        for (auto &[name, spy] : m_spies) {
            // Calls come out grouped by signal, not by the time of their emission.
            while (!spy->isEmpty()) {
                QStringList arguments;
                for (const QVariant &argument : spy->takeFirst())
                    arguments.append(argument.toString());
                calls.append(QString("%1(%2)").arg(QString(name), arguments.join(", ")));
            }
        }
        return calls;
    }

private:
    // moc adds a clone for a signal with default arguments; a spy on it too would count one
    // emission twice.
    static bool isClone(const QMetaMethod &method) { return method.attributes() & QMetaMethod::Cloned; }

    std::vector<std::pair<QByteArray, std::unique_ptr<QSignalSpy>>> m_spies;
};
