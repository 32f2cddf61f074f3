#pragma once

#include <QByteArray>
#include <QString>

#include <array>

/// One session of the vendor's library, which owns the link to the terminal. Every call blocks until the library
/// returns. The library is loaded when it is first needed, so that kiosks with other terminals run without it.
class UcsSession
{
public:
    static constexpr int bufferSize = 320;
    /// Looked for on the library search path.
    static QString libraryName;

    explicit UcsSession(const QString &configPath);
    ~UcsSession();
    Q_DISABLE_COPY_MOVE(UcsSession)

    bool isOpen() const { return m_handle; }
    /// Sends the request and waits for the first reply. False when there is none.
    bool send(const QByteArray &request);
    /// Waits for the next reply. False when the exchange is over.
    bool fetch();
    /// The whole buffer of the latest call. What the library has not written is zero.
    QByteArray reply() const { return QByteArray(m_reply.data(), bufferSize); }

private:
    bool call(char *request);

    int (*m_do)(void *handle, char *request, char *reply, void *, void *) = nullptr;
    void (*m_destroy)(void *handle) = nullptr;
    void *m_handle = nullptr;
    std::array<char, bufferSize> m_request{};
    std::array<char, bufferSize> m_reply{};
};
