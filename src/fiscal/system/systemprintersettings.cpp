/*
 * Reads the print settings from an INI file and tells whether they are enough to print with.
 */
#include "systemprintersettings.h"

#include <QLoggingCategory>
#include <QSettings>

Q_LOGGING_CATEGORY(VeskSystemPrinterSettingsLogCat, "vesk.fp.printer.system", QtInfoMsg)

namespace veskfp
{

bool SystemPrinterSettings::loadSettings(const QString &path)
{
    QSettings file(path, QSettings::IniFormat);
    file.setIniCodec("UTF-8");
    file.beginGroup(QStringLiteral("Document"));
    // toInt() gives 0 for a missing or unreadable number, so the check for values above 0 catches
    // both.
    fontSize = file.value(QStringLiteral("Font-size")).toInt();
    printer = file.value(QStringLiteral("Printer")).toString();
    pageSize = file.value(QStringLiteral("Page-size")).toString();
    lineWidth = file.value(QStringLiteral("Line-width")).toInt();
    // Page-size may be missing. The fields keep what was read even when the result is false.
    if (fontSize > 0 && lineWidth > 0 && !printer.isEmpty())
        return true;

    qCCritical(VeskSystemPrinterSettingsLogCat,
               "SystemPrinterSettings::loadSettings [Document] settings group is incomplete. [Document] settings group "
               "must contain valid 'Font-size', 'Line-width' and 'Printer' fields");
    return false;
}

} // namespace veskfp
