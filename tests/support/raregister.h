#pragma once

#include <QJsonObject>
#include <QPointer>
#include <QSet>
#include <QTcpServer>
#include <QTcpSocket>

#include <functional>

/// An Armenian cash register on a free TCP port. It keeps its session and its receipts and refuses what does not fit
/// them. It shares no code with the driver.
class RARegister : public QObject
{
    Q_OBJECT

public:
    struct Request {
        int function = 0;
        QJsonObject body;
        QByteArray bytes; ///< as they came
    };

    explicit RARegister(QObject *parent = nullptr);

    /// The settings of a driver of the type "RAFP" or "RAF" for it, all as text.
    QVariantMap settings(const QString &type = QStringLiteral("RAFP")) const;
    void send(const QByteArray &bytes);
    void hangUp();

    QString password = QStringLiteral("s3cr3t-word");
    QString pin = QStringLiteral("04071");
    QByteArray sessionKey = "0123456789abcdefghijklmn";
    /// The next request is not carried out but answered with this code.
    int refusal = 0;
    /// Puts an answer on the line, if it is not to go there in one piece. The request has been carried out by then.
    std::function<void(const QByteArray &answer)> deliver;

    QList<Request> requests;
    QList<QJsonObject> receipts; ///< the requests that made them
    QSet<int> returned; ///< indexes of `receipts`

private:
    struct Result {
        int code = 200;
        QJsonObject body = {};
    };

    void onConnection();
    void onReadyRead();
    void answer(const QByteArray &bytes);
    Result execute(const Request &request);
    Result login(const Request &request);
    Result printReceipt(const QJsonObject &receipt);
    Result returnReceipt(const QJsonObject &request);

    QTcpServer m_server{this};
    QPointer<QTcpSocket> m_client;
    QByteArray m_buffer;
    bool m_loggedIn = false;
    int m_lastSeq = -1;
};
