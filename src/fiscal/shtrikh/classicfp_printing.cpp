/*
 * Prints what needs no fiscal registration: X-reports, plain text and barcodes. An operation hands
 * one success or failure signal to post(), while printStrings and printCode do the work and only
 * answer with a bool. They share the library object, so the inputs are set before the method that
 * reads them.
 */
#include "classicfp.h"

#include "post.h"

namespace veskfp
{

void ClassicFP::printReceipt(const OperationParams &)
{
    qCInfo(logCategory, "%s: Print receipt not implemented", m_make.name);
    post(this, &ClassicFP::printReceiptSuccess);
}

void ClassicFP::printTemplateDocument(const OperationParams &)
{
    qCInfo(logCategory, "%s::printTemplateDocument: Unsupported", m_make.name);
    post(this, &ClassicFP::printTemplateDocumentFailed);
}

void ClassicFP::printXReport()
{
    if (m_library->PrintReportWithoutCleaning() == 0)
        return post(this, &ClassicFP::printXReportSuccess);
    complain("Could not print X-report (not connected)");
    post(this, &ClassicFP::printXReportFailed);
}

void ClassicFP::printTextLines(const OperationParams &params)
{
    // An empty list fails without touching the device. The cut comes only after every line was
    // accepted, because && stops at the first failure.
    if (params.textLines.isEmpty())
        qCCritical(logCategory, "%s: Cannot print an empty list", m_make.name);
    else if (printStrings(params.textLines) && m_library->CutCheck() == 0)
        return post(this, &ClassicFP::printTextLinesSuccess);
    else
        complain("Could not print text lines");
    post(this, &ClassicFP::printTextLinesFailed);
}

bool ClassicFP::printStrings(const QStringList &lines)
{
    m_library->Set_UseReceiptRibbon(true);
    // Stops at the first refused line; the ones before it have already been sent to the device.
    for (const QString &line : lines) {
        m_library->Set_StringForPrinting(line.toStdString());
        if (m_library->PrintString() != 0)
            return false;
    }
    return true;
}

// The code is of use without its header and footer.
void ClassicFP::printBarcode(const OperationParams &params)
{
    printStrings({params.header});
    if (!printCode(params)) {
        complain("Could not print barcode");
        return post(this, &ClassicFP::printBarcodeFailed);
    }
    printStrings({params.footer});
    m_library->CutCheck();
    post(this, &ClassicFP::printBarcodeSuccess);
}

bool ClassicFP::printCode(const OperationParams &params)
{
    m_library->Set_BarCode(params.barcode.toStdString());
    // Only EAN-13 goes to PrintBarCode; any other type takes the 2D method and needs the
    // parameters below.
    const bool linear = params.barcodeType == BarcodeType::Ean13;
    if (!linear) {
        m_library->Set_BarcodeType(3);
        m_library->Set_BarcodeStartBlockNumber(0);
        m_library->Set_BarcodeParameter1(0);
        m_library->Set_BarcodeParameter2(8);
        m_library->Set_BarcodeParameter3(8);
    }
    if ((linear ? m_library->PrintBarCode() : m_library->LoadAndPrint2DBarcode()) != 0)
        return false;

    // The feed moves the receipt ribbon alone, and its result counts towards the answer too.
    m_library->Set_UseJournalRibbon(false);
    m_library->Set_UseReceiptRibbon(true);
    m_library->Set_StringQuantity(8);
    return m_library->FeedDocument() == 0;
}

} // namespace veskfp
