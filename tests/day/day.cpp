// A whole day of the installed kiosk, by touches; tests/README.md says how to run it and how to read what it prints.

#include "workday.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QLoggingCategory>

int main(int argc, char *argv[])
{
    const QGuiApplication application(argc, argv);
    QLoggingCategory::setFilterRules(QStringLiteral("*.debug=false\n*.info=false"));

    QCommandLineParser parser;
    parser.addHelpOption();
    parser.addOptions({{"visits", "How many guests come", "count", "1000"},
                       {"seed", "Fixes what they do and what goes wrong, but not the timing", "number", "1"},
                       {"folder", "Where the kiosk's log and the pictures of failures go", "path", "build/day"}});
    parser.process(application);

    const QDir folder(parser.value("folder"));
    folder.mkpath(".");
    return WorkDay(parser.value("visits").toInt(), parser.value("seed").toUInt(), folder.absolutePath()).run();
}
