/*
 * Answers requests with replies scripted in a configuration file. `eftp_create` parses the file
 * into a session, `eftp_do` loads the replies for a request's class and hands out one per call,
 * and `eftp_destroy` frees the session.
 */
#include <QFile>
#include <QHash>
#include <QThread>

#include <cstring>
#include <memory>

namespace
{

constexpr int bufferSize = 320;

struct Session {
    // A key may occur on several lines; its values keep the file's order and become successive
    // replies.
    QHash<QByteArray, QByteArrayList> config;
    QByteArrayList replies;

    QByteArray setting(const QByteArray &key) const { return config.value(key).value(0); }
};

void begin(Session &session, const QByteArray &request)
{
    QFile log(QFile::decodeName(session.setting("log")));
    if (!log.fileName().isEmpty() && log.open(QIODevice::Append))
        log.write(request.toPercentEncoding() + '\n');

    // Class and code, ten characters of the terminal's id, and the length of what follows.
    if (request.mid(12, 2).toInt(nullptr, 16) == request.size() - 14)
        session.replies = session.config.value(request.left(2));
    // In milliseconds; without the setting there is no wait.
    if (session.replies.isEmpty())
        QThread::msleep(session.setting("silence").toULong());
}

} // namespace

extern "C" {

void *eftp_create(const char *configPath)
{
    QFile file(QString::fromUtf8(configPath));
    if (!file.open(QIODevice::ReadOnly))
        return nullptr;
    auto session = std::make_unique<Session>();
    for (const QByteArray &line : file.readAll().split('\n')) {
        // Splits at the first equals sign, so a value may contain more. Lines without a key are
        // skipped.
        const int separator = line.indexOf('=');
        if (separator > 0)
            session->config[line.left(separator)].append(QByteArray::fromPercentEncoding(line.mid(separator + 1)));
    }
    // Once released, the session belongs to the caller until `eftp_destroy`.
    return session->config.contains("refuse") ? nullptr : session.release();
}

int eftp_do(void *handle, char *request, char *reply, void *, void *)
{
    Session &session = *static_cast<Session *>(handle);
    if (request)
        begin(session, request);
    if (session.replies.isEmpty())
        return 1;
    // With its closing zero, if that still fits.
    const QByteArray message = session.replies.takeFirst();
    // `reply` needs room for 320 bytes. A message of up to 319 bytes gets its zero, a longer one
    // is cut at 320 without it.
    std::memcpy(reply, message.constData(), qMin(message.size() + 1, bufferSize));
    return 0;
}

void eftp_destroy(void *handle)
{
    delete static_cast<Session *>(handle);
}

} // extern "C"
