#pragma once

#include "argument.h"
#include "enumholder.h"

#include <QLoggingCategory>

namespace veskfp
{

/// One kind of device with its driver.
template <class Device> struct DeviceKind {
    typename Device::DeviceType type;
    const QList<Argument> *settings;
    Device *(*construct)(const QVariantMap &args, QObject *parent);

    template <class Driver> static DeviceKind of(typename Device::DeviceType type)
    {
        return {type, &Driver::argsList,
                [](const QVariantMap &args, QObject *parent) -> Device * { return new Driver(args, parent); }};
    }
};

/// Makes the devices of one base class from their settings.
template <class Device> struct DeviceFactory {
    using DeviceType = typename Device::DeviceType;

    const char *className;
    const QLoggingCategory &(*category)();
    const char *typeWord; ///< what the log calls a device here
    const char *missingType; ///< the complaint about settings without a type; null when that is just an unknown type
    QList<DeviceKind<Device>> kinds;

    Device *create(const QVariantMap &args, QObject *parent) const
    {
        qCDebug(category, "%s::create(args)", className);
        const QString name = args.value(QStringLiteral("type")).toString();
        if (name.isEmpty() && missingType) {
            qCCritical(category, "%s: %s", className, missingType);
            return nullptr;
        }
        const auto type = enumFromName<DeviceType>(name, Device::deviceTypesEnum);
        if (!type) {
            qCCritical(category, "%s::create: Unknown %s name: '%s'. Candidates are: %s", className, typeWord,
                       qUtf8Printable(name), qUtf8Printable(enumNames(Device::deviceTypesEnum)));
            return nullptr;
        }
        return create(*type, args, parent);
    }

    Device *create(DeviceType type, const QVariantMap &args, QObject *parent) const
    {
        qCDebug(category, "%s::create(procType)", className);
        return kindOf(type, "create").construct(args, parent);
    }

    /// The log of an unknown name goes to `log` and calls the device `word`.
    QList<Argument> arguments(const QString &name, const QLoggingCategory &(*log)(), const char *word) const
    {
        const auto type = enumFromName<DeviceType>(name, Device::deviceTypesEnum);
        if (!type) {
            qCCritical(log, "%s::argumentsList: Unknown %s name: '%s'. Candidates are: %s", className, word,
                       qUtf8Printable(name), qUtf8Printable(enumNames(Device::deviceTypesEnum)));
            return {};
        }
        return *kindOf(*type, "arguments").settings;
    }

private:
    const DeviceKind<Device> &kindOf(DeviceType type, const char *function) const
    {
        for (const DeviceKind<Device> &kind : kinds) {
            if (kind.type == type)
                return kind;
        }
        qFatal("Unimplemented error: %s subclass %s not handled in '%s' method", className,
               Device::deviceTypesEnum.valueToKey(int(type)), function);
    }
};

} // namespace veskfp
