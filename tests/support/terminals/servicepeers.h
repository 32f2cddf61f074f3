/*
 * Declares two HTTP terminal services that differ in their settings and in the reply bodies they
 * make for HttpPeer.
 */
#pragma once

#include "httppeer.h"

class DualConnectorPeer : public HttpPeer
{
public:
    QVariantMap settings() const override;

protected:
    QByteArray replyTo(const QByteArray &request, bool approves) const override;
};

class HalykPeer : public HttpPeer
{
public:
    QVariantMap settings() const override;

protected:
    QByteArray replyTo(const QByteArray &request, bool approves) const override;
};
