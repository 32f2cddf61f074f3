#pragma once

#include "tolmhttprequest.h"

#include <QList>
#include <QPair>

/// Answers one request. Destroyed without an answer it just ends the connection.
class TolmHttpReply
{
public:
    explicit TolmHttpReply(TolmHttpRequest &&request);

    const TolmHttpRequest &request() const { return m_request; }
    void addHeader(const QString &name, const QString &value);
    void reply(const QByteArray &body, const QString &contentType, unsigned int status);

private:
    TolmHttpRequest m_request;
    QList<QPair<QString, QString>> m_headers;
};
