#pragma once

#include "veskfiscal.h"
#include "veskfiscalprinter.h"
#include "veskprinter.h"

#include <QMetaMethod>
#include <QTest>
#include <QTimer>

#include <algorithm>
#include <functional>
#include <optional>

/// Checks of one fiscal printer, fiscal-only device or printer what the kiosk relies on with all of them: every
/// operation ends in exactly one of its own signals. The test of a driver plays its device and runs
///
///     FiscalContract contract(*device);
///     contract.runsEveryOperation();
///     QCOMPARE(contract.failures(), QByteArrayList({"printTemplateDocumentFailed"}));
///
/// once with each device that can happen: one that works, one that refuses, one that stays silent and one that hangs
/// up. Only the outcomes tell whether the driver did what it should with this device, so compare them each time. Single
/// operations are run under the same watch:
///
///     QCOMPARE(contract.run("printFiscalReceipt", params), "printFiscalReceiptFailed");
///     QCOMPARE(contract.answer().printStatus, PrintStatus::FDOpened);
class FiscalContract : public QObject
{
public:
    using Params = veskfp::OperationParams;

    /// What came with the last outcome.
    struct Answer {
        QVariantMap data;
        veskfp::PrintStatuses printStatus;
        veskfp::DeviceStatuses deviceStatus;
        veskfp::ShiftState shiftState = veskfp::ShiftState::Undefined;
        veskfp::MarkingSupport markingSupport = veskfp::MarkingSupport::None;
    };

    /// The operations are started as the device's manager does it, and operationFinished() must tell the same.
    explicit FiscalContract(veskfp::VeskFiscalPrinter &device)
    {
        using D = veskfp::VeskFiscalPrinter;
        using Op = D::Operations;
        const auto start
            = [&device](Op op) { return [&device, op](const Params &p) { device.startOperation(op, p); }; };
        const auto addStarted = [&](const char *name, Op op, auto... outcomes) {
            add(device, name, start(op), outcomes...);
            m_operations.last().op = op;
        };
        addLifeCycle(device);
        add(device, "shiftStateCheck", &D::shiftStateCheck, &D::shiftStateCheckFinished);
        addStarted("shiftOpen", Op::ShiftOpen, &D::shiftOpenSuccess, &D::shiftOpenFailed);
        addStarted("validateMark", Op::ValidateMark, &D::validateMarkSuccess, &D::validateMarkFailed);
        addStarted("clearMarkingTable", Op::ClearMarkingTable);
        addStarted("fiscalize", Op::Fiscalize, &D::fiscalizeSuccess, &D::fiscalizeFailed);
        addStarted("fiscalizeReturn", Op::FiscalizeReturn, &D::fiscalizeReturnSuccess, &D::fiscalizeReturnFailed);
        addStarted("printFiscalReceipt", Op::PrintFiscalReceipt, &D::printFiscalReceiptSuccess,
                   &D::printFiscalReceiptFailed);
        addStarted("printFiscalReturnReceipt", Op::PrintFiscalReturnReceipt, &D::printFiscalReturnReceiptSuccess,
                   &D::printFiscalReturnReceiptFailed);
        addStarted("printReceipt", Op::PrintReceipt, &D::printReceiptSuccess, &D::printReceiptFailed);
        addStarted("printTemplateDocument", Op::PrintTemplateDocument, &D::printTemplateDocumentSuccess,
                   &D::printTemplateDocumentFailed);
        addStarted("printTextLines", Op::PrintTextLines, &D::printTextLinesSuccess, &D::printTextLinesFailed);
        addStarted("printBarcode", Op::PrintBarcode, &D::printBarcodeSuccess, &D::printBarcodeFailed);
        addStarted("printXReport", Op::PrintXReport, &D::printXReportSuccess, &D::printXReportFailed);
        addStarted("shiftClose", Op::ShiftClose, &D::shiftCloseSuccess, &D::shiftCloseFailed);
        connect(&device, &D::operationFinished, this, &FiscalContract::checkResult);
    }

    explicit FiscalContract(veskfp::VeskFiscal &device)
    {
        using D = veskfp::VeskFiscal;
        addLifeCycle(device);
        add(device, "shiftStateCheck", &D::shiftStateCheck, &D::shiftStateCheckFinished);
        add(device, "shiftOpen", &D::shiftOpen, &D::shiftOpenSuccess, &D::shiftOpenFailed);
        add(device, "validateMark", &D::validateMark, &D::validateMarkSuccess, &D::validateMarkFailed);
        add(device, "clearMarkingTable", &D::clearMarkingTable);
        add(device, "fiscalize", &D::fiscalize, &D::fiscalizeSuccess, &D::fiscalizeFailed);
        add(device, "fiscalizeReturn", &D::fiscalizeReturn, &D::fiscalizeReturnSuccess, &D::fiscalizeReturnFailed);
        add(device, "shiftClose", &D::shiftClose, &D::shiftCloseSuccess, &D::shiftCloseFailed);
    }

    explicit FiscalContract(veskfp::VeskPrinter &device)
    {
        using D = veskfp::VeskPrinter;
        addLifeCycle(device);
        add(device, "printReceipt", &D::printReceipt, &D::printReceiptSuccess, &D::printReceiptFailed);
        add(device, "printReturnReceipt", &D::printReturnReceipt, &D::printReturnReceiptSuccess,
            &D::printReturnReceiptFailed);
        add(device, "printTemplateDocument", &D::printTemplateDocument, &D::printTemplateDocumentSuccess,
            &D::printTemplateDocumentFailed);
        add(device, "printTextLines", &D::printTextLines, &D::printTextLinesSuccess, &D::printTextLinesFailed);
        add(device, "printBarcode", &D::printBarcode, &D::printBarcodeSuccess, &D::printBarcodeFailed);
    }

    static dec::decimal<2> money(double value) { return dec::decimal<2>(value); }

    /// A line of a receipt, counted in pieces.
    static veskfp::Position position(const QString &name, double price, double amount = 1, double tax = 20)
    {
        veskfp::Position position;
        position.name = name;
        position.price = money(price);
        position.amount = money(amount);
        position.tax = money(tax);
        position.fiscalData.tag2108 = 0;
        return position;
    }

    /// A line whose total is `sum`.
    static veskfp::Position discounted(const QString &name, double price, double amount, double sum)
    {
        veskfp::Position line = position(name, price, amount);
        line.hasDiscount = true;
        line.sumWithDiscount = money(sum);
        return line;
    }

    /// Something for every operation; the receipt has these positions and is paid by card.
    static Params sample(QList<veskfp::Position> positions = {position("Burger", 150, 2), position("Tea", 45.5, 1, 10)})
    {
        Params params;
        dec::decimal<2> total;
        for (int i = 0; i < positions.size(); ++i) {
            positions[i].order = i + 1;
            total += positions[i].sum();
        }
        params.positions = positions;
        params.payments = {{"Card", total, true}};
        params.receiptDeliveryAddress = "guest@example.com";
        params.templateArgs = {{"orderNum", "42"}, {"locatorNum", "7"}, {"textLines", QStringList{"Thank you"}}};
        params.textLines = QStringList{"first line", "second line"};
        params.barcode = "https://example.com/pay";
        params.header = "Scan me";
        params.footer = "to pay";
        params.fiscalData.marked = veskfp::MarkingType::Permissive;
        params.fiscalData.tag2108 = 0;
        params.fiscalData.tag2000 = "0104600000000008215abcde";
        return params;
    }

    /// For one operation: longer than the driver itself waits for a silent device.
    void setTimeout(int milliseconds) { m_timeout = milliseconds; }

    /// Runs the operation that the device's function of this name stands for, and gives the name of the signal that
    /// ended it. clearMarkingTable has none.
    QByteArray run(const QByteArray &name, const Params &params = sample())
    {
        m_answer = {};
        m_outcome.clear();
        await(name, params);
        return m_outcome;
    }

    /// A working day: start, checks, repair, opening of the shift, every receipt and document, closing of the shift. A
    /// return gets the data that its sale gave.
    void runsEveryOperation(Params params = sample())
    {
        m_outcomes.clear();
        for (const Operation &operation : std::as_const(m_operations)) {
            const QByteArray outcome = run(operation.name, params);
            if (QTest::currentTestFailed())
                return;
            if (outcome == "fiscalizeSuccess" || outcome == "printFiscalReceiptSuccess")
                params.returnData = m_answer.data;
        }
    }

    const Answer &answer() const { return m_answer; }
    /// The names of the signals that came, in their order; runsEveryOperation() begins the list anew.
    QByteArrayList outcomes() const { return m_outcomes; }
    QByteArrayList successes() const { return outcomesThat(isSuccess); }
    /// Checks are neither successes nor failures.
    QByteArrayList failures() const { return outcomesThat(isFailure); }

private:
    struct Operation {
        QByteArray name;
        std::function<void(const Params &)> call;
        bool hasOutcome = true;
        std::optional<veskfp::FiscalPrinter::Operations> op; ///< for those that operationFinished() answers
    };

    static bool isSuccess(const QByteArray &outcome) { return outcome.endsWith("Success"); }
    static bool isFailure(const QByteArray &outcome) { return outcome.endsWith("Failed") || outcome.endsWith("Error"); }

    QByteArrayList outcomesThat(bool (*condition)(const QByteArray &)) const
    {
        QByteArrayList chosen;
        std::copy_if(m_outcomes.begin(), m_outcomes.end(), std::back_inserter(chosen), condition);
        return chosen;
    }

    template <class D> void addLifeCycle(D &device)
    {
        add(device, "init", &D::init, &D::initSuccess, &D::initFailed);
        add(device, "requestDeviceInfo", &D::requestDeviceInfo, &D::deviceInfoResult);
        add(device, "statusCheck", &D::statusCheck, &D::statusCheckFinished);
        add(device, "selfMaintenance", &D::selfMaintenance, &D::selfMaintenanceSuccess, &D::selfMaintenanceError);
    }

    template <class D, class Call, class... Signals>
    void add(D &device, const char *name, Call call, Signals... outcomes)
    {
        const auto start = [&device, call](const Params &params) {
            if constexpr (std::is_invocable_v<Call, D &>)
                std::invoke(call, device);
            else if constexpr (std::is_invocable_v<Call, D &, const Params &>)
                std::invoke(call, device, params);
            else
                call(params);
        };
        m_operations.append({name, start, sizeof...(outcomes) > 0, {}});
        (record(device, name, outcomes), ...);
    }

    template <class D, class... Arguments> void record(D &device, const char *name, void (D::*signal)(Arguments...))
    {
        connect(&device, signal, this,
                [this, name, outcome = QMetaMethod::fromSignal(signal).name()](Arguments... arguments) {
                    (keep(arguments), ...);
                    finish(name, outcome);
                });
    }

    void keep(const QVariantMap &data) { m_answer.data = data; }
    void keep(veskfp::PrintStatuses status) { m_answer.printStatus = status; }
    void keep(veskfp::DeviceStatuses status) { m_answer.deviceStatus = status; }
    void keep(veskfp::ShiftState state) { m_answer.shiftState = state; }
    void keep(veskfp::FiscalPrinter::DeviceInfo info) { m_answer.markingSupport = info.markingSupport; }
    void keep(veskfp::Fiscal::DeviceInfo info) { m_answer.markingSupport = info.markingSupport; }
    void keep(veskfp::Printer::DeviceInfo) { }

    void await(const QByteArray &name, const Params &params)
    {
        const auto operation = std::find_if(m_operations.cbegin(), m_operations.cend(),
                                            [&](const Operation &candidate) { return candidate.name == name; });
        QVERIFY2(operation != m_operations.cend(), name + " is no operation of this device");
        m_running = &*operation;
        m_results = 0;
        // A temporary, as the callers' parameters are: a driver that needs them later must copy them.
        operation->call(Params(params));
        const auto ended
            = [&] { return (!operation->hasOutcome || !m_outcome.isEmpty()) && (!operation->op || m_results > 0); };
        QCoreApplication::sendPostedEvents();
        QVERIFY2(waitFor(ended), name + " has not ended");
        // A second outcome that is still in the queue comes now; a later one is caught in the next operation.
        QCoreApplication::processEvents();
    }

    /// QTest::qWaitFor() sleeps between its turns of the event loop, which adds up over a receipt's many exchanges.
    bool waitFor(const std::function<bool()> &condition) const
    {
        QTimer limit;
        limit.setSingleShot(true);
        limit.start(m_timeout);
        while (!condition() && limit.isActive()) {
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
        return condition();
    }

    void finish(const char *operation, const QByteArray &outcome)
    {
        m_outcomes.append(outcome);
        QVERIFY2(m_running && m_running->name == operation, outcome + " came unasked");
        QVERIFY2(m_outcome.isEmpty(), outcome + " came after " + m_outcome);
        m_outcome = outcome;
    }

    void checkResult(const veskfp::FiscalPrinter::OperationResult &result)
    {
        QVERIFY2(m_running && m_running->op == result.op, "operationFinished came for another operation");
        QVERIFY2(++m_results == 1, "operationFinished came twice for " + m_running->name);
        QCOMPARE(result.success, !isFailure(m_outcome));
    }

    QList<Operation> m_operations;
    const Operation *m_running = nullptr;
    int m_timeout = 20000;
    int m_results = 0;
    QByteArray m_outcome;
    QByteArrayList m_outcomes;
    Answer m_answer;
};
