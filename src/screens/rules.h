#pragma once

#include <QObject>
#include <QStringList>

/// What the screens of all themes must decide alike. QML knows it as the singleton `Rules`.
class Rules : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// "12" or "12.50", without a currency and without group separators.
    Q_INVOKABLE static QString priceText(double value);
    /// For a text from outside that becomes part of a label with markup.
    Q_INVOKABLE static QString escaped(const QString &text);

    Q_INVOKABLE static bool isEmail(const QString &address);
    /// The mask with the characters of `text` in the places of `symbol`, as far as they reach.
    Q_INVOKABLE static QString masked(const QString &mask, const QString &text,
                                      const QString &symbol = QStringLiteral("-"));
    /// "+7 912 *** ** 89"; empty for what is too short to be a phone number.
    Q_INVOKABLE static QString hiddenPhone(const QString &number);

    /// The most that can be paid with points. `maxSum` is the account's limit in hundredths.
    Q_INVOKABLE static int maxPoints(int maxSum, double remainingSum);
    /// The number of points after one more digit was typed.
    Q_INVOKABLE static QString pointsEntry(const QString &entry, const QString &digit, int maxPoints);

    /// Whether a good, or any good of a list such as the basket, is for adults only.
    Q_INVOKABLE static bool isAgeRestricted(QObject *goods);
    /// The names of those goods of a list that are, each once.
    Q_INVOKABLE static QStringList ageRestrictedNames(QObject *goods);
    Q_INVOKABLE static bool needsAgeCheck(QObject *goods, bool isAdult) { return !isAdult && isAgeRestricted(goods); }
};
