#pragma once

#include "terminalpeer.h"

#include <QTemporaryDir>

/// Writes the configuration of the stand-in for the UCS library.
class UcsPeer : public TerminalPeer
{
public:
    UcsPeer();

    /// A kiosk finds the stand-in when the folder of this file is in its LD_LIBRARY_PATH.
    static QString libraryPath();

    QVariantMap settings() const override;
    void behave(Behaviour behaviour) override;
    QByteArrayList requests() const override;

    /// The replies by the first two characters of a request; other requests get none.
    void answerWith(const QMap<QByteArray, QByteArrayList> &replies);
    void refuseSessions();

    static QByteArray result(const QByteArray &responseCode, const QByteArray &reference = rrn());
    static QByteArray error(const QByteArray &code);
    static QByteArray slipText(const QString &text);

private:
    void configure(const QByteArray &lines);

    QTemporaryDir m_folder;
};
