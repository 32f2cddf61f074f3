#pragma once

#include <QLoggingCategory>
#include <QStringList>

/// While it lives, the lines of every level that the device libraries log are kept here, not shown.
class LogRecorder
{
public:
    LogRecorder()
    {
        s_lines.clear();
        QLoggingCategory::setFilterRules(QStringLiteral("vesk.*=true"));
        s_previous = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &context, const QString &line) {
            if (QByteArray(context.category).startsWith("vesk."))
                s_lines << line;
            else
                s_previous(type, context, line);
        });
    }
    ~LogRecorder() { qInstallMessageHandler(s_previous); }

    int count(const QString &text) const { return s_lines.filter(text).size(); }

private:
    static inline QStringList s_lines;
    static inline QtMessageHandler s_previous = nullptr;
};
