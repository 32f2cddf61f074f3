/*
 * Keeps the list of languages, hands them the texts that arrive at run time and installs the
 * chosen one in the application. The constructor fills the list from the cache file;
 * loadTranslators replaces it when the data differs, rewrites the cache and then signals the
 * change. Both go through replaceTranslators, which carries texts from the old language objects to
 * the new ones by uuid. Texts for a uuid that is not in the list wait in m_absentTexts.
 */
#include "translationmanager.h"

#include "wholefile.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>

#include <algorithm>
#include <tuple>
#include <utility>

Q_LOGGING_CATEGORY(ZetTranslation, "zet.translation")

static QByteArray toJson(const QVariantMap &languages)
{
    // Qt writes the keys of a JSON object sorted, so equal data gives equal bytes, which the
    // comparison in loadTranslators relies on. Data read from the cache passes through here again,
    // so the layout of the file itself does not matter.
    return QJsonDocument::fromVariant(languages).toJson();
}

TranslationManager::TranslationManager(QObject *parent)
    : QObject(parent)
{
    QFile file(cacheFile);
    if (!file.open(QIODevice::ReadOnly))
        return;
    const QJsonDocument document = QJsonDocument::fromJson(file.readAll());
    if (document.isObject())
        replaceTranslators(document.object().toVariantMap());
}

void TranslationManager::loadTranslators(const QVariantMap &languages)
{
    if (toJson(languages) == m_languages)
        return;
    replaceTranslators(languages);
    if (!writeWholeFile(cacheFile, m_languages))
        qCWarning(ZetTranslation, "Could not write the languages to %s", qUtf8Printable(cacheFile));

    emit translationsChanged();
    emit translationLoadSuccess();
    emit retranslate();
}

void TranslationManager::replaceTranslators(const QVariantMap &languages)
{
    // The new objects are built from the language data alone, so the texts of the old ones are set
    // aside first. take() below gives them back to a uuid that is still offered; for one that is
    // gone, or has no name now, they stay here for a later list.
    for (const Translator *former : m_translations)
        m_absentTexts.insert(former->uuid(), former->texts());
    QList<Translator *> translators;
    for (auto language = languages.begin(); language != languages.end(); ++language) {
        const QVariantMap data = language->toMap();
        if (data.value(QStringLiteral("name")).toString().isEmpty()) {
            qCWarning(ZetTranslation, "Bad language data for %s", qUtf8Printable(language.key()));
            continue;
        }
        auto *translator = new Translator(language.key(), data);
        translator->setTexts(m_absentTexts.take(language.key()));
        translators.append(translator);
    }
    // The uuid is unique within the map, so languages with equal order and name still get a fixed
    // sequence. The first in it becomes the default language.
    std::sort(translators.begin(), translators.end(), [](const Translator *a, const Translator *b) {
        return std::make_tuple(a->order(), a->name(), a->uuid()) < std::make_tuple(b->order(), b->name(), b->uuid());
    });

    // Has to come before clear(), so that neither m_active nor the application still uses a former
    // object when the list lets go of it. Without a usable language value(0) is null, and none is
    // active.
    activate(translators.value(0));
    m_translations.clear();
    m_translations.append(translators);
    m_languages = toJson(languages);
}

void TranslationManager::addTranslation(const QString &context, const QString &sourceText,
                                        const QString &disambiguation, const QString &text,
                                        const QString &translationId)
{
    if (Translator *translator = m_translations.get(translationId)) {
        translator->addText(context, sourceText, disambiguation, text);
        return;
    }
    // This is the key that Translator itself uses, so the collected texts can be handed over
    // unchanged once the language turns up.
    const QByteArray key = Translator::textKey(context.toUtf8(), sourceText.toUtf8(), disambiguation.toUtf8());
    m_absentTexts[translationId].insert(key, text);
    qCWarning(ZetTranslation, "Could not find Translator with id: %s; Will not add translation",
              qUtf8Printable(translationId));
}

void TranslationManager::addTranslations(const QString &context, const QString &source, const QString &comment,
                                         const QHash<QString, QVariant> &textsByLanguage)
{
    for (auto text = textsByLanguage.begin(); text != textsByLanguage.end(); ++text)
        addTranslation(context, source, comment, text->toString(), text.key());
}

void TranslationManager::forgetMenuTexts()
{
    m_absentTexts.clear(); // the screens' are read again for new languages
    for (Translator *translator : m_translations)
        translator->forgetMenuTexts();
}

void TranslationManager::setTranslation(const QString &uuid)
{
    Translator *translator = m_translations.get(uuid);
    if (!translator) {
        qCWarning(ZetTranslation, "Could not find Translator with id: %s; Will not retranslate", qUtf8Printable(uuid));
        return;
    }
    // For the active language activate() would see the same object as new and former, and leave it
    // marked inactive.
    if (translator == m_active)
        return;
    activate(translator);
    emit retranslate();
}

void TranslationManager::setDefaultTranslator()
{
    if (const Translator *translator = m_translations.getFirst())
        setTranslation(translator->uuid());
}

void TranslationManager::activate(Translator *language)
{
    // The new language goes in before the former goes out, so there is no moment without one when
    // switching between two.
    Translator *former = std::exchange(m_active, language);
    if (language) {
        QCoreApplication::installTranslator(language);
        language->update_isActive(true);
    }
    if (former) {
        QCoreApplication::removeTranslator(former);
        former->update_isActive(false);
    }
}
