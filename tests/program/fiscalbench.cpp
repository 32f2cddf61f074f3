/*
 * Gives tests one view of whatever fiscal device the kiosk has: settings to reach it, receipts it
 * has registered and paper it has printed. The constructor splits the kind into registrar and
 * printer and prepares the kiosk's environment and templates, so it belongs before the start of
 * the kiosk. Afterwards receipts() picks the source that fits the registrar, such as a journal
 * file, the program's log, a simulated device or printed sheets, and brings it to one form like
 * "sale 89.00". The print service's sheets are cached, as several methods go through them.
 */
#include "fiscalbench.h"

#include "kioskprocess.h"

#include <QRegularExpression>

// These are paths as on a real kiosk. The kiosk process gets them through pathOf(), which leads
// into its temporary folder, while read() takes them as they stand.
static const QString journalFile = QStringLiteral("/registrar.txt");
static const QString saudiCodeFile = QStringLiteral("/zatca.png");

static QString receiptTitle(bool isReturn, double sum)
{
    return QString::asprintf("%s %.2f", isReturn ? "return" : "sale", sum);
}

/// The pattern's first group is empty for a sale, and its second is the sum.
static QStringList receiptsIn(const QString &text, const char *pattern)
{
    QStringList receipts;
    // The dot also matches line breaks, so one pattern can reach from the heading of a receipt to
    // a sum several lines below.
    const QRegularExpression form(pattern, QRegularExpression::DotMatchesEverythingOption);
    for (auto matches = form.globalMatch(text); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        receipts << receiptTitle(!match.captured(1).isEmpty(), match.captured(2).toDouble());
    }
    return receipts;
}

// A kind without a plus gives the same name twice: "Atol" is both registrar and printer.
// "KSA+System" gives KSA and System.
FiscalBench::FiscalBench(const QString &kind, KioskProcess &kiosk)
    : m_kiosk(kiosk)
    , m_isCompound(kind.contains('+'))
    , m_registrar(kind.section('+', 0, 0))
    , m_printer(kind.section('+', -1))
{
    kiosk.setEnvironment("REGISTRAR_JOURNAL", kiosk.pathOf(journalFile));
    kiosk.setEnvironment("CUPS_SERVER", qEnvironmentVariable("CUPS_SERVER"));
    if (m_printer == "System" && !m_printService.start())
        qFatal("The print service does not start");
    if (m_registrar == "KSA")
        showSaudiCodeOnReceipts();
}

/// The one change that the templates' README asks of whoever sets up such a kiosk.
void FiscalBench::showSaudiCodeOnReceipts()
{
    const QString file = "/opt/zet-iiko/templates/receipt.rtdf";
    const QByteArray picture = R"({{isReturn}?!{isReturn}{<p align="center"><img src=")"
        + m_kiosk.pathOf(saudiCodeFile).toUtf8() + R"(" width="190"></p>}})";
    // The picture goes in front of the template's own code. If the marker were missing from the
    // template, nothing would be replaced and no sale could be read by saudiReceipts().
    m_kiosk.write(file, m_kiosk.read(file).replace("{{FDQrFile}", picture + "{{FDQrFile}"));
}

QVariantMap FiscalBench::settings() const
{
    if (!m_isCompound)
        return settingsOf(m_registrar);

    // An ATOL that only prints needs no settings, and the system printer finds its files beside the program.
    QVariantMap settings{{"type", "Compound"}, {"printer/type", m_printer}};
    const QVariantMap fiscal = settingsOf(m_registrar);
    // The registrar's settings move under a prefix. For "Atol+System" the result has
    // type=Compound, printer/type=System, fiscal/type=Atol and fiscal/orderNumAsText=true.
    for (auto setting = fiscal.begin(); setting != fiscal.end(); ++setting)
        settings.insert("fiscal/" + setting.key(), setting.value());
    return settings;
}

QVariantMap FiscalBench::settingsOf(const QString &type) const
{
    if (type == "Pirit")
        return m_pirit.settings();
    // Covers both RAF and RAFP, which is why the type is passed on.
    if (type.startsWith("RAF"))
        return m_armenian.settings(type);
    if (type == "Atol")
        return {{"type", type}, {"defaultReceiptReceiver", "shop@example.com"}, {"orderNumAsText", "true"}};
    if (type == "KSA") {
        // The name holds a comma, which would split it into a list in an ini file, so the value
        // carries its own quotes. saudiReceipts() expects the name without them, and the number as
        // it stands here.
        return {{"type", type},
                {"companyName", R"("مطعم, Ltd")"},
                {"vatNum", "030000000000003"},
                {"qrFilename", m_kiosk.pathOf(saudiCodeFile)}};
    }
    if (type == "Shtrikh" || type == "RRElectro") {
        return {{"type", type},        {"port", "ttyACM0"},        {"password", "1"},
                {"summType", "Summ2"}, {"paperRollCheck", "true"}, {"paperSensorCheck", "false"}};
    }
    return {{"type", type}};
}

QString FiscalBench::journal() const
{
    return QString::fromUtf8(m_kiosk.read(journalFile));
}

// The order of the checks matters: registrars with a source of their own come first, and all
// others but Dummy are read from the journal. A line "registered return 7: 89.00" becomes "return
// 89.00". Dummy is read from the log, in one of two ways depending on whether it is part of a
// compound device.
QStringList FiscalBench::receipts() const
{
    if (m_registrar == "Pirit")
        return piritReceipts();
    if (m_registrar.startsWith("RAF"))
        return armenianReceipts();
    if (m_registrar == "KSA")
        return saudiReceipts();
    if (m_registrar != "Dummy")
        return receiptsIn(journal(), R"(registered (?:sale|(return)) \d+: ([\d.]+))");
    if (m_isCompound)
        return dummyPartReceipts();
    return receiptsIn(m_kiosk.log(),
                      R"(DummyFP: (?:Print fiscal|Fiscalize)( return)?.*?Total fiscal payments: ([\d.]+))");
}

/// The dummy part writes down no sums, so they are read from the paper.
QStringList FiscalBench::dummyPartReceipts() const
{
    QStringList receipts;
    auto totals = QRegularExpression(R"(ИТОГ\D+([\d.]+))").globalMatch(paper());
    // The lines in the log and the totals on paper are paired by position. If there are fewer
    // totals than lines, the rest get the sum 0.00, which shows up in the comparison.
    for (const QString &line : m_kiosk.log().split('\n').filter("DummyFiscal: Fiscalize"))
        receipts << receiptTitle(line.contains("return"), totals.hasNext() ? totals.next().captured(1).toDouble() : 0);
    return receipts;
}

QStringList FiscalBench::piritReceipts() const
{
    QStringList receipts;
    for (const PiritRegistrar::Document &document : m_pirit.receipts())
        receipts << receiptTitle(document.type == 3, document.paid / 100.0);
    return receipts;
}

QStringList FiscalBench::armenianReceipts() const
{
    QStringList receipts;
    for (const QJsonObject &receipt : m_armenian.receipts)
        receipts << receiptTitle(false, receipt["paidAmountCard"].toDouble());
    // The list of returns holds indices into the receipts, so the sum is that of the sale. All
    // sales come before all returns here, whatever the order in time.
    for (const int index : m_armenian.returned)
        receipts << receiptTitle(true, m_armenian.receipts[index]["paidAmountCard"].toDouble());
    return receipts;
}

/// Nothing is kept but the paper. A sale counts when a tax inspector's scanner finds the seller and the sum in its
/// code.
QStringList FiscalBench::saudiReceipts() const
{
    // Each field is a tag, a length in bytes and the value. The name takes 0x0D = 13 bytes, two
    // for each of four Arabic letters and five for ", Ltd", and the number takes 0x0F = 15. The
    // literal is split because its leading digits would otherwise be read as part of the escape
    // \x0F.
    const QByteArray seller = "\x01\x0Dمطعم, Ltd\x02\x0F"
                              "030000000000003";
    QStringList receipts;
    for (const Sheet &sheet : sheets()) {
        const QByteArray invoice = QByteArray::fromBase64(sheet.code.toLatin1());
        if (invoice.startsWith(seller))
            receipts << receiptsIn(QString::fromUtf8(invoice), R"(()Z\x04.([\d.]+)\x05)");
        // The template shows the code for sales only, so a return is recognised by its heading and
        // the total in the text.
        receipts << receiptsIn(sheet.text, R"((ЧЕК ВОЗВРАТА).*ИТОГО +([\d.]+))");
    }
    return receipts;
}

/// Reading a sheet takes a while, so each is read only once.
const QList<FiscalBench::Sheet> &FiscalBench::sheets() const
{
    const QList<Printout> printouts = m_printService.printouts();
    // Sheets are matched by position: with two in the cache, reading goes on from the third
    // printout. This relies on the list growing only at its end. Codes are looked for only with
    // KSA, and a sheet without one gets an empty string.
    for (const Printout &printout : printouts.mid(m_sheets.size()))
        m_sheets.append({printout.text(), m_registrar == "KSA" ? printout.codes().value(0) : QString()});
    return m_sheets;
}

QString FiscalBench::paper() const
{
    QStringList texts{journal()};
    for (const PiritRegistrar::Document &document : m_pirit.closedDocuments) {
        // Documents that the device closed without printing are not paper and stay out.
        if (document.printed)
            texts << document.lines;
    }
    for (const Sheet &sheet : sheets())
        texts << sheet.text;
    return texts.join('\n');
}
