#pragma once

#include <QByteArrayList>
#include <QIODevice>

#include <optional>

/// What a peer that plays an HTTP server has been asked.
struct HttpRequest {
    QByteArrayList head; ///< the lines before the body
    QByteArray body;

    /// Takes the next request out of the socket; one that has not arrived whole stays there.
    static std::optional<HttpRequest> takeFrom(QIODevice &socket)
    {
        const QByteArray emptyLine = "\r\n\r\n";
        const QByteArray received = socket.peek(socket.bytesAvailable());
        const int headSize = received.indexOf(emptyLine);
        if (headSize < 0)
            return {};
        HttpRequest request{received.left(headSize).replace('\r', "").split('\n'), {}};
        const int bodyStart = headSize + emptyLine.size();
        const int bodySize = request.field("Content-Length").toInt();
        if (received.size() < bodyStart + bodySize)
            return {};
        request.body = socket.read(bodyStart + bodySize).mid(bodyStart);
        return request;
    }

    QByteArray path() const { return head.first().split(' ').value(1); }

    /// Empty when there is none.
    QByteArray field(const QByteArray &name) const
    {
        const QByteArray start = name + ": ";
        for (const QByteArray &line : head) {
            if (line.startsWith(start))
                return line.mid(start.size());
        }
        return {};
    }
};
