/*
 * Serves the menu's pictures and videos from the resources and writes the HTTP response by hand.
 * Call response() only when isRequest() holds, as it cuts the prefix off without looking at it.
 */
#include "media.h"

#include "demodata.h"

#include <QUrl>

static const QByteArray path = "GET /api/media/";

static QByteArray file(const QString &folder, const QString &name)
{
    // The name has to be in the folder's listing, so one with a slash in it finds nothing.
    return demoFiles(folder).contains(name) ? demoFile(folder + name) : QByteArray();
}

QByteArray Media::picture(const QString &id)
{
    return file(QStringLiteral("pictures/"), id + QStringLiteral(".svg"));
}

QByteArray Media::video(const QString &id)
{
    return file(QStringLiteral("videos/"), id + QStringLiteral(".webm"));
}

bool Media::isRequest(const QByteArray &httpRequest)
{
    return httpRequest.startsWith(path);
}

static QByteArray answer(const QByteArray &contentType, const QByteArray &body)
{
    return (body.isEmpty() ? QByteArray("HTTP/1.1 404 Not Found") : "HTTP/1.1 200 OK\r\nContent-Type: " + contentType)
        + "\r\nConnection: close\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body;
}

QByteArray Media::response(const QByteArray &httpRequest)
{
    // "GET /api/media/image/tea HTTP/1.1" leaves "image/tea". Decoding comes after the cut at the
    // space, so "%20" may stand in an id.
    const QString medium = QUrl::fromPercentEncoding(httpRequest.mid(path.size()).split(' ').first());
    const QString kind = medium.section('/', 0, 0);
    const QString id = medium.section('/', 1);
    if (kind == "video")
        return answer("video/webm", video(id));
    // Another kind gets an empty body and thereby a 404.
    return answer("image/svg+xml", kind == "image" ? picture(id) : QByteArray());
}
