/*
 * Turns one instruction of the back office into an Action. Its three kinds are matched by enum
 * name; an unknown one is logged and makes the action not valid, but reading goes on, so one pass
 * reports all the bad kinds.
 */
#include "action.h"

#include "enumholder.h"

#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ActionLogCat, "zet.action")

Action::Action(const QVariantMap &map, QObject *parent)
    : QObject(parent)
{
    const QString operation = map.value(QStringLiteral("Operation")).toString();
    if (const auto type = enumFromName<OpType>(operation)) {
        m_actionType = *type;
    } else {
        qCWarning(ActionLogCat, "Unknown Operation: %s", qUtf8Printable(operation));
        m_valid = false;
    }

    // May be missing or empty: the format then keeps its initial value and the action can still be
    // valid. The operation and the data type have no such exception.
    const QString format = map.value(QStringLiteral("Type")).toString();
    if (const auto type = enumFromName<FormatType>(format)) {
        m_formatType = *type;
    } else if (!format.isEmpty()) {
        qCWarning(ActionLogCat, "Unknown Type: %s", qUtf8Printable(format));
        m_valid = false;
    }

    const QString dataType = map.value(QStringLiteral("DataType")).toString();
    if (const auto type = enumFromName<DataType>(dataType)) {
        m_actionDataType = *type;
    } else {
        qCWarning(ActionLogCat, "Unknown DataType: %s", qUtf8Printable(dataType));
        m_valid = false;
    }

    m_actionData = map.value(QStringLiteral("Data")).toByteArray();
    m_header = map.value(QStringLiteral("Header")).toString();
    m_footer = map.value(QStringLiteral("Footer")).toString();
}
