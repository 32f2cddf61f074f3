#include "media.h"

#include "demodata.h"

#include <QUrl>

static const QByteArray path = "GET /api/media/";
static const QByteArray imagePath = path + "image/";

QByteArray Media::picture(const QString &id)
{
    const QString folder = QStringLiteral("pictures/");
    const QString name = id + QStringLiteral(".svg");
    return demoFiles(folder).contains(name) ? demoFile(folder + name) : QByteArray();
}

bool Media::isRequest(const QByteArray &httpRequest)
{
    return httpRequest.startsWith(path);
}

QByteArray Media::response(const QByteArray &httpRequest)
{
    const QByteArray id
        = httpRequest.mid(imagePath.size(), httpRequest.indexOf(' ', imagePath.size()) - imagePath.size());
    const QByteArray body = httpRequest.startsWith(imagePath) ? picture(QUrl::fromPercentEncoding(id)) : QByteArray();
    return (body.isEmpty() ? "HTTP/1.1 404 Not Found" : "HTTP/1.1 200 OK\r\nContent-Type: image/svg+xml")
        + QByteArray("\r\nConnection: close\r\nContent-Length: ") + QByteArray::number(body.size()) + "\r\n\r\n" + body;
}
