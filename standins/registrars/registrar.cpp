/*
 * Simulates fiscal devices, one for each type name, with paper, a shift, an open document and a
 * storage. A library first calls `begin`, which logs the call and asks for its fault, and then
 * hands that fault to `perform` together with the action. Finished documents go through `store`,
 * which numbers, journals and prints them. If the paper is out, the print stays pending, and no
 * shift or receipt can be opened until `continuePrint` succeeds.
 */
#include "registrar.h"

#include <QFile>
#include <QThread>

#include <map>
#include <utility>

/// For those who cannot look into the process.
static void writeJournal(const QString &line)
{
    // Opened and closed for each line, so that another process can read it at once. Without the
    // variable nothing is written.
    QFile journal(qEnvironmentVariable("REGISTRAR_JOURNAL"));
    if (!journal.fileName().isEmpty() && journal.open(QIODevice::Append))
        journal.write(line.toUtf8() + '\n');
}

static void takeTimeFor(const QByteArray &call)
{
    // Entries are separated by spaces, as in "report=50 payment=200", where a `payment` call
    // sleeps 200 ms. Comparing with the equals sign keeps a name from matching a longer one that
    // begins with it.
    for (const QByteArray &delay : qgetenv("REGISTRAR_DELAYS").split(' ')) {
        if (delay.startsWith(call + '='))
            QThread::msleep(delay.mid(call.size() + 1).toULong());
    }
}

static QString titleOf(const Registrar::Document &document)
{
    // Indexed by `Kind`, so the order must follow the enum.
    static const char *const kinds[] = {"shift opening", "sale", "return", "shift closing"};
    const QString title = QStringLiteral("%1 %2").arg(QLatin1String(kinds[int(document.kind)])).arg(document.number);
    return document.lines.isEmpty() ? title : title + QStringLiteral(": %1").arg(document.total() / 100.0, 0, 'f', 2);
}

qint64 Registrar::Document::total() const
{
    qint64 total = 0;
    for (const Line &line : lines)
        total += line.sum;
    return total;
}

Registrar &Registrar::of(const QString &type)
{
    // A std::map keeps its elements in place, so references handed out earlier stay valid when
    // another type is added.
    static std::map<QString, Registrar> devices;
    return devices[type];
}

void Registrar::fail(const QByteArray &name, Fault how, int times)
{
    // The countdown lives inside the function object, and calls of other names do not use it up. A
    // new `fail` replaces the previous one.
    fault = [=](const Call &call) mutable { return call.name == name && times-- > 0 ? how : Fault::None; };
}

QList<Registrar::Call> Registrar::callsOf(const QByteArray &name) const
{
    QList<Call> found;
    std::copy_if(calls.begin(), calls.end(), std::back_inserter(found),
                 [&name](const Call &call) { return call.name == name; });
    return found;
}

QByteArrayList Registrar::callNames() const
{
    QByteArrayList names;
    for (const Call &call : calls)
        names.append(call.name);
    return names;
}

QList<Registrar::Document> Registrar::receipts() const
{
    QList<Document> found;
    std::copy_if(storage.begin(), storage.end(), std::back_inserter(found),
                 [](const Document &document) { return document.kind == Kind::Sale || document.kind == Kind::Return; });
    return found;
}

Registrar::Fault Registrar::begin(const Call &call)
{
    calls.append(call);
    takeTimeFor(call.name);
    return fault ? fault(call) : Fault::None;
}

bool Registrar::perform(Fault fault, const std::function<bool()> &action)
{
    if (!plugged || fault == Fault::Refusal || fault == Fault::Exception)
        return false;
    // The shift, the storage and a pending print survive the restart.
    if (fault == Fault::Restart) {
        openReceipt.reset();
        textDocumentOpen = false;
        return false;
    }
    if (fault == Fault::PaperOut)
        hasPaper = false;
    // With a lost answer or link the action has taken effect although the caller is told false, so
    // a blind repeat may do it twice.
    const bool done = action();
    if (fault == Fault::LostLink)
        plugged = false;
    return done && plugged && fault != Fault::LostAnswer;
}

bool Registrar::openShift()
{
    if (!ready() || shift != Shift::Closed)
        return false;
    shift = Shift::Opened;
    // Raised before storing, so the opening already bears the new shift's number.
    ++m_shiftNumber;
    Document report;
    report.kind = Kind::ShiftOpening;
    store(report);
    return true;
}

bool Registrar::closeShift()
{
    // An expired shift may still be closed, though it takes no more receipts.
    if (!ready() || shift == Shift::Closed)
        return false;
    shift = Shift::Closed;
    Document report;
    report.kind = Kind::ShiftClosing;
    store(report);
    return true;
}

bool Registrar::beginReceipt(Kind kind, bool electronic)
{
    if (!ready() || shift != Shift::Opened)
        return false;
    openReceipt = Document();
    openReceipt->kind = kind;
    openReceipt->electronic = electronic;
    return true;
}

bool Registrar::addLine(const Line &line)
{
    if (!openReceipt || !hasPaper || line.quantity <= 0 || line.price < 0)
        return false;
    openReceipt->lines.append(line);
    return true;
}

// The receipt is registered first and printed then, so it takes no paper to close it.
bool Registrar::closeReceipt()
{
    if (!openReceipt || openReceipt->lines.isEmpty() || openReceipt->paid != openReceipt->total())
        return false;
    // False from here on means registered but not printed, while false above means nothing was
    // registered. `printPending` tells them apart.
    store(*std::exchange(openReceipt, {}));
    return !printPending;
}

void Registrar::store(Document document)
{
    document.number = storage.size() + 1;
    document.shiftNumber = m_shiftNumber;
    document.time = clock.isValid() ? clock : QDateTime::currentDateTime();
    storage.append(document);
    writeJournal(QLatin1String("registered ") + titleOf(document));
    // An electronic document has nothing to print and so leaves the device ready even without
    // paper.
    printPending = !document.electronic;
    continuePrint();
}

bool Registrar::continuePrint()
{
    if (printPending && hasPaper) {
        // Has to be cleared first, because `print` refuses while a print is pending.
        printPending = false;
        print(QStringLiteral("[%1]").arg(titleOf(storage.last())));
    }
    return !printPending;
}

bool Registrar::cancelDocument()
{
    if (!documentOpen())
        return false;
    openReceipt.reset();
    textDocumentOpen = false;
    writeJournal(QStringLiteral("cancelled"));
    return true;
}

bool Registrar::print(const QString &text)
{
    if (!hasPaper || printPending)
        return false;
    for (const QString &line : text.split(QLatin1Char('\n'))) {
        paper.append(line);
        writeJournal(QLatin1String("printed ") + line);
    }
    return true;
}
