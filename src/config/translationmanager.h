#pragma once

#include "objectlistmodel.h"
#include "systempath.h"
#include "translator.h"

/// The languages that the back office offers. Exactly one of them is installed in the application.
class TranslationManager : public QObject
{
    Q_OBJECT
    Q_PROPERTY(ObjectListModelBase *translations READ translations NOTIFY translationsChanged)

public:
    /// Where the languages of the last run are kept.
    static inline QString cacheFile = systemPath("/var/cache/zet-iiko/translations.json");

    /// Starts with the languages of the last run, so that the texts of the cached menu find them.
    explicit TranslationManager(QObject *parent);

    ObjectListModel<Translator> *translations() { return &m_translations; }

public slots:
    /// Replaces the languages; nothing happens when they are the same as before.
    void loadTranslators(const QVariantMap &languages);
    void addTranslation(const QString &context, const QString &sourceText, const QString &disambiguation,
                        const QString &text, const QString &translationId);
    void addTranslations(const QString &context, const QString &source, const QString &comment,
                         const QHash<QString, QVariant> &textsByLanguage);
    /// A new menu brings all its texts, and each good has its own name where it brings none.
    void forgetMenuTexts();
    void setTranslation(const QString &uuid);
    void setDefaultTranslator();

signals:
    void translationsChanged();
    /// The languages were replaced.
    void translationLoadSuccess();
    /// The language changed: every text is to be evaluated again.
    void retranslate();

private:
    void replaceTranslators(const QVariantMap &languages);
    void activate(Translator *language);

    ObjectListModel<Translator> m_translations{this, "name", "uuid"};
    /// Of the languages that are not offered now. The menu may come before its languages, which may also be taken out
    /// and put back, and it comes again only when it has changed.
    QHash<QString, Translator::Texts> m_absentTexts;
    Translator *m_active = nullptr;
    QByteArray m_languages; ///< the data behind the list, as it stands in the cache
};
