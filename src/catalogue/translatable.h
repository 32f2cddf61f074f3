#pragma once

#include <QList>
#include <QString>

#include <utility>

class QVariant;

/// A menu object with translated texts. It collects the translations that its map brings; whoever reads the menu takes
/// them and gives them to the translators. The texts come back through `translated()`.
class Translatable
{
public:
    struct TranslationData {
        QString context; ///< class name
        QString sourceText; ///< uuid
        QString disambiguation; ///< name of the field
        QString text;
        QString translationId; ///< language
    };

    const QList<TranslationData> &translations() const { return m_translations; }
    /// Moves the collected translations out.
    QList<TranslationData> takeTranslations() { return std::exchange(m_translations, {}); }

    void storeTranslations(const QString &context, const QString &sourceText, const QString &disambiguation,
                           const QString &text, const QString &translationId);

protected:
    /// Stores every entry of a translations object (language to text); any other value counts as none.
    void storeTranslations(const QString &context, const QString &sourceText, const QString &disambiguation,
                           const QVariant &translations);

    /// The text in the current language, or `fallback`. Never keep the answer: the guest may switch the language.
    static QString translated(const char *context, const QString &sourceText, const char *disambiguation,
                              const QString &fallback);

    QList<TranslationData> m_translations;
};
