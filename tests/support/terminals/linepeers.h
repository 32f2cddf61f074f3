#pragma once

#include "serialpeer.h"
#include "terminalpeer.h"

#include <QJsonObject>
#include <QTcpServer>

#include <functional>

/// A terminal on a pseudo-terminal. A request is one whole frame. It hangs up by pulling its cable for a moment.
class LinePeer : public QObject, public TerminalPeer
{
    Q_OBJECT

public:
    LinePeer();

    void behave(Behaviour behaviour) override { m_behaviour = behaviour; }
    QByteArrayList requests() const override { return m_requests; }
    /// How many ACKs have come between the frames.
    int acknowledgements() const { return m_acknowledgements; }

    SerialPeer &line() { return m_line; }
    /// From now on its answers go to this function, which puts them on the line in its own way.
    void deliverBy(std::function<void(const QByteArray &)> deliver) { m_deliver = std::move(deliver); }

signals:
    void requested();

protected:
    QVariantMap settingsFor(const char *type) const { return {{"type", type}, {"port", m_line.portName()}}; }
    bool approves() const { return m_behaviour == Behaviour::Approves; }
    void send(const QByteArray &bytes) { m_deliver(bytes); }

    /// Of the frame with which these bytes begin; 0 while that is not known.
    virtual int frameSize(const QByteArray &bytes) const = 0;
    /// False for a frame that is a request.
    virtual bool takeReply(const QByteArray &) { return false; }
    /// A terminal leaves a request unanswered that it does not understand.
    virtual bool understands(const QByteArray &request) const = 0;
    virtual void answer(const QByteArray &request) = 0;

private:
    void onReceived(const QByteArray &bytes);

    SerialPeer m_line{this};
    Behaviour m_behaviour = Behaviour::Approves;
    std::function<void(const QByteArray &)> m_deliver;
    QByteArray m_received;
    QByteArrayList m_requests;
    int m_acknowledgements = 0;
};

/// Its decline is a guest who cancels.
class MashreqPeer : public LinePeer
{
public:
    QVariantMap settings() const override { return settingsFor("Mashreq"); }

    /// The frame of a document with these elements.
    static QByteArray frame(const QByteArray &elements);
    /// The text of an element of the latest request.
    QByteArray requestedValue(const QByteArray &name) const;

protected:
    int frameSize(const QByteArray &bytes) const override;
    bool understands(const QByteArray &request) const override;
    void answer(const QByteArray &request) override;
};

class QNBPeer : public LinePeer
{
public:
    QVariantMap settings() const override;

    /// The frame of a message whose fields are separated by "|".
    static QByteArray frame(QByteArray fields);
    /// The result message for a request.
    static QByteArray resultOf(const QByteArray &request, const QByteArray &code);
    static QStringList customerCopy() { return slip() << QStringLiteral("CUSTOMER COPY"); }

protected:
    int frameSize(const QByteArray &bytes) const override;
    bool understands(const QByteArray &request) const override;
    void answer(const QByteArray &request) override;
};

/// With its bank on a free port: a transaction is approved only when the kiosk has relayed the bytes of both.
class SkyTechPeer : public LinePeer
{
public:
    SkyTechPeer();

    QVariantMap settings() const override { return settingsFor("SkyTech"); }

    /// With lengths in their shortest form.
    static QByteArray container(const QJsonObject &message);
    static QJsonObject messageOf(const QByteArray &container);
    /// The container of a call with the next id, counted from 1.
    QByteArray call(const QString &method, const QJsonValue &params = QJsonObject());
    /// The kiosk's replies to the calls.
    QList<QJsonObject> replies() const { return m_replies; }

protected:
    int frameSize(const QByteArray &bytes) const override;
    bool understands(const QByteArray &request) const override;
    bool takeReply(const QByteArray &frame) override;
    void answer(const QByteArray &request) override;

private:
    void onBankConnection();

    QTcpServer m_bank{this};
    int m_lastCallId = 0;
    QList<QJsonObject> m_replies;
    /// Each is made when the one before it has its reply.
    QList<std::function<QByteArray()>> m_nextCalls;
    QByteArray m_saidByBank;
};
