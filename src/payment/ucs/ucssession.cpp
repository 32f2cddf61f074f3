#include "ucssession.h"

#include "ucs.h"

#include <QLibrary>

#include <algorithm>

QString UcsSession::libraryName = QStringLiteral("ucs_ms");

UcsSession::UcsSession(const QString &configPath)
{
    QLibrary library(libraryName); // stays loaded
    const auto create = reinterpret_cast<void *(*)(const char *)>(library.resolve("eftp_create"));
    m_do = reinterpret_cast<decltype(m_do)>(library.resolve("eftp_do"));
    m_destroy = reinterpret_cast<decltype(m_destroy)>(library.resolve("eftp_destroy"));
    if (!create || !m_do || !m_destroy) {
        qCCritical(PaymentUCS, "UCS: Could not load library: %s", qUtf8Printable(library.errorString()));
        return;
    }
    m_handle = create(configPath.toUtf8().constData());
    if (!m_handle)
        qCCritical(PaymentUCS, "UCS: Library refused to open a session");
}

UcsSession::~UcsSession()
{
    if (m_handle)
        m_destroy(m_handle);
}

bool UcsSession::send(const QByteArray &request)
{
    if (request.size() >= bufferSize)
        return false;
    m_request.fill(0);
    std::copy(request.begin(), request.end(), m_request.begin());
    return call(m_request.data());
}

bool UcsSession::fetch()
{
    return call(nullptr);
}

bool UcsSession::call(char *request)
{
    // Replies are read by position, and a short one must not be completed by the rest of the one before.
    m_reply.fill(0);
    return m_handle && m_do(m_handle, request, m_reply.data(), nullptr, nullptr) == 0;
}
