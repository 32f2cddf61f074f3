/*
 * Sends Qt's messages to VeskLogger, with their types translated to its levels.
 */
#include "messagehandler.h"

#include "vesklogger.h"

static VeskLogger::LogLevel levelOf(QtMsgType type)
{
    switch (type) {
    case QtInfoMsg:
        return VeskLogger::Info;
    case QtWarningMsg:
        return VeskLogger::Warning;
    case QtCriticalMsg:
        return VeskLogger::Error;
    case QtFatalMsg:
        return VeskLogger::Fatal;
    // QtDebugMsg ends here, as does a type without a case above.
    default:
        return VeskLogger::Debug;
    }
}

static void messageHandler(QtMsgType type, const QMessageLogContext &context, const QString &message)
{
    VeskLogger::inst().log(levelOf(type), message, context);
}

void installMessageHandler()
{
    // The logger is asked for before Qt gets the handler that depends on it.
    VeskLogger::inst();
    qInstallMessageHandler(messageHandler);
}
