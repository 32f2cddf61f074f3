/*
 * Declares the driver's interface by macros that turn C++ names into strings: a method passes its
 * own name to call(), and a setter or getter passes the name of its property to set(), number() or
 * text(). Values are held by name in the hidden Library, so the compiler does not notice when a
 * name here has no counterpart there. Callers set the inputs, call a method, and then read its
 * result code and the properties it filled.
 */
#pragma once

#include <memory>
#include <string>

// Both libraries are built from this; that of RR-Electro has a namespace.
#ifdef RR_ELECTRO
namespace kkt_driver
{
#endif

/// Stands in for the driver libraries of Shtrikh-M and RR-Electro, as far as the kiosk uses them.
class classic_interface
{
public:
    classic_interface();
    // Declared without a body, as Library is incomplete for those who include this header.
    ~classic_interface();

    // NOLINTBEGIN(performance-unnecessary-value-param): the drivers take their texts by value.
    // clang-format off
#define STANDIN_METHOD(name) int name() { return call(#name); }
// Set_Price(500) becomes set("Price", 500). Integers and booleans convert to the double overload,
// and texts take the other one.
#define STANDIN_INPUT(Type, name) void Set_##name(Type value) { set(#name, value); }
// The cast turns the stored double back into the declared type: a fraction is cut off for int, and
// anything but 0 is true for bool.
#define STANDIN_NUMBER(Type, name) Type Get_##name() { return Type(number(#name)); }
#define STANDIN_TEXT(name) std::string Get_##name() { return text(#name); }
    // Results that no method writes, such as FMResultCode or JournalEnabled, read as zero unless
    // the device's readings supply them.
    STANDIN_NUMBER(int, ResultCode) STANDIN_TEXT(ResultCodeDescription)

    STANDIN_INPUT(std::string, ConnectionURI) STANDIN_INPUT(int, Password)
    STANDIN_METHOD(Connect) STANDIN_NUMBER(bool, Connected)

    STANDIN_METHOD(GetECRStatus) STANDIN_NUMBER(int, ECRFlags) STANDIN_NUMBER(int, FMResultCode)
    STANDIN_NUMBER(int, ECRMode) STANDIN_TEXT(ECRModeDescription)
    STANDIN_NUMBER(int, ECRAdvancedMode) STANDIN_TEXT(ECRAdvancedModeDescription)
    STANDIN_NUMBER(bool, ReceiptRibbonIsPresent) STANDIN_NUMBER(bool, ReceiptRibbonOpticalSensor)
    STANDIN_NUMBER(bool, JournalEnabled) STANDIN_NUMBER(bool, JournalRibbonIsPresent)
    STANDIN_NUMBER(bool, IsEKLZOverflow)

    STANDIN_METHOD(SysAdminCancelCheck) STANDIN_METHOD(ContinuePrint) STANDIN_METHOD(WaitForPrinting)
    STANDIN_METHOD(FNOpenSession) STANDIN_METHOD(FNCloseSession) STANDIN_METHOD(PrintReportWithoutCleaning)

    STANDIN_INPUT(bool, UseReceiptRibbon) STANDIN_INPUT(bool, UseJournalRibbon) STANDIN_INPUT(int, StringQuantity)
    STANDIN_INPUT(std::string, StringForPrinting) STANDIN_TEXT(StringForPrinting)
    STANDIN_METHOD(PrintString) STANDIN_METHOD(PrintWideString) STANDIN_METHOD(FeedDocument) STANDIN_METHOD(CutCheck)

    STANDIN_INPUT(std::string, BarCode) STANDIN_INPUT(int, BarcodeType) STANDIN_INPUT(int, BarcodeStartBlockNumber)
    STANDIN_INPUT(int, BarcodeParameter1) STANDIN_INPUT(int, BarcodeParameter2) STANDIN_INPUT(int, BarcodeParameter3)
    STANDIN_METHOD(PrintBarCode) STANDIN_METHOD(LoadAndPrint2DBarcode)

    STANDIN_INPUT(int, CheckType) STANDIN_NUMBER(int, CheckType) STANDIN_INPUT(int, Department)
    STANDIN_INPUT(double, Quantity) STANDIN_INPUT(long, Price) STANDIN_INPUT(bool, Summ1Enabled)
    STANDIN_INPUT(bool, TaxValueEnabled) STANDIN_INPUT(int, Tax1) STANDIN_INPUT(int, PaymentTypeSign)
    STANDIN_INPUT(int, PaymentItemSign) STANDIN_INPUT(int, MeasureUnit) STANDIN_INPUT(bool, DivisionalQuantity)
    STANDIN_INPUT(bool, MCOSUSign) STANDIN_INPUT(int, ItemStatus)
    STANDIN_METHOD(FNOperation) STANDIN_METHOD(FNSendItemBarcode)

    STANDIN_INPUT(int, TagNumber) STANDIN_INPUT(int, TagType) STANDIN_INPUT(std::string, TagValueStr)
    STANDIN_METHOD(FNSendTagOperation)

    STANDIN_INPUT(long, Summ1) STANDIN_INPUT(long, Summ2) STANDIN_INPUT(long, Summ3) STANDIN_INPUT(long, Summ4)
    STANDIN_INPUT(long, Summ5) STANDIN_INPUT(long, Summ6) STANDIN_INPUT(long, Summ7) STANDIN_INPUT(long, Summ8)
    STANDIN_INPUT(long, Summ9) STANDIN_INPUT(long, Summ10) STANDIN_INPUT(long, Summ11) STANDIN_INPUT(long, Summ12)
    STANDIN_INPUT(long, Summ13) STANDIN_INPUT(long, Summ14) STANDIN_INPUT(long, Summ15) STANDIN_INPUT(long, Summ16)
    STANDIN_INPUT(int, DeviceFunctionNumber) STANDIN_INPUT(int, ValueOfFunctionInteger)
    STANDIN_METHOD(SetDeviceFunction) STANDIN_METHOD(FNCloseCheckEx)

    STANDIN_INPUT(bool, ShowTagNumber) STANDIN_METHOD(FNGetDocumentAsString) STANDIN_NUMBER(int, DocumentNumber)
    // NOLINTEND(performance-unnecessary-value-param)

private:
    // Kept out of the header so that users of the driver do not need the Qt types it is built on.
    class Library;

    // Gives 0 for success, 1 for a refusal and -1 for no connection. It throws std::runtime_error
    // when the device simulates a broken library.
    int call(const char *method);
    void set(const char *property, double value);
    void set(const char *property, const std::string &value);
    double number(const char *property) const;
    std::string text(const char *property) const;

    // Makes the object impossible to copy, and the declared destructor rules out an implicit move,
    // so one object keeps its properties to itself.
    std::unique_ptr<Library> m_library;
};
// clang-format on

#ifdef RR_ELECTRO
} // namespace kkt_driver
#endif
