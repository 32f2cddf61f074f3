#pragma once

#include <QNetworkAccessManager>
#include <QPointer>

class QNetworkReply;

/// The link to an HTTP service that serves a terminal: one request at a time, each sent at most once.
class TerminalService : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    /// Ends with `replied` or `failed`, never inside the call.
    void post(QNetworkRequest request, const QByteArray &body);
    /// Hangs up. Nothing is heard of the request any more.
    void abort();

signals:
    /// Bytes have moved, in either direction.
    void progressed();
    void replied(const QByteArray &body);
    /// A network error, an error status or a reply beyond all measure: the error's name and its text.
    void failed(const QString &reason);

private:
    void onReadyRead();
    void onFinished();

    QNetworkAccessManager m_network{this};
    QPointer<QNetworkReply> m_reply;
};
