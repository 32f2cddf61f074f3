/*
 * Splits a template into literal text and tags and later joins them again. The constructor gathers
 * what stands outside the top-level braces in m_text and gives each tag the length m_text has at
 * that moment as its offset. resolve() inserts the tags' results into a copy of m_text, so one
 * template can be resolved repeatedly with different arguments.
 */
#include "tolmretemp.h"

TolmReTemp::TolmReTemp(const QString &text)
{
    int depth = 0;
    int openingBraces = 0;
    int opening = 0;
    int literalStart = 0;
    for (int i = 0; i < text.size(); ++i) {
        if (text[i] == '\\') {
            ++i;
        } else if (text[i] == '{') {
            ++openingBraces;
            if (depth++ == 0) {
                // The literal must be in m_text before addTag() runs, because its length becomes
                // the tag's offset: "Hi {{name}}!" gives offset 3.
                m_text += tolmretemp::removeEscapeSymbols(text.midRef(literalStart, i - literalStart));
                opening = i;
            }
        } else if (text[i] == '}' && depth == 0) {
            addError(QStringLiteral("Unmatched closing curly brace"), i);
            return;
        } else if (text[i] == '}' && --depth == 0) {
            addTag(text.mid(opening + 1, i - opening - 1), opening);
            literalStart = i + 1;
        }
    }

    // A tag needs at least one block with braces of its own, so a template with a single opening
    // brace cannot hold a valid tag.
    if (depth != 0)
        addError(QStringLiteral("Template has uneven curly braces amount"), opening);
    else if (openingBraces == 1)
        addError(QStringLiteral("Invalid tag syntax"), opening);
    else
        m_text += tolmretemp::removeEscapeSymbols(text.midRef(literalStart));
}

void TolmReTemp::addTag(const QString &tagText, int openingBrace)
{
    if (const auto &error = m_tags.emplace_back(tagText, m_text.size()).error())
        addError(error->message, openingBrace + 1 + int(error->offset));
}

QString TolmReTemp::resolve(const QVariantMap &args) const
{
    QString result = m_text;
    for (const TTag &tag : m_tags) {
        // Counts what earlier tags have added. In "{{a}}-{{b}}" with "xx" for a, the second tag's
        // offset 1 becomes 3.
        const int inserted = result.size() - m_text.size();
        result.insert(int(tag.offset()) + inserted, tag.resolve(args));
    }
    return result;
}
