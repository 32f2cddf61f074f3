/*
 * Checks and resolves the blocks that a tag is made of. A constructor stores the block's text and
 * leaves a fault in m_error, so whoever builds a block has to look at error() afterwards.
 * TolmRTBlockPack::resolve() looks up the argument, turns each element into text, through the data
 * pattern if there is one, and joins the pieces with the separator. A missing argument gives empty
 * text rather than a failure.
 */
#include "tolmrtblock.h"

#include <QLoggingCategory>
#include <QRegularExpression>

Q_LOGGING_CATEGORY(TOLMRTBLOCK, "morvel.retemplate.block", QtInfoMsg)

QString tolmretemp::removeEscapeSymbols(QStringRef text)
{
    QString result;
    for (int i = 0; i < text.size(); ++i) {
        // On a backslash the test itself steps to the next character; a backslash at the very end
        // has none after it and adds nothing.
        if (text.at(i) != '\\' || ++i < text.size())
            result += text.at(i);
    }
    return result;
}

void TolmRTBlock::checkName(const QString &name, const QString &foreignCharacter)
{
    // Covers the whole name and needs at least one character, so an empty name fails the first
    // test and front() is not reached.
    static const QRegularExpression lettersAndDigits(QStringLiteral("\\A[A-Za-z0-9]+\\z"));
    static const QStringList reservedKeywords{"root", "parent"};

    if (!lettersAndDigits.match(name).hasMatch())
        m_error = {foreignCharacter};
    else if (!name.front().isLetter())
        m_error = {QStringLiteral("An argument name must begin with a letter")};
    else if (reservedKeywords.contains(name, Qt::CaseInsensitive))
        m_error = {QStringLiteral("Using reserved keyword as an argument name is forbidden")};
}

QDebug operator<<(QDebug debug, const TolmRTBlock &block)
{
    const QDebugStateSaver saver(debug);
    return debug.nospace().noquote() << "Block type: " << block.className() << "; Block Data: " << block.text();
}

TolmRTBlockArg::TolmRTBlockArg(const QString &name)
{
    m_text = name;
    if (name.isEmpty())
        m_error = {QStringLiteral("Missing argument")};
    else
        checkName(name, QStringLiteral("An argument can consist only of letters and digits"));
}

// Whatever cannot be judged counts as false, so with '!' in the tag a missing argument selects the
// first part. Strings are judged by emptiness alone: "0" and "false" are true. A double is an
// unsupported type here.
bool TolmRTBlockArg::isTrue(const QVariantMap &args) const
{
    const auto value = args.constFind(m_text);
    if (value == args.constEnd()) {
        qCWarning(TOLMRTBLOCK, "Arguments dictionary doesn't contain argument '%s', if statement is false",
                  qUtf8Printable(m_text));
        return false;
    }
    switch (value->userType()) {
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
        return value->toBool();
    case QMetaType::QVariantList:
        return !value->toList().isEmpty();
    case QMetaType::QString:
        return !value->toString().isEmpty();
    }
    qCWarning(TOLMRTBLOCK, "Argument '%s' has unsupported type '%s', if statement is false", qUtf8Printable(m_text),
              value->isValid() ? value->typeName() : "");
    return false;
}

// TTag::parse() has already removed one layer of escapes and this constructor removes another, so
// a literal brace in a pattern is written as \\\{ in the template.
TolmRTBlockData::TolmRTBlockData(const QString &text)
{
    int depth = 0;
    int opening = 0;
    int literalStart = 0;
    for (int i = 0; i < text.size(); ++i) {
        if (text[i] == '\\') {
            ++i;
        } else if (text[i] == '{' && depth++ == 0) {
            m_text += tolmretemp::removeEscapeSymbols(text.midRef(literalStart, i - literalStart));
            opening = i;
        } else if (text[i] == '}' && --depth == 0) {
            addPlaceholder(text.mid(opening + 1, i - opening - 1), i);
            if (m_error)
                return;
            literalStart = i + 1;
        }
    }
    if (depth != 0)
        m_error = {QStringLiteral("Block has uneven curly braces amount")};
    else
        m_text += tolmretemp::removeEscapeSymbols(text.midRef(literalStart));
}

void TolmRTBlockData::addPlaceholder(const QString &name, int closingBrace)
{
    if (!name.isEmpty())
        checkName(name, QStringLiteral("An argument can consist only of letters and digits."));
    if (m_error)
        return;
    // Comparing with the first placeholder is enough, as all later ones had to agree with it to be
    // added.
    if (!m_placeholders.empty() && m_placeholders.front().name.isEmpty() != name.isEmpty())
        m_error = {QStringLiteral("Mixin of named and nameless arguments"), quint32(closingBrace)};
    else
        m_placeholders.push_back({m_text.size(), name});
}

QString TolmRTBlockData::resolve(const QVariant &value) const
{
    // A value that cannot be read as a map gives no entries, and named placeholders then stay
    // blank.
    const QVariantMap entries = value.toMap();
    QString result = m_text;
    for (const auto &[position, name] : m_placeholders) {
        // "{name}: {amount}" leaves ": " with the positions 0 and 2; once "Tea" is in, the second
        // value goes to 2 + 3 = 5.
        const int inserted = result.size() - m_text.size();
        result.insert(position + inserted, (name.isEmpty() ? value : entries.value(name)).toString());
    }
    return result;
}

TolmRTBlockSep::TolmRTBlockSep(const QString &text)
{
    m_text = text;
    if (text.isEmpty())
        m_error = {QStringLiteral("Missing separator value")};
}

QString TolmRTBlockPack::resolve(const QVariantMap &args) const
{
    if (!arg) {
        qWarning("Block missing arg");
        return {};
    }
    const QVariant value = args.value(arg->text());
    if (value.isNull()) {
        qCDebug(TOLMRTBLOCK, "Empty arg value");
        return {};
    }

    // Only a QVariantList is spread; any other type, a QStringList too, counts as one element. The
    // list 1, 2 with the data "No {}" and the separator ", " gives "No 1, No 2".
    const QVariantList elements = value.userType() == QMetaType::QVariantList ? value.toList() : QVariantList{value};
    QStringList pieces;
    for (const QVariant &element : elements)
        pieces << (data ? data->resolve(element) : element.toString());
    return pieces.join(sep ? sep->text() : QString());
}
