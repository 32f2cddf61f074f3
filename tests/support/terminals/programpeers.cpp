/*
 * Plays terminals whose drivers start a program and read what it leaves behind. The program is a
 * fixed wrapper that logs its arguments and then runs the file "script" beside it; behave()
 * rewrites that file, so a change takes effect at the next run. The slip is written once, in the
 * encoding of the peer, and the scripts copy it into place.
 */
#include "programpeers.h"

#include <QDir>
#include <QTextCodec>

static const QByteArray silence = "sleep 300";
// The script is sourced, so this kills the wrapper itself, and the program ends by a signal
// instead of an exit code.
static const QByteArray crash = "kill -KILL $$";

// The spaces and the apostrophe in the folder's name make unquoted paths fail in a shell.
ScriptedProgram::ScriptedProgram(const QString &name)
    : m_folder(QDir::temp().filePath("bank's program XXXXXX"))
{
    // The subshell keeps the changed IFS away from the script; arguments 1 and 500 are logged as
    // 1|500.
    write(name, R"(#!/bin/sh
here=$(dirname "$0")
(IFS='|'; echo "$*") >> "$here/runs"
. "$here/script"
)");
    QFile::setPermissions(filePath(name), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}

void ScriptedProgram::setScript(const QByteArray &script)
{
    write("script", script + '\n');
}

QByteArrayList ScriptedProgram::runs() const
{
    // Each line ends with a newline, so the split leaves an empty piece at the end, and an
    // unwritten log gives just that piece.
    QByteArrayList lines = read("runs").split('\n');
    lines.removeLast();
    return lines;
}

void ScriptedProgram::write(const QString &name, const QByteArray &content)
{
    QFile file(filePath(name));
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
        qFatal("Cannot write %s", qPrintable(file.fileName()));
}

QByteArray ScriptedProgram::read(const QString &name) const
{
    QFile file(filePath(name));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

ArcusPeer::ArcusPeer()
    : ScriptedProgram("cashreg")
{
    write("slip", QTextCodec::codecForName("IBM 866")->fromUnicode(slip().join("\r\n") + "\r\n"));
    ArcusPeer::behave(Behaviour::Approves);
}

QVariantMap ArcusPeer::settings() const
{
    return {{"type", "Arcus"},
            {"path", filePath("cashreg")},
            {"answerPath", filePath("rc.out")},
            {"receiptPath", filePath("cpd.out")}};
}

void ArcusPeer::behave(Behaviour behaviour)
{
    // The program counts on being started in its own folder.
    switch (behaviour) {
    case Behaviour::Approves:
        return setScript("cp slip cpd.out; echo 000 > rc.out");
    case Behaviour::Declines:
        // The command /o51 still succeeds under a declining peer; other commands leave 051 in
        // rc.out.
        return setScript("cp slip cpd.out; if [ $1 = /o51 ]; then echo 000; else echo 051; fi > rc.out");
    case Behaviour::StaysSilent:
        return setScript(silence);
    case Behaviour::HangsUp:
        return setScript(crash);
    }
}

SberbankPeer::SberbankPeer()
    : ScriptedProgram("sb_pilot")
{
    write("slip", QTextCodec::codecForName("KOI8-R")->fromUnicode(slip().join('\n') + "\n~cut~\n"));
    SberbankPeer::behave(Behaviour::Approves);
}

QVariantMap SberbankPeer::settings() const
{
    return {{"type", "Sberbank"}, {"path", folder()}, {"relative", "false"}};
}

void SberbankPeer::behave(Behaviour behaviour)
{
    const QByteArray leaveSlip = R"(cp "$here/slip" "$here/p"; )";
    switch (behaviour) {
    case Behaviour::Approves:
        return setScript(leaveSlip + "echo command $1 return 0");
    case Behaviour::Declines:
        // Command 26 still returns 0; another, such as 1, prints "command 1 return 4451".
        return setScript(leaveSlip + "if [ $1 = 26 ]; then code=0; else code=4451; fi; echo command $1 return $code");
    case Behaviour::StaysSilent:
        return setScript(silence);
    case Behaviour::HangsUp:
        return setScript(crash);
    }
}
