#include "terminalservice.h"

#include "enumname.h"

#include <QNetworkReply>

#include <cstring>
#include <utility>

namespace
{

constexpr qint64 maxReplySize = 1 << 20;

/// When a service hangs up without a reply, Qt silently posts the request again, and the card would be charged again.
/// It cannot do that with a body that does not rewind.
class OneTimeBody : public QIODevice
{
public:
    explicit OneTimeBody(const QByteArray &bytes)
        : m_rest(bytes)
    {
        open(ReadOnly | Unbuffered);
    }

    bool isSequential() const override { return true; }
    bool reset() override { return false; }
    qint64 bytesAvailable() const override { return m_rest.size(); }

protected:
    qint64 readData(char *data, qint64 maxSize) override
    {
        if (m_rest.isEmpty())
            return -1;
        const int size = int(qMin<qint64>(maxSize, m_rest.size()));
        std::memcpy(data, m_rest.constData(), size);
        m_rest.remove(0, size);
        return size;
    }

    qint64 writeData(const char *, qint64) override { return -1; }

private:
    QByteArray m_rest;
};

QString reasonOf(const QNetworkReply &reply)
{
    // The repeat that was prevented is not the news.
    if (reply.error() == QNetworkReply::ContentReSendError)
        return QStringLiteral("RemoteHostClosedError Connection closed without a reply");
    const QLatin1String name(enumName(reply.error()));
    return QStringLiteral("%1 %2").arg(name, reply.errorString());
}

} // namespace

void TerminalService::post(QNetworkRequest request, const QByteArray &body)
{
    abort();
    // As nothing is repeated, the request must not go into a kept connection that the service has given up.
    m_network.clearConnectionCache();

    request.setHeader(QNetworkRequest::ContentLengthHeader, body.size());
    request.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
    auto *upload = new OneTimeBody(body);
    m_reply = m_network.post(request, upload);
    upload->setParent(m_reply);
    connect(m_reply, &QNetworkReply::uploadProgress, this, &TerminalService::progressed);
    connect(m_reply, &QNetworkReply::readyRead, this, &TerminalService::onReadyRead);
    connect(m_reply, &QNetworkReply::finished, this, &TerminalService::onFinished);
}

void TerminalService::abort()
{
    QNetworkReply *reply = std::exchange(m_reply, nullptr);
    if (!reply)
        return;
    reply->disconnect(this);
    reply->abort();
    reply->deleteLater();
}

void TerminalService::onReadyRead()
{
    if (m_reply->bytesAvailable() <= maxReplySize) {
        emit progressed();
        return;
    }
    abort();
    emit failed(QStringLiteral("Reply is too long"));
}

void TerminalService::onFinished()
{
    QNetworkReply *reply = std::exchange(m_reply, nullptr);
    reply->disconnect(this);
    reply->deleteLater();
    if (reply->error() == QNetworkReply::NoError) {
        emit replied(reply->readAll());
        return;
    }
    emit failed(reasonOf(*reply));
}
