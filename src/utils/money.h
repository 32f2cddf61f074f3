#pragma once

#include <QMetaType>
#include <QString>

#include <compare>

/// Fixed-point amounts: money, quantities and rates of receipts and payments.
namespace dec
{

/// a × b / c, rounded half away from zero. The product may exceed 64 bits; a result that does is held at the limit,
/// and a division by zero gives 0.
qint64 multDiv(qint64 a, qint64 b, qint64 c);

template <int digits> class decimal;

/// An amount with two fraction digits, kept as a whole number of hundredths.
template <> class decimal<2>
{
public:
    constexpr decimal() = default;
    /// The whole part is cut off first and the rest rounded half away from zero. What counts is the binary value, so
    /// 1.005, which is stored a little too small, is 1.00. What is no number counts as 0.
    explicit decimal(double value);

    static constexpr decimal fromHundredths(qint64 hundredths)
    {
        decimal result;
        result.m_hundredths = hundredths;
        return result;
    }

    constexpr qint64 hundredths() const { return m_hundredths; }
    double toDouble() const { return m_hundredths / 100.0; }
    /// A minus sign for negative amounts, the whole part, a point and exactly two digits: "-0.05", "12.50".
    QString toString() const;

    constexpr auto operator<=>(const decimal &) const = default; // NOLINT(modernize-use-nullptr): it means a number 0

    constexpr decimal operator-() const { return fromHundredths(-m_hundredths); }
    constexpr decimal &operator+=(decimal other)
    {
        m_hundredths += other.m_hundredths;
        return *this;
    }
    constexpr decimal &operator-=(decimal other)
    {
        m_hundredths -= other.m_hundredths;
        return *this;
    }
    friend constexpr decimal operator+(decimal a, decimal b) { return a += b; }
    friend constexpr decimal operator-(decimal a, decimal b) { return a -= b; }
    friend decimal operator*(decimal a, decimal b)
    {
        return fromHundredths(multDiv(a.m_hundredths, b.m_hundredths, 100));
    }
    friend decimal operator/(decimal a, decimal b)
    {
        return fromHundredths(multDiv(a.m_hundredths, 100, b.m_hundredths));
    }

private:
    qint64 m_hundredths = 0;
};

} // namespace dec

Q_DECLARE_METATYPE(dec::decimal<2>)
