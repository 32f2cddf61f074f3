/*
 * Holds the steps of fixed-point arithmetic where range and rounding matter. multDiv() computes in
 * 128 bits and serves the * and / of decimal<2>; the constructor and toString() convert between
 * hundredths and other forms.
 */
#include "money.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace dec
{

qint64 multDiv(qint64 a, qint64 b, qint64 c)
{
    if (c == 0)
        return 0;
    __extension__ using Wide = __int128;
    const Wide product = static_cast<Wide>(a) * b;
    const Wide divisor = c;
    Wide quotient = product / divisor;
    const Wide rest = product % divisor;
    // Division cuts towards zero, so a rest of half the divisor or more moves the result one step
    // outwards: 5 / 2 goes from 2 to 3, -5 / 2 from -2 to -3. The sign comes from the operands, as
    // the quotient may be 0.
    if ((rest < 0 ? -rest : rest) * 2 >= (divisor < 0 ? -divisor : divisor))
        quotient += (product < 0) == (divisor < 0) ? 1 : -1;
    return static_cast<qint64>(
        std::clamp<Wide>(quotient, std::numeric_limits<qint64>::min(), std::numeric_limits<qint64>::max()));
}

decimal<2>::decimal(double value)
{
    // Beyond this a double no longer tells hundredths apart. A thousand such amounts can still be added.
    constexpr double limit = 9e13;
    if (std::isnan(value))
        return;
    const double whole = std::trunc(std::clamp(value, -limit, limit));
    const double rest = std::abs(value) < limit ? std::round((value - whole) * 100) : 0;
    m_hundredths = static_cast<qint64>(whole) * 100 + static_cast<qint64>(rest);
}

QString decimal<2>::toString() const
{
    // Negated as unsigned, since the lowest qint64 has no positive counterpart.
    const quint64 size = m_hundredths < 0 ? 0 - static_cast<quint64>(m_hundredths) : m_hundredths;
    return QStringLiteral("%1%2.%3")
        .arg(m_hundredths < 0 ? QStringLiteral("-") : QString())
        .arg(size / 100)
        .arg(size % 100, 2, 10, QLatin1Char('0'));
}

} // namespace dec
