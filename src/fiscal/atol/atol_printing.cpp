/*
 * Prints what registers nothing: the order summary, plain lines, barcodes and the X-report, and
 * offers helpers that put text or a large number into a document. Apart from the report, each
 * print logs in, opens a nonfiscal document, fills it, ends it and only then prints the cliche.
 * Parameters are set just before the command that uses them, so the order within each step
 * matters. `printReceipt()` ends through `finalize()`, while the other operations call their
 * callbacks themselves.
 */
#include "atol.h"

#include <QImage>
#include <QPainter>

namespace veskfp
{

static constexpr int numberImageFontSize = 108;

void Atol::printReceipt(const OperationParams &params)
{
    // `finalize()` is told only success or failure, so the operation has to be set before it.
    m_currentOperation = AtolOperation::PrintReceipt;
    finalize(printSummary(params));
}

// A document that a failure leaves open is cancelled by the self-maintenance.
bool Atol::printSummary(const OperationParams &params)
{
    if (!login())
        return fail("Atol: Could not print the receipt");
    // The lines are made before the document is opened, so an order without a summary leaves
    // nothing open in the device.
    const std::optional<QList<AtolTextLine>> lines = atolSummary(params);
    if (!lines || !run(FptrLibrary::BeginNonfiscalDocument, "AtolFP: Could not open nonfiscal doc"))
        return false;
    for (const AtolTextLine &line : *lines) {
        if (!insertTextToDocument(line))
            return fail("AtolFP: Could not create receipt");
    }
    // Here a cliche that fails makes the whole receipt fail, unlike in `printLines()` and
    // `printCode()`, which ignore its result.
    return run(FptrLibrary::EndNonfiscalDocument, "AtolFP: Could not end nonfiscal doc") && printCliche();
}

void Atol::printTextLines(const OperationParams &params)
{
    if (printLines(params.textLines))
        printTextLinesSuccess();
    else
        printTextLinesFailed();
}

bool Atol::printLines(const QStringList &lines)
{
    const char *const complaint = "Atol: Could not print a string list";
    if (!login())
        return fail(complaint);
    if (lines.isEmpty()) {
        qCCritical(VeskAtolLogCat, "Atol: Cannot print an empty list");
        return false;
    }
    m_library.run(FptrLibrary::BeginNonfiscalDocument);
    // All lines go out in one command: "A" and "B" become "A\nB". Either the whole list counts as
    // printed or none of it.
    m_library.setStr(fptr::Text, lines.join(QLatin1Char('\n')));
    const bool printed = run(FptrLibrary::PrintText, complaint);
    m_library.setBool(fptr::DocumentEndFlag, false);
    // Ended after a failed print as well, so that no open document gets in the way of the next
    // operation. `printed` keeps the outcome of the text itself.
    m_library.run(FptrLibrary::EndNonfiscalDocument);
    if (printed)
        printCliche();
    return printed;
}

void Atol::printBarcode(const OperationParams &params)
{
    if (printCode(params))
        printBarcodeSuccess();
    else
        printBarcodeFailed();
}

bool Atol::printCode(const OperationParams &params)
{
    const char *const complaint = "Atol: Could not print barcode";
    if (!login())
        return fail(complaint);
    m_library.run(FptrLibrary::BeginNonfiscalDocument);
    // Runs print commands of its own, so it must come before the parameters of the barcode are
    // set.
    printCaption(params.header, 1, "header");

    m_library.setStr(fptr::BarcodeData, params.barcode);
    m_library.setInt(fptr::BarcodeKind, params.barcodeType == BarcodeType::QR ? 11 : 1);
    m_library.setInt(fptr::BarcodeScale, m_settings.defaultQrScale);
    m_library.setInt(fptr::Alignment, fptr::AlignCenter);
    // This alone decides the outcome; a caption that fails is only logged.
    const bool printed = run(FptrLibrary::PrintBarcode, complaint);

    if (printed)
        printCaption(params.footer, 2, "footer");
    m_library.run(FptrLibrary::EndNonfiscalDocument);
    if (printed)
        printCliche();
    return printed;
}

/// The text above or below a barcode, if there is one, and an empty line. The code is of use without it.
void Atol::printCaption(const QString &text, int emptyLinesBefore, const char *name)
{
    // A one-line header takes three lines on paper: an empty one, the text and another empty one.
    // A footer takes four. Without text only the empty line at the end remains.
    if (!text.isEmpty()) {
        for (int i = 0; i < emptyLinesBefore; ++i)
            m_library.run(FptrLibrary::PrintText);
        m_library.setStr(fptr::Text, text);
        m_library.setInt(fptr::Alignment, fptr::AlignCenter);
        m_library.setInt(fptr::Wrap, 1);
        if (!m_library.run(FptrLibrary::PrintText))
            qCWarning(VeskAtolLogCat, "Atol: Could not print barcode %s (%s)", name, qUtf8Printable(lastError()));
    }
    // No text is set for this command, which makes it an empty line.
    m_library.run(FptrLibrary::PrintText);
}

void Atol::printXReport()
{
    if (login() && report(fptr::XReport)) {
        printCliche();
        printXReportSuccess();
    } else {
        fail("Atol: Could not print X-report");
        printXReportFailed();
    }
}

// Touches no device, but still gives the callback, as every operation has to end in one.
void Atol::printTemplateDocument()
{
    qCCritical(VeskAtolLogCat, "Atol::printTemplateDocument: Unsupported");
    printTemplateDocumentFailed();
}

bool Atol::insertTextToDocument(const AtolTextLine &line)
{
    m_library.setStr(fptr::Text, line.text);
    m_library.setInt(fptr::Alignment, line.alignment);
    m_library.setInt(fptr::Wrap, 1);
    // Without a font of its own the line leaves the parameter out, so `noFont` never reaches the
    // library as a number.
    if (line.font != AtolTextLine::noFont)
        m_library.setInt(fptr::Font, line.font);
    if (line.doubleSize) {
        m_library.setBool(fptr::DoubleSizeFirst, true);
        m_library.setBool(fptr::DoubleSizeSecond, true);
    }
    return run(FptrLibrary::PrintText, "AtolFP: Failed to print text");
}

static QImage textImage(const QString &text, int pointSize)
{
    const QMargins margins(5, 5, 5, 5);
    QFont font;
    font.setPointSize(pointSize);
    // The rectangle is relative to the start of the baseline, so its top is negative. Ink of
    // 200x80 at (2, -80) gives bounds of 210x90 at (-3, -85). The text is then drawn at (3, 85),
    // which puts its ink at (5, 5), just inside the margins.
    const QRect bounds = QFontMetrics(font).boundingRect(text) + margins;
    QImage image(bounds.size(), QImage::Format_RGB32);
    image.fill(Qt::white);

    QPainter painter(&image);
    painter.setFont(font);
    painter.setPen(Qt::black);
    // Qt::AlignCenter would centre the room that the digits take, not their ink, and cut off the edge of a 1.
    painter.drawText(-bounds.topLeft(), text);
    return image;
}

/// One byte for each pixel, row by row; 1 is dark.
static QByteArray dotsOf(const QImage &image)
{
    QByteArray dots;
    dots.reserve(image.width() * image.height());
    for (int y = 0; y < image.height(); ++y) {
        // Smoothed edges and scaling leave greys, which have to become dark or light: 127 gives 1
        // and 128 gives 0.
        for (int x = 0; x < image.width(); ++x)
            dots.append(char(qGray(image.pixel(x, y)) < 128));
    }
    return dots;
}

bool Atol::insertTextImageToDocument(const QString &text, int pointSize)
{
    QImage image = textImage(text, pointSize);
    // Only ever shrinks, and keeps the proportions: with a line of 576 pixels a picture of
    // 1152x300 becomes 576x150.
    if (image.width() > m_settings.deviceLineLengthPx)
        image = image.scaledToWidth(m_settings.deviceLineLengthPx, Qt::SmoothTransformation);
    m_library.setBytes(fptr::PicturePixels, dotsOf(image));
    // Must be the width of the very image that gave the dots. No height is sent, so the rows can
    // be told apart only by this number.
    m_library.setInt(fptr::PictureWidth, image.width());
    m_library.setInt(fptr::Alignment, fptr::AlignCenter);
    if (m_library.run(FptrLibrary::PrintPixelBuffer))
        return true;
    qCCritical(VeskAtolLogCat, "Atol: Failed to print pixel buffer");
    return false;
}

// Opens and ends no document itself; that is up to the caller. Only the number decides the result,
// as a label that fails is merely logged.
bool Atol::printNumber(const QString &label, const QString &number)
{
    const auto printCentered = [this](const QString &text, bool doubleSize) {
        return insertTextToDocument({text, AtolTextLine::noFont, fptr::AlignCenter, doubleSize})
            || fail("AtolFP: Could not create fiscal receipt");
    };
    printCentered(label, false);
    return m_settings.orderNumAsText ? printCentered(number, true)
                                     : insertTextImageToDocument(number, numberImageFontSize);
}

} // namespace veskfp
