#pragma once

#include <string>

// What we use of the driver libraries of Shtrikh-M and RR-Electro, under the names that both give it. Setters fill the
// inputs, a method acts and answers 0 for success, getters read the results. Texts are UTF-8, money is in hundredths.

// clang-format off
#define CLASSIC_METHODS(X) \
    X(Connect) X(GetECRStatus) X(SysAdminCancelCheck) X(ContinuePrint) X(WaitForPrinting) \
    X(FNOpenSession) X(FNCloseSession) X(PrintReportWithoutCleaning) \
    X(PrintString) X(PrintWideString) X(FeedDocument) X(CutCheck) X(PrintBarCode) X(LoadAndPrint2DBarcode) \
    X(FNOperation) X(FNSendItemBarcode) X(FNSendTagOperation) X(SetDeviceFunction) X(FNCloseCheckEx) \
    X(FNGetDocumentAsString)

#define CLASSIC_GETTERS(X) \
    X(bool, Connected) X(int, ECRMode) X(int, ECRAdvancedMode) X(int, ECRFlags) X(int, FMResultCode) \
    X(std::string, ECRModeDescription) X(std::string, ECRAdvancedModeDescription) \
    X(bool, ReceiptRibbonIsPresent) X(bool, ReceiptRibbonOpticalSensor) \
    X(bool, JournalEnabled) X(bool, JournalRibbonIsPresent) X(bool, IsEKLZOverflow) \
    X(int, CheckType) X(int, DocumentNumber) X(std::string, StringForPrinting)

#define CLASSIC_SETTERS(X) \
    X(const std::string &, ConnectionURI) X(int, Password) \
    X(bool, UseReceiptRibbon) X(bool, UseJournalRibbon) X(const std::string &, StringForPrinting) \
    X(int, StringQuantity) X(const std::string &, BarCode) X(int, BarcodeType) X(int, BarcodeStartBlockNumber) \
    X(int, BarcodeParameter1) X(int, BarcodeParameter2) X(int, BarcodeParameter3) \
    X(int, CheckType) X(int, Department) X(double, Quantity) X(long, Price) X(bool, Summ1Enabled) \
    X(bool, TaxValueEnabled) X(int, Tax1) X(int, PaymentTypeSign) X(int, PaymentItemSign) \
    X(int, MeasureUnit) X(bool, DivisionalQuantity) X(bool, MCOSUSign) X(int, ItemStatus) \
    X(int, TagNumber) X(int, TagType) X(const std::string &, TagValueStr) \
    X(int, DeviceFunctionNumber) X(int, ValueOfFunctionInteger) X(bool, ShowTagNumber) \
    CLASSIC_SUMS(X)

#define CLASSIC_SUMS(X) \
    X(long, Summ1) X(long, Summ2) X(long, Summ3) X(long, Summ4) X(long, Summ5) X(long, Summ6) X(long, Summ7) \
    X(long, Summ8) X(long, Summ9) X(long, Summ10) X(long, Summ11) X(long, Summ12) X(long, Summ13) \
    X(long, Summ14) X(long, Summ15) X(long, Summ16)
// clang-format on

namespace veskfp
{

/// One object of a vendor's library. The libraries are C++ and cannot be called without their headers, so each is
/// reached through a small module that implements this class (see adapter/). Calls block; none of them throws.
class ClassicInterface
{
public:
    virtual ~ClassicInterface() = default;

#define DECLARE_METHOD(name) virtual int name() = 0;
#define DECLARE_GETTER(Type, name) virtual Type Get_##name() = 0;
#define DECLARE_SETTER(Type, name) virtual void Set_##name(Type value) = 0;
    CLASSIC_METHODS(DECLARE_METHOD)
    CLASSIC_GETTERS(DECLARE_GETTER)
    CLASSIC_SETTERS(DECLARE_SETTER)
#undef DECLARE_METHOD
#undef DECLARE_GETTER
#undef DECLARE_SETTER

    // Of the last method
    virtual int Get_ResultCode() = 0;
    virtual std::string Get_ResultCodeDescription() = 0;
};

} // namespace veskfp

/// What a module exports. The caller owns the object; null when the library could not make one.
extern "C" veskfp::ClassicInterface *createClassicInterface();
