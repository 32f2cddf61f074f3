#include "cardnumber.h"

#include <QRegularExpression>

QString maskedCardNumber(QString number)
{
    for (int i = 6; i < number.size() - 4; ++i)
        number[i] = QLatin1Char('*');
    return number;
}

QString withoutCardNumbers(QString text)
{
    static const QRegularExpression longNumber(QStringLiteral("[0-9]{13,}"));
    for (auto matches = longNumber.globalMatch(text); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        text.replace(match.capturedStart(), match.capturedLength(), maskedCardNumber(match.captured()));
    }
    return text;
}
