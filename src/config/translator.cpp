#include "translator.h"

#include <QCoreApplication>
#include <QDir>
#include <QLoggingCategory>

Q_LOGGING_CATEGORY(ZetTranslator, "zet.translation")

/// The file of that locale, else one of its language: "ru-RU" and "ru" find that of "ru_RU". It is picked from those
/// that are there, since the back office names the locale, which must not lead into another folder.
static QString compiledFile(QString locale)
{
    const QDir folder(QDir(QCoreApplication::applicationDirPath()).filePath(Translator::folder));
    const QStringList files = folder.entryList({QStringLiteral("ZET-Core_*.qm")}, QDir::Files, QDir::Name);
    const QString language = locale.replace('-', '_').section('_', 0, 0);
    for (const QString &start : {locale + '.', language + '.', language + '_'}) {
        for (const QString &file : files) {
            if (file.startsWith(QLatin1String("ZET-Core_") + start, Qt::CaseInsensitive))
                return folder.filePath(file);
        }
    }
    return {};
}

Translator::Translator(const QString &uuid, const QVariantMap &language, QObject *parent)
    : QTranslator(parent)
    , m_uuid(uuid)
    , m_name(language.value(QStringLiteral("name")).toString())
    , m_locale(language.value(QStringLiteral("locale")).toString())
    , m_imageId(language.value(QStringLiteral("imageId")).toString())
    , m_order(language.value(QStringLiteral("order")).toInt())
{
    const QString file = compiledFile(m_locale);
    if (file.isEmpty() || !load(file))
        qCInfo(ZetTranslator, "No compiled translation for language %s", qUtf8Printable(m_name));
}

Translator::~Translator()
{
    // The base class would do it only when the texts are gone.
    if (QCoreApplication::instance())
        QCoreApplication::removeTranslator(this);
}

QByteArray Translator::textKey(const QByteArray &context, const QByteArray &sourceText,
                               const QByteArray &disambiguation)
{
    return context + '\0' + sourceText + '\0' + disambiguation;
}

void Translator::addText(const QString &context, const QString &sourceText, const QString &disambiguation,
                         const QString &text)
{
    const QWriteLocker lock(&m_textsLock);
    m_texts.insert(textKey(context.toUtf8(), sourceText.toUtf8(), disambiguation.toUtf8()), text);
}

Translator::Texts Translator::texts() const
{
    const QReadLocker lock(&m_textsLock);
    return m_texts;
}

void Translator::setTexts(const Texts &texts)
{
    const QWriteLocker lock(&m_textsLock);
    m_texts = texts;
}

void Translator::forgetMenuTexts()
{
    const QWriteLocker lock(&m_textsLock);
    for (auto text = m_texts.begin(); text != m_texts.end();) {
        // Theirs have a good's field for a disambiguation, and the screens' have none.
        if (text.key().endsWith('\0'))
            ++text;
        else
            text = m_texts.erase(text);
    }
}

QString Translator::translate(const char *context, const char *sourceText, const char *disambiguation, int n) const
{
    const QReadLocker lock(&m_textsLock);
    // An empty one says nothing: a good without a name could not be ordered.
    const QString text = m_texts.value(textKey(context, sourceText, disambiguation));
    return text.isEmpty() ? QTranslator::translate(context, sourceText, disambiguation, n) : text;
}

bool Translator::isEmpty() const
{
    const QReadLocker lock(&m_textsLock);
    return m_texts.isEmpty() && QTranslator::isEmpty();
}
