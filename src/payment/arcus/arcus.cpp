#include "arcus.h"

#include "common/amounttext.h"
#include "common/cardnumber.h"
#include "enumname.h"
#include "systempath.h"

#include <QFileInfo>
#include <QTextCodec>

Q_LOGGING_CATEGORY(PaymentA, "vesk.payment.arcus", QtDebugMsg)

const QList<Argument> Arcus::argsList{
    {QStringLiteral("path"), QMetaType::QString, QStringLiteral("Binary path"), false, {}},
    {QStringLiteral("receiptPath"), QMetaType::QString, QStringLiteral("Receipt path"), false, {}},
    {QStringLiteral("answerPath"), QMetaType::QString, QStringLiteral("Answer path"), false, {}},
    {QStringLiteral("responseTimeout"), QMetaType::LongLong, QStringLiteral("Binary response timeout"), false, {}},
    {QStringLiteral("currencyCode"), QMetaType::QString, QStringLiteral("Currency code"), false, {}},
    {QStringLiteral("paymentCode"), QMetaType::QString, QStringLiteral("Payment command code"), false, {}},
    {QStringLiteral("paymentCancelLastCode"),
     QMetaType::QString,
     QStringLiteral("Cancel last payment command code"),
     false,
     {}},
    {QStringLiteral("paymentReturnCode"), QMetaType::QString, QStringLiteral("Payment return command code"), false, {}},
    {QStringLiteral("reconciliationCode"),
     QMetaType::QString,
     QStringLiteral("Reconciliation command code"),
     false,
     {}},
    {QStringLiteral("testConnectionCode"),
     QMetaType::QString,
     QStringLiteral("Test connection command code"),
     false,
     {}},
    {QStringLiteral("serviceMenuCode"), QMetaType::QString, QStringLiteral("Service menu command code"), false, {}},
};

const QString Arcus::defaultBinPath = systemPath("/home/reg/ARCUS/cashreg");
const QString Arcus::defaultReceiptPath = systemPath("/home/reg/ARCUS/cpd.out");
const QString Arcus::defaultAnswerPath = systemPath("/home/reg/ARCUS/rc.out");
const QString Arcus::defaultCurrencyCode = QStringLiteral("643");
const QString Arcus::defaultPaymentCode = QStringLiteral("1");
const QString Arcus::defaultPaymentCancelLastCode = QStringLiteral("2");
const QString Arcus::defaultReconciliationCode = QStringLiteral("7");
const QString Arcus::defaultTestConnectionCode = QStringLiteral("51");
const QString Arcus::defaultServiceMenuCode = QStringLiteral("12");
const QStringList Arcus::successCodes{QStringLiteral("000")};

Arcus::Arcus(const QVariantMap &args, QObject *parent)
    : VeskPayment(parent)
{
    qCDebug(PaymentA, "Arcus::Arcus");
    if (!Argument::validateArgs(args, argsList)) {
        qCCritical(PaymentA, "Arcus::Arcus: Error creating processor");
        return;
    }
    const auto setting = [&](const char *key, const QString &whenAbsent) {
        return args.value(QLatin1String(key), whenAbsent).toString();
    };
    m_currencyCode = setting("currencyCode", defaultCurrencyCode);
    m_paymentCode = setting("paymentCode", defaultPaymentCode);
    m_paymentCancelLastCode = setting("paymentCancelLastCode", defaultPaymentCancelLastCode);
    m_reconciliationCode = setting("reconciliationCode", defaultReconciliationCode);
    m_testConnectionCode = setting("testConnectionCode", defaultTestConnectionCode);
    m_serviceMenuCode = setting("serviceMenuCode", defaultServiceMenuCode);

    const QFileInfo binary(setting("path", defaultBinPath));
    qCInfo(PaymentA, "Expecting Arcus binary at: %s", qUtf8Printable(binary.filePath()));
    if (!binary.exists()) {
        qCCritical(PaymentA, "Binary not found");
        return;
    }
    m_program.setProgram(binary.absoluteFilePath());
    m_program.setWorkingDirectory(binary.absolutePath());
    m_program.setTimeLimit(args.value(QStringLiteral("responseTimeout")));

    QTextCodec *codec = QTextCodec::codecForName("IBM 866");
    if (!codec) {
        qCCritical(PaymentA, "Failed to instatiate text codec for CP866");
        return;
    }
    m_answerFile = {setting("answerPath", defaultAnswerPath), codec};
    m_receiptFile = {setting("receiptPath", defaultReceiptPath), codec};

    connect(&m_program, &OutsideProgram::printed, this,
            [](const QString &text) { qCDebug(PaymentA, "StdOut: %s", qUtf8Printable(withoutCardNumbers(text))); });
    connect(&m_program, &OutsideProgram::complained, this,
            [](const QString &text) { qCCritical(PaymentA, "StdErr: %s", qUtf8Printable(withoutCardNumbers(text))); });
    m_valid = true;
}

void Arcus::initialize()
{
    qCDebug(PaymentA, "Arcus::initialize");
    if (!m_valid)
        qCCritical(PaymentA, "Processor is invalid");
    m_operation.post(OperationType::Init, m_valid ? OperationResult::Success : OperationResult::Error);
}

bool Arcus::testConnection()
{
    qCDebug(PaymentA, "Arcus::testConnection");
    return processCommand(OperationType::TestConnection, m_testConnectionCode);
}

void Arcus::showServiceMenu()
{
    qCDebug(PaymentA, "Arcus::showServiceMenu");
    processCommand(OperationType::ShowServiceMenu, m_serviceMenuCode);
}

bool Arcus::makePayment(dec::decimal<2> amount)
{
    qCDebug(PaymentA, "Arcus::makePayment");
    return processCommand(OperationType::Payment, m_paymentCode,
                          {QLatin1String("/c") + m_currencyCode, QLatin1String("/a") + minorUnits(amount)});
}

bool Arcus::makePaymentReturn(dec::decimal<2>, const QVariantMap &)
{
    qCDebug(PaymentA, "Arcus::makePaymentReturn");
    qCCritical(PaymentA, "Unimplemented method, aborting");
    m_operation.post(OperationType::PaymentReturn, OperationResult::Error);
    return false;
}

bool Arcus::makePaymentCancelLast()
{
    qCDebug(PaymentA, "Arcus::makePaymentCancelLast");
    return processCommand(OperationType::PaymentCancelLast, m_paymentCancelLastCode);
}

bool Arcus::makeReconciliation()
{
    qCDebug(PaymentA, "Arcus::makeReconciliation");
    return processCommand(OperationType::Reconciliation, m_reconciliationCode);
}

bool Arcus::selfMaintenance()
{
    qCDebug(PaymentA, "Arcus::selfMaintenance");
    qCInfo(PaymentA, "Arcus::selfMaintenance: Unimplemented so OK");
    m_operation.post(OperationType::SelfMaintenance, OperationResult::Success);
    return true;
}

bool Arcus::processCommand(OperationType type, const QString &code, const QStringList &options)
{
    m_operation.begin(type);
    const bool answered = prepareForOperation() && runExecutable(QStringList(QLatin1String("/o") + code) + options);
    const OperationResult result = answered ? readResultFile() : OperationResult::Error;
    finishOperation(result);
    return result == OperationResult::Success;
}

bool Arcus::prepareForOperation()
{
    if (!m_receiptFile.remove())
        qCWarning(PaymentA, "Failed to remove receipt file %s", qUtf8Printable(m_receiptFile.path()));
    // Without a way to tell this run's answer from the last one, no card may be charged.
    if (!m_answerFile.remove()) {
        qCCritical(PaymentA, "Failed to remove answer file %s", qUtf8Printable(m_answerFile.path()));
        return false;
    }
    return true;
}

bool Arcus::runExecutable(const QStringList &arguments)
{
    qCDebug(PaymentA, "Sending arguments: %s", qUtf8Printable(arguments.join(QLatin1Char(' '))));
    switch (m_program.run(arguments)) {
    case OutsideProgram::End::NotStarted:
        qCCritical(PaymentA, "Failed to start process: %s", qUtf8Printable(m_program.errorString()));
        return false;
    case OutsideProgram::End::TimedOut:
        qCCritical(PaymentA, "Wait for finish failed: %s", qUtf8Printable(m_program.errorString()));
        return false;
    case OutsideProgram::End::Finished:
        break;
    }
    const bool crashed = m_program.exitStatus() == QProcess::CrashExit;
    qCDebug(PaymentA, "Process finished. Exit code: %d, exit status: %s", m_program.exitCode(),
            crashed ? "CrashExit" : "NormalExit");
    if (crashed || m_program.exitCode() != 0) {
        qCCritical(PaymentA, "Process failed: %s", qUtf8Printable(m_program.errorString()));
        return false;
    }
    return true;
}

Arcus::OperationResult Arcus::readResultFile()
{
    qCDebug(PaymentA, "void Arcus::readResultFile()");
    const auto answer = m_answerFile.text();
    if (!answer) {
        qCCritical(PaymentA, "Failed to open answer file %s", qUtf8Printable(m_answerFile.path()));
        return OperationResult::Error;
    }
    qCDebug(PaymentA, "Answer file content\n%s", qUtf8Printable(withoutCardNumbers(*answer)));
    return successCodes.contains(answer->left(3)) ? OperationResult::Success : OperationResult::Error;
}

QStringList Arcus::readSlip()
{
    return m_operation.hasSlip() ? m_receiptFile.lines().value_or(QStringList()) : QStringList();
}

void Arcus::finishOperation(OperationResult result)
{
    qCDebug(PaymentA, "void Arcus::finishOperation()");
    qCInfo(PaymentA, "Operation: %s, result: %s", enumName(m_operation.type()), enumName(result));
    const QStringList slip = readSlip();
    if (!slip.isEmpty())
        m_operation.saveSlip(slip);
    qCDebug(PaymentA, result == OperationResult::Success ? "void Arcus::emitSuccess()" : "void Arcus::emitError()");
    m_operation.finish(result, slip, {{QStringLiteral("RRN"), QStringLiteral("UNUSED")}});
}
