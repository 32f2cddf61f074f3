#include "exchangefile.h"

#include <QFile>
#include <QTextCodec>

static constexpr qint64 maxSize = 1 << 20;

ExchangeFile::ExchangeFile(const QString &path, QTextCodec *codec)
    : m_path(path)
    , m_codec(codec)
{
}

bool ExchangeFile::exists() const
{
    return QFile::exists(m_path);
}

bool ExchangeFile::remove()
{
    m_fresh = !exists() || QFile::remove(m_path);
    return m_fresh;
}

std::optional<QString> ExchangeFile::text() const
{
    QFile file(m_path);
    if (!m_fresh || !m_codec || !file.open(QIODevice::ReadOnly | QIODevice::Text))
        return {};
    return m_codec->toUnicode(file.read(maxSize));
}

std::optional<QStringList> ExchangeFile::lines() const
{
    const auto content = text();
    if (!content)
        return {};
    QStringList lines = content->split(QLatin1Char('\n'));
    if (lines.last().isEmpty())
        lines.removeLast();
    return lines;
}
