/*
 * Parses one tag into a condition, a main pack and an else pack, and picks between the packs when
 * resolving. parse() walks the text, handing each control symbol to applySymbol() and each
 * finished block to addBlock(). What a block means depends on what was read before it, so both
 * methods must be called in text order. The first error ends the parsing, and the tag then
 * resolves to an empty string.
 */
#include "ttag.h"

#include <utility>

namespace tolmretemp
{
static const QLatin1String controlSymbols(";?!:");
static const QLatin1String allowedBetweenBlocks(" \n");
} // namespace tolmretemp

TTag::TTag(const QString &tagText, unsigned offset)
    : m_offset(offset)
{
    if (tagText.isEmpty())
        fail(QStringLiteral("Got empty tag"), 0);
    else
        parse(tagText);
}

void TTag::parse(const QString &text)
{
    int depth = 0;
    int opening = 0;
    QChar lastSymbol;
    for (int i = 0; i < text.size() && !m_error; ++i) {
        const QChar character = text[i];
        if (character == '\\') {
            ++i;
        } else if (character == '{') {
            if (depth++ == 0)
                opening = i;
        } else if (character == '}') {
            // std::exchange clears the symbol while reading it, so a semicolon makes a separator
            // of the next block only.
            if (--depth == 0)
                addBlock(tolmretemp::removeEscapeSymbols(text.midRef(opening + 1, i - opening - 1)), opening,
                         std::exchange(lastSymbol, {}) == ';');
        } else if (depth > 0 || tolmretemp::allowedBetweenBlocks.contains(character)) {
            // A block is cut out whole at its closing brace, so a ':' or ';' inside it is plain
            // text.
            continue;
        } else if (!tolmretemp::controlSymbols.contains(character)) {
            fail(QStringLiteral("Found invalid symbol"), i);
        } else if (const char *complaint = applySymbol(text, i)) {
            fail(QLatin1String(complaint), i);
        } else {
            lastSymbol = character;
        }
    }
    if (!m_error && depth != 0)
        fail(QStringLiteral("Block has uneven curly braces amount"), 0);
}

void TTag::addBlock(const QString &text, int openingBrace, bool afterSemicolon)
{
    // After a ':' the else pack exists and takes the blocks. In either pack the order gives the
    // role: "{list}{No {}};{, }" ends as arg, data and sep.
    TolmRTBlockPack &pack = m_elsePack ? *m_elsePack : m_pack;
    const TolmRTBlock *block = nullptr;
    if (!pack.arg)
        block = &pack.arg.emplace(text);
    else if (afterSemicolon)
        block = &pack.sep.emplace(text);
    else if (!pack.data)
        block = &pack.data.emplace(text);
    else
        return fail(QStringLiteral("Invalid tag format"), openingBrace);

    if (const auto &error = block->error())
        fail(error->message, openingBrace + 1 + int(error->offset));
}

const char *TTag::applySymbol(const QString &text, int position)
{
    const bool isLast = position == text.size() - 1;
    switch (text[position].unicode()) {
    case '?':
        if (isLast)
            return "Wrong if statement syntax";
        if (!m_pack.arg)
            return "No args before '?' symbol";
        if (m_condition)
            return "Tag already has a condition statement";
        // The block before '?' was first taken for the argument. The swap makes it the condition
        // and empties m_pack.arg, so the next block becomes the argument.
        m_condition.swap(m_pack.arg);
        return nullptr;
    case '!':
        if (position > 0 && text[position - 1] != '?')
            return "'Not' should be set after 'If'";
        if (!m_condition)
            return "No condition to apply 'Not'";
        m_negated = true;
        return nullptr;
    case ':':
        if (isLast)
            return "Wrong else statement syntax";
        if (m_elsePack)
            return "There is already one 'Else'";
        m_elsePack.emplace();
        return nullptr;
    default:
        // Only ';' gets here, since parse() passes on nothing but the four control symbols.
        return isLast ? "Wrong separator syntax" : nullptr;
    }
}

QString TTag::resolve(const QVariantMap &args) const
{
    if (m_error) {
        qWarning("Tag is invalid, will resolve to empty string");
        return {};
    }
    // With '!' the comparison flips, so the first pack is used when the condition is false. A tag
    // without a condition uses it every time.
    if (!m_condition || m_condition->isTrue(args) != m_negated)
        return m_pack.resolve(args);
    return m_elsePack ? m_elsePack->resolve(args) : QString();
}
