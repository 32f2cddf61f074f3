#pragma once

#include "terminalpeer.h"

#include <QTemporaryDir>

/// A shell script in a folder of its own. A request is the arguments of one run, joined by "|".
class ScriptedProgram
{
public:
    explicit ScriptedProgram(const QString &name);

    QString folder() const { return m_folder.path(); }
    QString filePath(const QString &name) const { return m_folder.filePath(name); }
    /// What the program does from now on. "$here" is its folder.
    void setScript(const QByteArray &script);
    QByteArrayList runs() const;

    void write(const QString &name, const QByteArray &content);
    QByteArray read(const QString &name) const;

private:
    QTemporaryDir m_folder;
};

class ArcusPeer : public TerminalPeer, public ScriptedProgram
{
public:
    ArcusPeer();

    QVariantMap settings() const override;
    void behave(Behaviour behaviour) override;
    QByteArrayList requests() const override { return runs(); }
};

class SberbankPeer : public TerminalPeer, public ScriptedProgram
{
public:
    SberbankPeer();

    QVariantMap settings() const override;
    void behave(Behaviour behaviour) override;
    QByteArrayList requests() const override { return runs(); }
};
