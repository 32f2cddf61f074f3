#pragma once

#include "patienttimer.h"
#include "piritframe.h"

#include <QHash>
#include <QQueue>
#include <QSerialPort>

#include <functional>

namespace veskfp::pirit
{

/// How long a reply is waited for.
struct Patience {
    int milliseconds = 0;
    int enquiries = 0; ///< so often the wait starts anew, if the registrar answers an ENQ
};

constexpr Patience inquiryPatience{5000, 0};
/// For whatever prints or writes to the fiscal storage.
constexpr Patience documentPatience{10000, 10};

/// The serial line to the registrar. Requests go out in the order they are given, and none while a reply is awaited.
class Link : public QObject
{
    Q_OBJECT

public:
    using Handler = std::function<void(const Reply &)>;

    explicit Link(QObject *parent);

    void configure(const QString &portName, int baudRate, const QString &password);
    /// True also when the port was open before.
    bool open();
    /// A port that breaks is closed.
    bool isOpen() const { return m_port.isOpen(); }

    /// The handler is called exactly once, on a later turn of the event loop: with the reply, or with its loss.
    void ask(const Request &request, Patience patience, Handler handler);
    /// Nobody waits for the reply.
    void tell(const Request &request) { ask(request, {}, {}); }
    /// The awaited reply counts as lost.
    void giveUp();

signals:
    /// Every intact reply, also a late one, before its handler gets it.
    void gotCommand(const veskfp::pirit::Reply &reply);

private:
    struct Exchange {
        Request request;
        Patience patience;
        Handler handler;
        quint8 packetId = 0;
    };

    void sendNext();
    quint8 sendPackage(const Request &request);
    void gotData();
    void gotACK();
    void gotReply(const Reply &reply);
    bool isAwaited(const Reply &reply);
    void onTimeout();
    void onPortError(QSerialPort::SerialPortError error);
    void finish(const Reply &reply);

    QSerialPort m_port{this};
    PatientTimer m_replyTimer{this};
    QByteArray m_password;
    quint8 m_packetId;
    FrameReader m_reader;
    QQueue<Exchange> m_queue;
    std::optional<Exchange> m_awaited;
    QHash<quint8, Command> m_unanswered; ///< by packet id
    bool m_echoesIds = true; ///< each reply so far has carried the packet id of a request of its kind
    int m_noReplyCount = 0;
    bool m_enquiring = false;
};

} // namespace veskfp::pirit
