/*
 * Copies settings and puts "hidden" in place of values whose key names a secret. Maps and lists
 * are walked by two functions that call each other; a matching key hides its whole subtree.
 */
#include "secrets.h"

#include <QRegularExpression>

static bool namesSecret(QString name)
{
    // The short ones count only as words of their own: "cashierPin" is a secret, "pinpad" and "usePingPong" are not.
    static const QRegularExpression wordBorder(QStringLiteral("(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])"));
    // "apikey" and "apiKey" both match, while "keyboard" does not, because a letter follows "key".
    static const QRegularExpression secret(
        QStringLiteral("passw|passphrase|token|secret|keys?(?![a-z])|(?<![a-z])(pass|pwd|pin(code)?|dsn)(?![a-z])"));
    return name.replace(wordBorder, QStringLiteral(" ")).toLower().contains(secret);
}

static QVariant masked(const QVariant &value)
{
    if (value.userType() == QMetaType::QVariantMap)
        return withoutSecrets(value.toMap());
    if (value.userType() != QMetaType::QVariantList)
        return value;
    QVariantList list = value.toList();
    for (QVariant &element : list)
        element = masked(element);
    return list;
}

QVariantMap withoutSecrets(const QVariantMap &settings)
{
    QVariantMap shown = settings;
    for (auto entry = shown.begin(); entry != shown.end(); ++entry)
        *entry = namesSecret(entry.key()) ? QStringLiteral("hidden") : masked(*entry);
    return shown;
}
