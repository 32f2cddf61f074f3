#pragma once

#include <QByteArray>
#include <QString>

/// The pictures and videos of the menu and how they are fetched.
namespace Media
{

/// Empty when there is none.
QByteArray picture(const QString &id);
QByteArray video(const QString &id);

bool isRequest(const QByteArray &httpRequest);
/// The whole response to "GET /api/media/image/<id>" or "GET /api/media/video/<id>".
QByteArray response(const QByteArray &httpRequest);

} // namespace Media
