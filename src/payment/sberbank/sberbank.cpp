#include "sberbank.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"

#include <QCoreApplication>
#include <QDebug>
#include <QFile>
#include <QTextCodec>

#include <utility>

Q_LOGGING_CATEGORY(PaymentSB, "vesk.payment.sberbank", QtInfoMsg)

static const QString paymentCommand = QStringLiteral("1");
static const QString returnCommand = QStringLiteral("3");
static const QString reconciliationCommand = QStringLiteral("7");
static const QString serviceMenuCommand = QStringLiteral("11");
static const QString testCommand = QStringLiteral("26");

const QString Sberbank::defaultBinfile = QStringLiteral("sb_pilot");

const QList<Argument> Sberbank::argsList{
    {QStringLiteral("path"), QMetaType::QString, QStringLiteral("Binary path"), true, {}},
    {QStringLiteral("relative"), QMetaType::Bool, QStringLiteral("Is path relative (true) or absolute (false)"), false,
     false},
    {QStringLiteral("binfile"), QMetaType::QString, QStringLiteral("Binary filename"), false, defaultBinfile},
    {QStringLiteral("responseTimeout"), QMetaType::LongLong, QStringLiteral("Binary response timeout"), false, 120},
};

Sberbank::Sberbank(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentSB, "Sberbank::Sberbank");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentSB, "Sberbank::Sberbank: Error creating processor");
        return;
    }
    QString folder = args.value(QStringLiteral("path")).toString() + QLatin1Char('/');
    if (Argument::values(args, argsList).value(QStringLiteral("relative")).toBool())
        folder.prepend(QCoreApplication::applicationDirPath() + QLatin1Char('/'));
    m_slipFile = {folder + QLatin1Char('p'), QTextCodec::codecForName("KOI8-R")};
    m_program.setProgram(folder + args.value(QStringLiteral("binfile"), defaultBinfile).toString());
    m_program.setTimeLimit(args.value(QStringLiteral("responseTimeout")));

    qCInfo(PaymentSB, "Sberbank::Sberbank: Expecting Sberbank binary at: %s", qUtf8Printable(m_program.program()));
    if (!QFile::exists(m_program.program())) {
        qCCritical(PaymentSB, "Sberbank::Sberbank: Binary not found");
        return;
    }
    listenToProgram();
    m_valid = true;
}

void Sberbank::listenToProgram()
{
    connect(&m_program, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), this,
            [](int code, QProcess::ExitStatus status) {
                qCInfo(PaymentSB) << "Finished::code" << code;
                qCInfo(PaymentSB) << "Finished::status" << status;
            });
    connect(&m_program, &QProcess::errorOccurred, this,
            [](QProcess::ProcessError error) { qCInfo(PaymentSB) << "ErroOccured" << error; });
    connect(&m_program, &OutsideProgram::complained, this,
            [](const QString &text) { qCWarning(PaymentSB, "StdErr:: %s", qUtf8Printable(withoutCardNumbers(text))); });
    connect(&m_program, &OutsideProgram::printed, this, [this](const QString &text) {
        qCDebug(PaymentSB, "StdOut:: %s", qUtf8Printable(withoutCardNumbers(text)));
        m_output.add(text);
    });
}

void Sberbank::initialize()
{
    qCDebug(PaymentSB, "Sberbank::initialize");
    if (!m_valid)
        qCCritical(PaymentSB, "Sberbank::initialize: Processor is invalid, dafuq are u doin?");
    m_operation.post(Type::Init, m_valid ? Result::Success : Result::Error);
}

bool Sberbank::testConnection()
{
    qCDebug(PaymentSB, "Sberbank::testConnection");
    const bool connected = resultCodeOf({testCommand}) == 0;
    if (connected)
        qCInfo(PaymentSB, "Sberbank::testConnection: Connection OK");
    else
        qCCritical(PaymentSB, "Sberbank::testConnection: Connection error");
    m_operation.post(Type::TestConnection, connected ? Result::Success : Result::Error);
    return connected;
}

void Sberbank::showServiceMenu()
{
    qCDebug(PaymentSB, "Sberbank::showServiceMenu");
    resultCodeOf({serviceMenuCommand});
}

bool Sberbank::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentSB, "Sberbank::makePayment");
    const bool paid
        = carryOut({.type = Type::Payment, .method = "makePayment", .title = "Payment", .signalsError = false},
                   {paymentCommand, minorUnits(amount)});
    m_lastAmount = paid ? amount : dec::decimal<2>();
    return paid;
}

bool Sberbank::makePaymentReturn(dec::decimal<2> amount, const QVariantMap &)
{
    qCDebug(PaymentSB, "Sberbank::makePaymentReturn");
    return carryOut(
        {.type = Type::PaymentReturn, .method = "makePaymentReturn", .title = "Payment return", .signalsError = true},
        {returnCommand, minorUnits(amount)});
}

bool Sberbank::makePaymentCancelLast()
{
    qCDebug(PaymentSB, "Sberbank::makePaymentCancelLast");
    const dec::decimal<2> amount = std::exchange(m_lastAmount, {});
    if (amount.hundredths() == 0) {
        qCCritical(PaymentSB, "Sberbank::makePaymentCancelLast: No valid data to cancel last transaction");
        return false;
    }
    return carryOut({.type = Type::PaymentCancelLast,
                     .method = "makePaymentCancelLast",
                     .title = "Last payment cancel",
                     .signalsError = true},
                    {returnCommand, minorUnits(amount)});
}

bool Sberbank::makeReconciliation()
{
    qCDebug(PaymentSB, "Sberbank::makeReconciliation");
    return carryOut({.type = Type::Reconciliation,
                     .method = "makeReconciliation",
                     .title = "Reconciliation",
                     .signalsError = false},
                    {reconciliationCommand});
}

bool Sberbank::selfMaintenance()
{
    qCDebug(PaymentSB, "Sberbank::selfMaintenance");
    qCInfo(PaymentSB, "Sberbank::selfMaintenance: Unimplemented so OK");
    m_operation.post(Type::SelfMaintenance, Result::Success);
    return true;
}

int Sberbank::resultCodeOf(const QStringList &arguments)
{
    m_output = {};
    if (!m_slipFile.remove())
        qCWarning(PaymentSB, "Sberbank: Failed to remove slip file %s", qUtf8Printable(m_slipFile.path()));
    // A program that has printed its code has moved the money, however it ends.
    if (m_program.run(arguments) == OutsideProgram::End::TimedOut)
        qCCritical(PaymentSB, "Sberbank: Binary did not finish in time and was stopped");
    return m_output.resultCode();
}

bool Sberbank::carryOut(const Transaction &transaction, const QStringList &arguments)
{
    m_operation.begin(transaction.type);
    const int code = resultCodeOf(arguments);
    qCInfo(PaymentSB, "Sberbank::%s: Result code: %i", transaction.method, code);

    const QStringList slip = getSlip();
    if (slip.isEmpty())
        qCWarning(PaymentSB, "Sberbank::%s: Failed to get slip", transaction.method);
    else
        m_operation.saveSlip(slip);

    if (code == 0) {
        qCInfo(PaymentSB, "Sberbank::%s: %s success", transaction.method, transaction.title);
        m_operation.finish(Result::Success, slip, {{QStringLiteral("RRN"), QStringLiteral("UNUSED")}});
        return true;
    }
    qCCritical(PaymentSB, "Sberbank::%s: %s error", transaction.method, transaction.title);
    if (transaction.signalsError)
        m_operation.finish(Result::Error, slip);
    else
        m_operation.abandon();
    return false;
}

QStringList Sberbank::getSlip() const
{
    if (!m_slipFile.exists()) {
        qCWarning(PaymentSB, "Sberbank::getSlip: File not exists");
        return {};
    }
    const auto lines = m_slipFile.lines();
    if (!lines) {
        qCWarning(PaymentSB, "Sberbank::getSlip: Failed to open file");
        return {};
    }
    if (lines->size() < 2) {
        qCWarning(PaymentSB, "Sberbank::getSlip: Got empty slip");
        return {};
    }
    // The program's last line is not part of the slip.
    return lines->mid(0, lines->size() - 1);
}
