#include "pilotoutput.h"

#include <QRegularExpression>
#include <QStringList>

#include <optional>

static constexpr int maxLineLength = 4096;

static std::optional<int> codeIn(const QString &text)
{
    if (!text.contains(QLatin1String("return")))
        return {};
    static const QRegularExpression resultPattern(QStringLiteral("([0-9]+)"));
    QStringList numbers;
    for (auto matches = resultPattern.globalMatch(text); matches.hasNext() && numbers.size() <= 2;)
        numbers.append(matches.next().captured());
    if (numbers.size() != 2)
        return {};
    // A number that is too big would be read as 0, the code of success.
    bool fits = false;
    const int code = numbers.last().toInt(&fits);
    return fits ? code : PilotOutput::noCode;
}

void PilotOutput::add(const QString &block)
{
    QStringList lines = (m_openLine + block).split(QLatin1Char('\n'));
    m_openLine = lines.takeLast().right(maxLineLength);
    for (const QString &line : std::as_const(lines))
        m_code = codeIn(line).value_or(m_code);
    m_code = codeIn(block).value_or(m_code);
}

int PilotOutput::resultCode() const
{
    return codeIn(m_openLine).value_or(m_code);
}
