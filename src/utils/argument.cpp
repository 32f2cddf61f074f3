#include "argument.h"

#include <QMetaType>

Q_LOGGING_CATEGORY(VeskArgumentLogCat, "vesk.utils", QtDebugMsg)

static QString defaultText(const Argument &argument)
{
    if (argument.defaultValue.isNull())
        return QStringLiteral("[no default value]");
    QVariant value = argument.defaultValue;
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
        if (!value->canConvert(argument.type)) {
            qCCritical(VeskArgumentLogCat, "Cannot convert argument %s value to type %s", qUtf8Printable(argument.name),
                       QMetaType::typeName(argument.type));
            return false;
        }
    }
    return true;
}

QString Argument::repr() const
{
    return QStringLiteral("%1 (type: %2, %3, %4): %5")
        .arg(name, QString::fromLatin1(QMetaType::typeName(type)),
             mandatory ? QStringLiteral("mandatory") : QStringLiteral("optional"), defaultText(*this), description);
}
