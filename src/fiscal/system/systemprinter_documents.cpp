/*
 * Builds the HTML document for each kind of print job and hands it to printDoc(), which prints it
 * and reports the end. Receipts, text lines and named templates meet in printTemplate(), which
 * loads the template, escapes the arguments and fills them in. A barcode goes its own way, because
 * its picture lives inside the document and a built-in layout can stand in for the template.
 * m_operation is set just before printDoc(), since the job's end picks its signal by it; steps
 * that fail earlier use the operation they were given.
 */
#include "systemprinter.h"

#include "barcodeimage.h"
#include "post.h"
#include "printtemplates.h"
#include "receiptsums.h"

#include <QDateTime>
#include <QDir>
#include <QLocale>
#include <QScopeGuard>
#include <QTextDocument>
#include <QUuid>

namespace veskfp
{

/// The value with all its texts as HTML. A list of strings, such as a card slip, becomes the kind of list that a
/// template can go through.
static QVariant asHtml(const QVariant &value)
{
    // Works by the stored type and calls itself for nested lists and maps. Numbers, flags and
    // other types pass through as they are.
    switch (value.userType()) {
    case QMetaType::QString:
    case QMetaType::QByteArray:
        // A null text is returned untouched, so that it stays null instead of turning into an
        // empty string.
        return value.isNull() ? value : value.toString().toHtmlEscaped();
    case QMetaType::QStringList:
    case QMetaType::QVariantList: {
        QVariantList list = value.toList();
        std::transform(list.begin(), list.end(), list.begin(), asHtml);
        return list;
    }
    case QMetaType::QVariantHash:
    case QMetaType::QVariantMap: {
        QVariantMap map = value.toMap();
        // Going through a QVariantMap yields its values, so the keys stay unescaped and a template
        // still finds its fields by name.
        std::transform(map.begin(), map.end(), map.begin(), asHtml);
        return map;
    }
    }
    return value;
}

// Fills the arguments in three layers, each replacing equal keys of the one before: the caller's
// templateArgs, the values worked out here, then the fiscal data.
static QVariantMap receiptArgs(const OperationParams &params, bool isReturn)
{
    QVariantList positions;
    dec::decimal<2> items;
    for (const Position &position : params.positions) {
        positions << position.toMap();
        // Adds up the amounts, not the lines: positions with amounts 2 and 3 count as 5 items.
        items += position.amount;
    }
    QVariantList payments;
    for (const auto &[name, amount, isFiscal] : params.payments)
        payments << QVariantMap{{"name", name}, {"amount", amount.toString()}, {"isFiscal", isFiscal}};

    QVariantMap args = params.templateArgs;
    args.insert({
        {"positionsList", positions},
        {"totalItems", items.toString()},
        {"totalItemsCrop", croppedText(items)},
        {"totalSum", positionsTotal(params.positions).toString()},
        {"paymentsList", payments},
        {"isReturn", isReturn},
    });
    for (auto entry = params.fiscalDocumentData.begin(); entry != params.fiscalDocumentData.end(); ++entry) {
        // These come as numbers, which a template would write as "57.5".
        const bool isVatSum = entry.key().startsWith(QLatin1String("VatSum")) && entry->userType() == QMetaType::Double;
        // Two decimals are forced, so 57.5 becomes 57.50. A VatSum that is not stored as a double
        // keeps its own form.
        args.insert(entry.key(), isVatSum ? dec::decimal<2>(entry->toDouble()).toString() : *entry);
    }
    return args;
}

bool SystemPrinter::templatesExists() const
{
    // The loop goes on after a missing file, so that one run logs the names of them all.
    bool complete = true;
    for (const QString &fileName : printTemplates) {
        if (!QFile::exists(m_templatesPath + fileName)) {
            qCCritical(VeskSystemPrinterLogCat, "Template file '%s' not found", qUtf8Printable(fileName));
            complete = false;
        }
    }
    return complete;
}

std::optional<TolmReTemp> SystemPrinter::loadTemplate(const QString &fileName) const
{
    // The back office names templates too, and must not get any other file of this machine onto paper.
    QFile file(QDir::cleanPath(m_templatesPath + fileName));
    // cleanPath() has already resolved any "..", so the prefix is compared with the path that
    // would really be opened: with /t/ as the folder, ../a.html becomes /a.html and is refused.
    // The name is appended directly and the comparison is literal, so m_templatesPath must be a
    // clean path that ends in a slash.
    if (!file.fileName().startsWith(m_templatesPath) || !file.open(QIODevice::ReadOnly | QIODevice::Text)) {
        qCCritical(VeskSystemPrinterLogCat, "Template file '%s' not found", qUtf8Printable(m_templatesPath + fileName));
        return {};
    }
    return TolmReTemp(QString::fromUtf8(file.readAll().constData()));
}

void SystemPrinter::printReceipt(const OperationParams &params)
{
    qCDebug(VeskSystemPrinterLogCat, "Printer::printReceipt");
    printReceiptAs(Operations::PrintReceipt, params);
}

void SystemPrinter::printReturnReceipt(const OperationParams &params)
{
    qCDebug(VeskSystemPrinterLogCat, "Printer::printReturnReceipt");
    printReceiptAs(Operations::PrintReturnReceipt, params);
}

void SystemPrinter::printReceiptAs(Operations operation, const OperationParams &params)
{
    const QString fileName = printTemplates.value(QStringLiteral("receipt"));
    // Sales and returns share one template, which can tell them apart only by isReturn.
    QVariantMap args = receiptArgs(params, operation == Operations::PrintReturnReceipt);
    // The Armenian register has the key, without a value, also when it gave no code.
    const QString qrText = params.fiscalDocumentData.value(QStringLiteral("FDQr")).toString();
    // Without a code the receipt is still printed, and the template gets no FDQrFile.
    if (qrText.isEmpty())
        return printTemplate(operation, fileName, args);

    const QString qrFile = QDir::temp().filePath(QUuid::createUuid().toString(QUuid::WithoutBraces) + ".png");
    // The file must last until printTemplate() has returned, because the document is drawn within
    // that call. The guard stands before saveBarcode(), so a file left by a failed save is removed
    // as well.
    const auto removeQrFile = qScopeGuard([&qrFile] { QFile::remove(qrFile); });
    if (!saveBarcode(createBarcode(qrText.toUtf8(), BarcodeType::QR, VeskSystemPrinterLogCat()), qrFile)) {
        qCWarning(VeskSystemPrinterLogCat, "Failed to create QR from FDQr data");
        return post(this, printErrorSignal(operation));
    }
    args.insert(QStringLiteral("FDQrFile"), qrFile);
    printTemplate(operation, fileName, args);
}

// The lines reach the template as one list under the key strings. Each is escaped on the way, so 1
// < 2 prints as written.
void SystemPrinter::printTextLines(const OperationParams &params)
{
    qCDebug(VeskSystemPrinterLogCat, "Printer::printTextLines");
    printTemplate(Operations::PrintTextLines, printTemplates.value(QStringLiteral("strings")),
                  {{QStringLiteral("strings"), params.textLines}});
}

void SystemPrinter::printTemplateDocument(const OperationParams &params)
{
    qCDebug(VeskSystemPrinterLogCat, "Printer::printTemplateDocument");
    // The template's name comes with the request. One that cannot be loaded ends in
    // printTemplateDocumentFailed.
    printTemplate(Operations::PrintTemplateDocument, params.documentTemplate, params.documentArgs);
}

void SystemPrinter::printTemplate(Operations operation, const QString &fileName, const QVariantMap &args)
{
    const std::optional<TolmReTemp> document = loadTemplate(fileName);
    if (!document)
        return emit(this->*printErrorSignal(operation))();

    // A return or a shift's report has no other date unless the fiscal part gives one.
    QVariantMap values{{"printedAt", QLocale::c().toString(QDateTime::currentDateTime(), u"dd.MM.yyyy hh:mm")}};
    // Inserted second, so that a printedAt among the arguments replaces the current time.
    values.insert(asHtml(args).toMap());

    // Must come before printDoc(), which may finish the job at once and then looks up the signal
    // by this value.
    m_operation = operation;
    // A local document is enough: printDoc() draws it completely before it returns and only
    // follows the queue afterwards.
    QTextDocument doc;
    doc.setHtml(document->resolve(values));
    printDoc(doc);
}

void SystemPrinter::printBarcode(const OperationParams &params)
{
    const QImage image = createBarcode(params.barcode.toUtf8(), params.barcodeType, VeskSystemPrinterLogCat());
    if (image.isNull())
        return post(this, &VeskPrinter::printBarcodeFailed);

    // The header and the footer may bring their own markup.
    const QString address = QStringLiteral("mydata://barcode");
    // Only one of the keys qr and barcode is set, so a template can lay out the two kinds
    // differently.
    const QVariantMap args{{"header", params.header},
                           {"footer", params.footer},
                           {params.barcodeType == BarcodeType::QR ? "qr" : "barcode", address}};
    // This template is optional: if it cannot be loaded, that is logged and the layout below takes
    // its place.
    const std::optional<TolmReTemp> document = loadTemplate(optionalTemplates.value(QStringLiteral("barcode")));

    m_operation = Operations::PrintBarcode;
    QTextDocument doc;
    // The picture is kept in the document under this address, so unlike a receipt's code it needs
    // no file on disk.
    doc.addResource(QTextDocument::ImageResource, address, image);
    // This arg() fills all three places in one pass. With chained calls, a %3 in the header would
    // itself be replaced by a later one.
    doc.setHtml(document ? document->resolve(args)
                         : QStringLiteral("<center>%1<br><img src=\"%2\" /><br>%3</center>")
                               .arg(params.header, address, params.footer));
    printDoc(doc);
}

} // namespace veskfp
