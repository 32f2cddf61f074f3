#pragma once

#include "fiscalcontract.h"
#include "registrar.h"

#include <QTimer>

#include <memory>

Q_DECLARE_METATYPE(veskfp::Position)

/// The least that a registrar of this type needs, as text like all that comes from the settings file.
inline QVariantMap registrarSettings(const QString &type, const QVariantMap &more = {})
{
    QVariantMap settings = {{"type", type}};
    if (type == "Atol")
        settings["defaultReceiptReceiver"] = "shop@example.com";
    else
        settings.insert({{"port", "ttyACM0"},
                         {"password", "730195"},
                         {"summType", "Summ2"},
                         {"paperRollCheck", "true"},
                         {"paperSensorCheck", "false"}});
    settings.insert(more);
    return settings;
}

inline void shortenTimers(const QObject &owner)
{
    for (QTimer *timer : owner.findChildren<QTimer *>())
        timer->setInterval(1);
}

/// A position of marked goods; with a `unit` other than 0 it holds this `measure` of them.
inline veskfp::Position markedPosition(veskfp::MarkingType type, double price, int unit = 0, double measure = 1)
{
    veskfp::Position position = FiscalContract::position("Water", price);
    position.fiscalData
        = {type,          unit, 33, FiscalContract::money(measure), "04600000000008", "030", "21.11.2023", "1944",
           "mode=horeca", {},   -1};
    return position;
}

inline veskfp::Position discounted(veskfp::Position position, double sum)
{
    position.hasDiscount = true;
    position.sumWithDiscount = FiscalContract::money(sum);
    return position;
}

/// A driver from its factory, under the contract's watch, with a registrar that is as good as new.
template <class Device = veskfp::VeskFiscalPrinter> struct RegistrarBench {
    explicit RegistrarBench(const QString &type, const QVariantMap &settings = {})
        : registrar(Registrar::of(type) = Registrar())
        , device(Device::create(registrarSettings(type, settings), nullptr))
        , contract(*device)
    {
        shortenTimers(*device);
    }
    // The driver says goodbye to its device when what a fault has captured is gone.
    ~RegistrarBench() { registrar.fault = {}; }

    /// Starts the driver and opens the shift, and forgets the calls and the paper that this took.
    bool open()
    {
        const bool started = run("init") == "initSuccess" && registrar.openShift();
        registrar.calls.clear();
        registrar.paper.clear();
        return started;
    }

    QByteArray run(const QByteArray &name, const veskfp::OperationParams &params = FiscalContract::sample())
    {
        return contract.run(name, params);
    }

    /// -1 without an answer.
    int status() { return run("statusCheck") == "statusCheckFinished" ? int(contract.answer().deviceStatus) : -1; }

    Registrar &registrar;
    std::unique_ptr<Device> device;
    FiscalContract contract;
};

/// Looks only at the entries that are named. An invalid value among the expected ones says that the entry must be
/// missing.
#define COMPARE_ENTRIES(map, ...)                                                                                      \
    do {                                                                                                               \
        const QVariantMap actualEntries = map;                                                                         \
        const QVariantMap expectedEntries = __VA_ARGS__;                                                               \
        for (const QString &key : expectedEntries.keys())                                                              \
            QVERIFY2(actualEntries[key] == expectedEntries[key],                                                       \
                     qPrintable(key + " is \"" + actualEntries[key].toString() + '"'));                                \
    } while (false)
