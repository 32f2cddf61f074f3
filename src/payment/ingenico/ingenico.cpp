#include "ingenico.h"

#include <QCoreApplication>

#include <cstdlib>

QString Ingenico::folderPattern = QStringLiteral("%1/platforms/ELF32_80386");

static QString amountText(float sum)
{
    return QString::number(sum, 'f', 2);
}

static QString shellQuoted(QString text)
{
    return QLatin1Char('\'') + text.replace(QLatin1Char('\''), QLatin1String("'\\''")) + QLatin1Char('\'');
}

Ingenico::Ingenico()
    : m_folder(folderPattern.arg(QCoreApplication::applicationDirPath()))
{
    qDebug("INGENICO BINARY PATH: %s", qUtf8Printable(m_folder));
}

void Ingenico::pay(float sum)
{
    qDebug("Command: 1 (Paymant) Argument: %s", qUtf8Printable(amountText(sum)));
    if (paymant_p(sum) == 0) {
        emit paymantSuccess();
        qDebug("Payment was successful");
    } else {
        emit paymantNoSuccess();
        qDebug("Payment was not successful");
    }
}

void Ingenico::returnPayment(const QString &orderId, float sum)
{
    qDebug("Command: 3 (Paymant) Argument: %s", qUtf8Printable(amountText(sum)));
    const int status = returnPaymant_p(sum);
    if (status == 0 || status == 2000 || status == 2002) {
        emit paymantReturnSuccess(orderId);
        qDebug("Refund was successful");
    } else {
        emit paymantReturnNoSuccess();
        qDebug("Refund was not successful");
    }
}

int Ingenico::connectionCheck()
{
    return runUtility(QStringLiteral("7"));
}

int Ingenico::systemMenu()
{
    qDebug("Command: 11 (System Menu)");
    return runUtility(QStringLiteral("11"));
}

int Ingenico::paymant_p(float sum)
{
    return runUtility(QLatin1String("1 ") + amountText(sum));
}

int Ingenico::returnPaymant_p(float sum)
{
    return runUtility(QLatin1String("3 ") + amountText(sum));
}

int Ingenico::reconciliationOfResults()
{
    qDebug("Command: 7 (reconciliation of results)");
    return runUtility(QStringLiteral("7"));
}

int Ingenico::runUtility(const QString &arguments) const
{
    const QString command = QStringLiteral("%1/sb_pilot %2").arg(shellQuoted(m_folder), arguments);
    return std::system(command.toUtf8().constData());
}
