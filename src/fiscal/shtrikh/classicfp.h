/*
 * Declares the driver that turns the operations of VeskFiscalPrinter into calls of a vendor's
 * ClassicInterface. A derived class supplies a Make through the protected constructor, which loads
 * the adapter and reads the settings. valid() tells whether that worked and has to be asked first,
 * because the device methods use m_library without testing it. init() then connects, and the other
 * operations follow. The private helpers are grouped by source file and share the library object,
 * the settings and the record of unconfirmed receipts.
 */
#pragma once

#include "classicinterface.h"
#include "unconfirmedreceipts.h"
#include "veskfiscalprinter.h"

#include <memory>
#include <optional>

namespace veskfp
{

struct RegisteredLine;

/// The driver of Shtrikh-M and RR-Electro registrars, whose libraries offer the same operations. Every call blocks
/// until the registrar has answered. Receipts, shifts and the self-maintenance tell their outcome inside the call.
class ClassicFP : public VeskFiscalPrinter
{
    Q_OBJECT

public:
    static const QList<Argument> argsList;

    DeviceTypeInfo deviceTypeInfo() const override { return {m_make.type, true}; }
    bool valid() const override { return m_valid; }
    // Looks only at whether there are payments, not at their sums.
    bool canRegister(const OperationParams &receipt) const override { return !receipt.payments.isEmpty(); }
    void init() override;
    void requestDeviceInfo() override;
    void statusCheck() override;
    void shiftStateCheck() override;
    void selfMaintenance() override;
    void shiftOpen(const OperationParams &params) override;
    void shiftClose(const OperationParams &params) override;
    void fiscalize(const OperationParams &params) override;
    void fiscalizeReturn(const OperationParams &params) override;
    void printReceipt(const OperationParams &params) override;
    void printFiscalReceipt(const OperationParams &params) override;
    void printFiscalReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &params) override;
    void printTextLines(const OperationParams &params) override;
    void printXReport() override;
    void printBarcode(const OperationParams &params) override;
    void validateMark(const OperationParams &params) override;
    void clearMarkingTable() override;

protected:
    /// All that differs between the two.
    struct Make {
        DeviceType type;
        const char *name; ///< in the log
        // A function and not an object, because the qCInfo family of macros calls the category it
        // is given. The member logCategory() passes it on, so each vendor logs under its own
        // category.
        const QLoggingCategory &(*logCategory)();
        const char *module; ///< the file of its adapter
        int vat22Group;
        int vat122Group;
    };

    ClassicFP(const Make &make, const QVariantMap &settings, QObject *parent);

private:
    // These are compared with what Get_ECRMode() returns, so the numbers must stay those of the
    // device.
    enum Mode { ShiftOpened = 2, ShiftExpired = 3, ShiftClosed = 4, DocumentOpened = 8 };
    // Values of Get_ECRAdvancedMode(). repair() handles these three and refuses others.
    enum Submode { PrinterIdle = 0, PrintInterrupted = 3, Printing = 5 };
    enum class Direction { Sale, Return };
    using Outcome = UnconfirmedReceipts::Outcome;

    struct State {
        int mode;
        int submode;

        // Relies on the three shift modes being neighbours: 2, 3 and 4 pass, 8 does not.
        bool betweenDocuments() const { return mode >= ShiftOpened && mode <= ShiftClosed; }
    };

    // classicfp.cpp
    bool loadLibrary();
    bool readSettings(const QVariantMap &settings);
    const QLoggingCategory &logCategory() const { return m_make.logCategory(); }
    /// Logs what the library says of its last call, then `text`.
    void complain(const char *text);
    State readState();
    DeviceStatuses readStatus();
    bool reconnect();
    bool repair();
    State logState(const char *moment);
    bool shiftIsOneOf(const QList<int> &modes);
    bool changeShift(int (ClassicInterface::*command)(), const char *verb);
    bool shiftHasBecome(Mode mode, const char *word);

    // classicfp_receipts.cpp
    bool createElectronicReceipt(const OperationParams &params, Direction direction);
    PrintStatuses createPrintedReceipt(const OperationParams &params, Direction direction);
    bool fillReceipt(const OperationParams &params, Direction direction, dec::decimal<2> total);
    std::optional<dec::decimal<2>> paymentCheck(const OperationParams &params);
    bool registerPosition(const Position &position, Direction direction);
    bool registerLine(const Position &position, const RegisteredLine &line, Direction direction);
    bool sendMarkingCode(const FiscalData &data);
    bool passes(int result, const char *method);
    int taxFromDec(dec::decimal<2> rate);
    void suppressPrinting(bool suppress);
    void printOrderData(const QVariantMap &templateArgs);
    Outcome closeReceipt();
    bool isPrintSuccessed();
    unsigned lastDocument();
    void logLastDocument();

    // classicfp_printing.cpp
    bool printStrings(const QStringList &lines);
    bool printCode(const OperationParams &params);

    // Copies the struct but not the characters behind its pointers, so name and module must
    // outlive the driver, as string literals do.
    const Make m_make;
    // Null when the adapter could not be loaded or started; valid() is false then.
    std::unique_ptr<ClassicInterface> m_library;
    bool m_valid = false;
    QString m_port;
    // Kept as text because init() puts it into the connection URI as it is.
    QString m_timeout;
    // Chosen by the summType setting in readSettings(); a driver that is valid has it set.
    void (ClassicInterface::*m_setPaymentSum)(long) = nullptr;
    bool m_paperRollCheck = false;
    bool m_paperSensorCheck = false;
    UnconfirmedReceipts m_unconfirmedReceipts;
    bool m_printingSuppressed = false; ///< also after an electronic receipt, until the device has confirmed otherwise
};

} // namespace veskfp
