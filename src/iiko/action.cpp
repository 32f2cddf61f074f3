#include "action.h"

#include <QLoggingCategory>
#include <QMetaEnum>

#include <optional>

Q_LOGGING_CATEGORY(ActionLogCat, "zet.action")

template <typename Enum> static std::optional<Enum> fromName(const QString &name)
{
    bool known = false;
    const int value = QMetaEnum::fromType<Enum>().keyToValue(qUtf8Printable(name), &known);
    return known ? std::optional(static_cast<Enum>(value)) : std::nullopt;
}

Action::Action(const QVariantMap &map, QObject *parent)
    : QObject(parent)
{
    const QString operation = map.value(QStringLiteral("Operation")).toString();
    if (const auto type = fromName<OpType>(operation)) {
        m_actionType = *type;
    } else {
        qCWarning(ActionLogCat, "Unknown Operation: %s", qUtf8Printable(operation));
        m_valid = false;
    }

    const QString format = map.value(QStringLiteral("Type")).toString();
    if (const auto type = fromName<FormatType>(format)) {
        m_formatType = *type;
    } else if (!format.isEmpty()) {
        qCWarning(ActionLogCat, "Unknown Type: %s", qUtf8Printable(format));
        m_valid = false;
    }

    const QString dataType = map.value(QStringLiteral("DataType")).toString();
    if (const auto type = fromName<DataType>(dataType)) {
        m_actionDataType = *type;
    } else {
        qCWarning(ActionLogCat, "Unknown DataType: %s", qUtf8Printable(dataType));
        m_valid = false;
    }

    m_actionData = map.value(QStringLiteral("Data")).toByteArray();
    m_header = map.value(QStringLiteral("Header")).toString();
    m_footer = map.value(QStringLiteral("Footer")).toString();
}
