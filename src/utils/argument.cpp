/*
 * Checks a device's settings against its list of arguments and completes them. validateArgs() only
 * judges and stops at the first problem; values() returns a copy with defaults filled in and
 * switches turned into bools. values() does not repeat the checks, so a bad type has to be caught
 * by validateArgs().
 */
#include "argument.h"

#include <QMetaType>

Q_LOGGING_CATEGORY(VeskArgumentLogCat, "vesk.utils", QtDebugMsg)

static QString defaultText(const Argument &argument)
{
    if (argument.defaultValue.isNull())
        return QStringLiteral("[no default value]");
    QVariant value = argument.defaultValue;
    // Works on a copy, converted first so that the text shows the default as the argument's type
    // has it.
    if (!value.convert(argument.type) || !value.canConvert<QString>())
        return QStringLiteral("[unprintable default value]");
    return QStringLiteral("default value: ") + value.toString();
}

bool Argument::validateArgs(const QVariantMap &args, const QList<Argument> &list)
{
    for (const Argument &argument : list) {
        const auto value = args.constFind(argument.name);
        if (value == args.constEnd()) {
            if (!argument.mandatory)
                continue;
            qCCritical(VeskArgumentLogCat, "Missing mandatory argument: %s", qUtf8Printable(argument.repr()));
            return false;
        }
        // Looks at the types and not at the content: the text "abc" passes for an int.
        if (!value->canConvert(argument.type)) {
            qCCritical(VeskArgumentLogCat, "Cannot convert argument %s value to type %s", qUtf8Printable(argument.name),
                       QMetaType::typeName(argument.type));
            return false;
        }
    }
    return true;
}

QVariantMap Argument::values(QVariantMap args, const QList<Argument> &list)
{
    for (const Argument &argument : list) {
        const auto value = args.find(argument.name);
        if (value == args.end()) {
            // A missing setting without a default stays missing.
            if (!argument.defaultValue.isNull())
                args.insert(argument.name, argument.defaultValue);
        } else if (argument.type == QMetaType::Bool) {
            // Going through text treats a real true, the number 1 and "Yes" alike. For "maybe" the
            // default is used, and without one that is false.
            const std::optional<bool> on = switchValue(value->toString());
            if (!on)
                qCCritical(VeskArgumentLogCat, "Bad value for setting %s: %s", qUtf8Printable(argument.name),
                           qUtf8Printable(value->toString()));
            *value = on.value_or(argument.defaultValue.toBool());
        }
    }
    return args;
}

std::optional<bool> Argument::switchValue(const QString &text)
{
    static const QStringList on{"true", "1", "yes", "on"};
    static const QStringList off{"false", "0", "no", "off", ""};
    // The whole text must match, whatever its case; " on" with a space is neither on nor off.
    if (on.contains(text, Qt::CaseInsensitive))
        return true;
    if (off.contains(text, Qt::CaseInsensitive))
        return false;
    return {};
}

QString Argument::repr() const
{
    // One arg() call fills all places in a single pass, so a "%1" within a description stays as it
    // is.
    return QStringLiteral("%1 (type: %2, %3, %4): %5")
        .arg(name, QString::fromLatin1(QMetaType::typeName(type)),
             mandatory ? QStringLiteral("mandatory") : QStringLiteral("optional"), defaultText(*this), description);
}
