#pragma once

#include <QDebug>
#include <QVariantMap>

#include <optional>
#include <vector>

namespace tolmretemp
{

struct ErrorMessage {
    QString message;
    quint32 offset = 0; ///< in the text that was given to whoever reports the error
};

/// Drops each backslash and keeps the character after it, whatever that is.
QString removeEscapeSymbols(QStringRef text);

} // namespace tolmretemp

/// What stands between one pair of braces inside a tag.
class TolmRTBlock
{
public:
    virtual ~TolmRTBlock() = default;
    virtual QString className() const = 0;

    QString text() const { return m_text; }
    const std::optional<tolmretemp::ErrorMessage> &error() const { return m_error; }

protected:
    /// The two kinds of block that hold names word the complaint about a foreign character differently.
    void checkName(const QString &name, const QString &foreignCharacter);

    QString m_text;
    std::optional<tolmretemp::ErrorMessage> m_error;
};

QDebug operator<<(QDebug debug, const TolmRTBlock &block);

/// The name of an argument.
class TolmRTBlockArg : public TolmRTBlock
{
public:
    explicit TolmRTBlockArg(const QString &name);

    QString className() const override { return QStringLiteral("Arg"); }
    bool isTrue(const QVariantMap &args) const;
};

/// A pattern for a value: "Order {}" takes the value itself, "{name}: {amount}" the entries of a map.
class TolmRTBlockData : public TolmRTBlock
{
public:
    explicit TolmRTBlockData(const QString &text);

    QString className() const override { return QStringLiteral("Data"); }
    QString resolve(const QVariant &value) const;

private:
    struct Placeholder {
        int position; ///< in m_text
        QString name; ///< empty in all of a block or in none
    };

    void addPlaceholder(const QString &name, int closingBrace);

    std::vector<Placeholder> m_placeholders;
};

/// What stands between the elements of a list.
class TolmRTBlockSep : public TolmRTBlock
{
public:
    explicit TolmRTBlockSep(const QString &text);

    QString className() const override { return QStringLiteral("Sep"); }
};

/// An argument and how it is written.
struct TolmRTBlockPack {
    std::optional<TolmRTBlockArg> arg;
    std::optional<TolmRTBlockData> data;
    std::optional<TolmRTBlockSep> sep;

    QString resolve(const QVariantMap &args) const;
};
