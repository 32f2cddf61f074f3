#pragma once

#include "ttag.h"

/// A text with tags that are filled from a dictionary; data/templates/README.md describes the language. A faulty text
/// is a template too: its errors are listed and its faulty tags give nothing.
class TolmReTemp
{
public:
    explicit TolmReTemp(const QString &text);

    QString resolve(const QVariantMap &args) const;

    /// What stands outside the tags.
    QString text() const { return m_text; }
    const std::vector<TTag> &tags() const { return m_tags; }
    const std::vector<tolmretemp::ErrorMessage> &errors() const { return m_errors; }

private:
    void addTag(const QString &tagText, int openingBrace);
    void addError(const QString &message, int position) { m_errors.push_back({message, quint32(position)}); }

    QString m_text;
    std::vector<TTag> m_tags;
    std::vector<tolmretemp::ErrorMessage> m_errors;
};
