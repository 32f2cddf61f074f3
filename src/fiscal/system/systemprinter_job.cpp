/*
 * Lays a document out as a single page as long as its content, sends it to the print queue and
 * follows the job until it is no longer Active. printDoc() does the checks and the sending, then
 * starts one timer for asking about the job and another that limits the wait. Every way out leads
 * through finish(), which stops both timers, posts the signal that belongs to m_operation and sets
 * it back to Idle. The caller must therefore set m_operation before printDoc().
 */
#include "systemprinter.h"

#include "enumname.h"
#include "post.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QTextDocument>

#include <cmath>

namespace veskfp
{

// While a job stays Active, asks number 10, 20, 30 and so on leave a line in the log.
static constexpr int asksPerLogLine = 10;

static const char *stateWord(QPrinter::PrinterState state)
{
    switch (state) {
    case QPrinter::Idle:
        return "Idle";
    case QPrinter::Active:
        return "Active";
    case QPrinter::Aborted:
        return "Aborted";
    case QPrinter::Error:
        return "Error";
    }
    return "Undefined";
}

/// Templates give their widths in pixels. In points the letters would grow and shrink with the kiosk's screen.
static QFont receiptFont(int points)
{
    QFont font(QStringLiteral("FreeMono"));
    // Dividing by 72.0 keeps the fraction for qRound(): 11 points give 14.67 and so 15 pixels,
    // where whole numbers would give 14.
    font.setPixelSize(qRound(points * 96 / 72.0));
    return font;
}

/// A document without a width wraps nothing, not even in a table that has one. Measured only that way, one long name
/// would shrink the whole receipt.
static QSizeF fitToContent(QTextDocument &doc)
{
    // Fixing the width at the unwrapped size makes the widths of tables count. The second pass
    // narrows the document to what it then needs, rounded up so that a lost fraction cannot cause
    // another line break.
    doc.setTextWidth(doc.size().width());
    doc.setTextWidth(std::ceil(doc.idealWidth()));
    return doc.size();
}

void SystemPrinter::printDoc(QTextDocument &doc)
{
    if (!checkInitialized())
        return finish(false);
    qCInfo(VeskSystemPrinterLogCat, "Printer state: %s", stateWord(m_printer.printerState()));
    // The order matters: nothing is sent when checkQueue() fails.
    if (!checkQueue() || !sendToPrinter(doc))
        return endJob(QPrinter::Error);

    // The job may already be over at this point, and then no timer is started.
    const QPrinter::PrinterState state = m_queue.jobState(m_printer.docName());
    if (state != QPrinter::Active)
        return endJob(state);
    m_asked = 0;
    m_askResultTimer.start();
    m_errorTimer.start();
    qCDebug(VeskSystemPrinterLogCat, "Printer::%s end", operationName());
}

bool SystemPrinter::sendToPrinter(QTextDocument &doc)
{
    // The font must be set before fitToContent(), because the measured size depends on it.
    doc.setDefaultFont(receiptFont(m_settings.fontSize));
    doc.setUseDesignMetrics(true);
    const QSizeF size = fitToContent(doc);

    // The name is what jobState() finds the job by, so each job gets a new one, set before the
    // painter opens the printer.
    m_printer.setDocName(PrintQueue::newJobName());
    m_printer.setFullPage(true);
    // The width becomes lineWidth and the height follows in proportion: a layout of 300 by 600 on
    // 80 mm paper makes a page of 80 by 160 mm. ExactMatch keeps Qt from choosing a standard size
    // close to it.
    m_printer.setPageSize(
        QPageSize(size * m_settings.lineWidth / size.width(), QPageSize::Millimeter, {}, QPageSize::ExactMatch));

    // QTextDocument::print() breaks pages, and the printer would cut the paper at each break.
    QPainter painter;
    if (!painter.begin(&m_printer))
        return false;
    // Turns layout units into printer dots, alike in both directions: paper 600 dots wide and a
    // layout 300 wide give a scale of 2.
    const qreal scale = m_printer.paperRect(QPrinter::DevicePixel).width() / size.width();
    painter.scale(scale, scale);
    painter.setRenderHint(QPainter::LosslessImageRendering); // or codes go out as JPEG
    QAbstractTextDocumentLayout::PaintContext context;
    context.palette.setColor(QPalette::Text, Qt::black);
    context.palette.setColor(QPalette::Dark, Qt::black); // rules
    doc.documentLayout()->draw(&painter, context);
    if (!painter.end())
        return false;

    // Asked only after end(), which closes the job.
    const QString refusal = PrintQueue::lastRefusal();
    if (!refusal.isEmpty())
        qCWarning(VeskSystemPrinterLogCat, "The print service did not take the job: %s", qUtf8Printable(refusal));
    return refusal.isEmpty();
}

void SystemPrinter::onAskResultTimeout()
{
    // The printer keeps the name of the last job sent, so this asks about the job that is being
    // waited for.
    const QPrinter::PrinterState state = m_queue.jobState(m_printer.docName());
    if (state != QPrinter::Active)
        endJob(state);
    else if (++m_asked % asksPerLogLine == 0)
        qCInfo(VeskSystemPrinterLogCat, "Printer::%s waiting (printer is Active)", operationName());
}

/// The job stays in its queue. It comes out when the printer is seen to, and fails the status check until then.
void SystemPrinter::onErrorTimeout()
{
    qCCritical(VeskSystemPrinterLogCat, "Printer::%s error (timeout)", operationName());
    // Goes straight to finish(), because endJob() would log the same failure again.
    finish(false);
}

void SystemPrinter::endJob(QPrinter::PrinterState state)
{
    // Only Idle counts as printed; Aborted and Error both end as failures.
    if (state == QPrinter::Idle)
        qCInfo(VeskSystemPrinterLogCat, "Printer::%s success (printer is Idle)", operationName());
    else
        qCCritical(VeskSystemPrinterLogCat, "Printer::%s error", operationName());
    finish(state == QPrinter::Idle);
}

void SystemPrinter::finish(bool success)
{
    // Stopped first, so that neither timer can report the same job again. Stopping does nothing if
    // the job failed before they were started.
    m_askResultTimer.stop();
    m_errorTimer.stop();
    // The signal is looked up before m_operation is reset, as Idle has none in either map.
    post(this, success ? printSuccessSignal(m_operation) : printErrorSignal(m_operation));
    m_operation = Operations::Idle;
}

const char *SystemPrinter::operationName() const
{
    return enumName(m_operation);
}

SystemPrinter::Signal SystemPrinter::printSuccessSignal(Operations operation)
{
    static const QMap<Operations, Signal> successes{
        {Operations::PrintReceipt, &VeskPrinter::printReceiptSuccess},
        {Operations::PrintReturnReceipt, &VeskPrinter::printReturnReceiptSuccess},
        {Operations::PrintTemplateDocument, &VeskPrinter::printTemplateDocumentSuccess},
        {Operations::PrintTextLines, &VeskPrinter::printTextLinesSuccess},
        {Operations::PrintBarcode, &VeskPrinter::printBarcodeSuccess},
    };
    // For an operation that is not in the map, this gives a null pointer instead of a signal. A
    // new print operation needs an entry here and in printErrorSignal().
    return successes[operation];
}

// Takes the operation as an argument because steps that fail before printDoc() call it while
// m_operation is not yet set.
SystemPrinter::Signal SystemPrinter::printErrorSignal(Operations operation)
{
    static const QMap<Operations, Signal> failures{
        {Operations::PrintReceipt, &VeskPrinter::printReceiptFailed},
        {Operations::PrintReturnReceipt, &VeskPrinter::printReturnReceiptFailed},
        {Operations::PrintTemplateDocument, &VeskPrinter::printTemplateDocumentFailed},
        {Operations::PrintTextLines, &VeskPrinter::printTextLinesFailed},
        {Operations::PrintBarcode, &VeskPrinter::printBarcodeFailed},
    };
    return failures[operation];
}

} // namespace veskfp
