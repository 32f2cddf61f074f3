/*
 * Collects the translations that the menu brings and looks texts up through Qt's installed
 * translators.
 */
#include "translatable.h"

#include <QCoreApplication>
#include <QVariantMap>

void Translatable::storeTranslations(const QString &context, const QString &sourceText, const QString &disambiguation,
                                     const QString &text, const QString &translationId)
{
    m_translations.append({context, sourceText, disambiguation, text, translationId});
}

void Translatable::storeTranslations(const QString &context, const QString &sourceText, const QString &disambiguation,
                                     const QVariant &translations)
{
    // A missing value is no error; it just means that there are no translations.
    if (translations.type() != QVariant::Map)
        return;
    const QVariantMap texts = translations.toMap();
    // The key becomes the translation id: {"en": "Tea"} stores one record with the text "Tea" and
    // the id "en".
    for (auto text = texts.cbegin(); text != texts.cend(); ++text)
        storeTranslations(context, sourceText, disambiguation, text->toString(), text.key());
}

QString Translatable::translated(const char *context, const QString &sourceText, const char *disambiguation,
                                 const QString &fallback)
{
    const QString text = QCoreApplication::translate(context, sourceText.toUtf8(), disambiguation);
    // Qt returns the source text when it finds no translation, so getting the uuid back means that
    // the fallback is needed.
    return text == sourceText ? fallback : text;
}
