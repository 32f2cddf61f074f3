#pragma once

/// The numbers by which the ATOL driver library is spoken to.
namespace veskfp::fptr
{

/// A command reads the parameters that were set before it and leaves its results as parameters. Below 65536 they are
/// tags of the fiscal document format.
enum Parameter {
    ReceiverTag = 1008,
    CashierNameTag = 1021,
    OrganizationTag = 1048,
    CashierInnTag = 1203,
    ItemSignTag = 1212,
    IndustryRequisiteTag = 1260,
    AuthorityTag = 1262,
    RegulationDateTag = 1263,
    RegulationNumberTag = 1264,
    RequisiteValueTag = 1265,

    // Printing
    Text = 65536,
    Wrap = 65537,
    Alignment = 65538,
    Font = 65539,
    DoubleSizeFirst = 65540, ///< text of double size takes both
    DoubleSizeSecond = 65541,
    BarcodeScale = 65574,
    BarcodeData = 65576,
    BarcodeKind = 65577,
    PictureWidth = 65584,
    PicturePixels = 65757,
    DocumentEndFlag = 65721, ///< lowered for a document of plain text lines

    // Receipts
    ReceiptKind = 65545,
    Electronic = 65572,
    LineName = 65631,
    LinePrice = 65632,
    LineQuantity = 65633,
    LineSum = 65634,
    LineDiscount = 65562,
    LineTax = 65569,
    LineUnit = 65851,
    PaymentKind = 65564,
    PaymentSum = 65565,
    DocumentClosed = 65644,
    DocumentPrinted = 65709,

    // Marking codes
    MarkingCode = 65760,
    MarkingCodeKind = 65826,
    MarkingPlannedStatus = 65846,
    MarkingMode = 65852,
    MarkingReceiptFlag = 65845, ///< lowered for the checks of a receipt
    MarkingOsuFlag = 65871,
    MarkingCheckFinished = 65850,
    MarkingCheckResult = 65886,

    // Shifts and reports
    ShiftStatus = 65592,
    ShiftReportFlag = 65749, ///< raised whenever a shift is opened or closed
    ReportKind = 65546,
    Json = 65645,

    // The device
    DeviceQuery = 65587,
    StorageQuery = 65622,
    SerialNumber = 65559,
    PaperPresent = 65594,
    PaperNearEnd = 65748,
    LineLengthPx = 65602,
    ModelName = 65603,
    FirmwareVersion = 65604,
    FormatVersion = 65627,
    Platform5 = 65736,
    OpenDocumentKind = 65872,
    SettingNumber = 65650,
    SettingValue = 65651,

    // Records of the fiscal storage
    RecordsKind = 65668,
    RecordsId = 65764,
    DocumentKind = 65697,
    DocumentNumber = 65598,
    TagNumber = 65623,
    TagValue = 65624,
    CountersKind = 65816,
    ReceiptCount = 65802,
    CorrectionCount = 65814,
    CorrectionSum = 65815,
};

enum DeviceQueries { StatusQuery = 0, ShiftQuery = 14, SerialNumberQuery = 16, ModelQuery = 17 };
enum StorageQueries { LastDocumentQuery = 5, FormatQuery = 7, RegistrationQuery = 9 };
enum ReportKinds { CloseShiftReport = 0, XReport = 1, MissingReports = 23 };
enum RecordsKinds { DocumentRecords = 1, TagRecords = 6, CounterRecords = 7 };
enum DocumentKinds { ReceiptDocument = 3, CloseShiftDocument = 5 };
enum ReceiptKinds { SaleReceipt = 1, ReturnReceipt = 2 };
enum Alignments { AlignLeft = 0, AlignCenter = 1, AlignRight = 2 };

/// The check result of a marking code that is in order.
constexpr unsigned validMarkingCode = 15;

} // namespace veskfp::fptr
