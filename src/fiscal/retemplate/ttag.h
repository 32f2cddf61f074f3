#pragma once

#include "tolmrtblock.h"

/// One tag of a template: [{condition}?[!]] {argument}[{data}][;{separator}] [:{argument}[{data}][;{separator}]]
class TTag
{
public:
    /// `tagText` is what stands between the tag's own braces, with its escapes.
    TTag(const QString &tagText, unsigned offset);

    /// Empty for a tag with an error.
    QString resolve(const QVariantMap &args) const;

    /// Where the result belongs in the template's literal text.
    unsigned offset() const { return m_offset; }
    const std::optional<tolmretemp::ErrorMessage> &error() const { return m_error; }

private:
    void parse(const QString &text);
    void addBlock(const QString &text, int openingBrace, bool afterSemicolon);
    /// Gives the complaint about a symbol that may not stand there, otherwise null.
    const char *applySymbol(const QString &text, int position);
    void fail(const QString &message, int position) { m_error = {message, quint32(position)}; }

    std::optional<TolmRTBlockArg> m_condition;
    bool m_negated = false;
    TolmRTBlockPack m_pack;
    std::optional<TolmRTBlockPack> m_elsePack;
    unsigned m_offset;
    std::optional<tolmretemp::ErrorMessage> m_error;
};
