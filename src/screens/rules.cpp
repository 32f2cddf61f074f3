/*
 * Functions without state that QML calls to format sums, check and mask typed text, limit points
 * and find goods for adults. Sums go through `hundredths` first, so they are compared and split as
 * whole numbers.
 */
#include "rules.h"

#include "objectlistmodel.h"

#include <QRegularExpression>

#include <algorithm>

// Sums are added up as doubles, where 3 × 0.1 is not 0.3.
static qint64 hundredths(double value)
{
    // 3 × 0.1 gives 30. Infinity and NaN have no whole number to round to and count as 0.
    return qIsFinite(value) ? qRound64(value * 100) : 0;
}

QString Rules::priceText(double value)
{
    const qint64 exact = hundredths(value);
    // 12.5 becomes 1250, whose remainder 50 asks for two decimals: "12.50". 1200 leaves none:
    // "12".
    return QString::number(exact / 100.0, 'f', exact % 100 == 0 ? 0 : 2);
}

QString Rules::escaped(const QString &text)
{
    return text.toHtmlEscaped();
}

bool Rules::isEmail(const QString &address)
{
    static const QRegularExpression pattern(
        QRegularExpression::anchoredPattern(QStringLiteral(R"([a-zA-Z0-9](?:[a-zA-Z0-9]|[._-](?![._-]))*[a-zA-Z0-9])"
                                                           R"(@[a-zA-Z0-9][a-zA-Z0-9.-]*[a-zA-Z0-9]\.[a-zA-Z]{2,})")));
    return address.size() <= 254 && pattern.match(address).hasMatch();
}

QString Rules::masked(const QString &mask, const QString &text, const QString &symbol)
{
    QString result = mask;
    int next = 0;
    for (QChar &place : result) {
        // Symbols beyond the end of the text stay: the mask "--.--" with "123" gives "12.3-".
        if (next < text.size() && place == symbol)
            place = text[next++];
    }
    return result;
}

QString Rules::hiddenPhone(const QString &number)
{
    if (number.size() < 10)
        return {};
    // "+79123456789" splits into "+7", "912" and, after five hidden digits, "89". Without the plus
    // everything starts one place earlier.
    const int country = number.startsWith('+') ? 2 : 1;
    return QStringLiteral("%1 %2 *** ** %3").arg(number.left(country), number.mid(country, 3), number.mid(country + 8));
}

int Rules::maxPoints(int maxSum, double remainingSum)
{
    // Whole points, rounded down: a limit of 1050 and a remaining 7.99 give 7.
    return int(std::max<qint64>(0, std::min<qint64>(maxSum, hundredths(remainingSum))) / 100);
}

QString Rules::pointsEntry(const QString &entry, const QString &digit, int maxPoints)
{
    // "4" and "5" with a limit of 40 give "40". What is not a number counts as 0.
    return QString::number(std::min<qint64>((entry + digit).toLongLong(), maxPoints));
}

bool Rules::isAgeRestricted(QObject *goods)
{
    const auto *list = qobject_cast<ObjectListModelBase *>(goods);
    if (!list)
        return goods && goods->property("prohibitedToMinors").toBool();
    for (int row = 0; row < list->count(); ++row) {
        if (isAgeRestricted(list->get(row)))
            return true;
    }
    return false;
}

QStringList Rules::ageRestrictedNames(QObject *goods)
{
    const auto *list = qobject_cast<ObjectListModelBase *>(goods);
    QStringList names;
    // A null pointer or a single good is no list and gives no names.
    for (int row = 0; list && row < list->count(); ++row) {
        if (isAgeRestricted(list->get(row)))
            names.append(list->get(row)->property("name").toString());
    }
    names.removeDuplicates();
    return names;
}
