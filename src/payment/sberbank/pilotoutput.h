#pragma once

#include <QString>

/// Finds the result code in what the pilot program prints: the second number of a text that has "return" and exactly
/// two numbers. The latest such text counts.
///
/// The program prints that text in one piece, but a pipe does not keep the pieces apart. So whole lines are looked at
/// as well as the blocks that arrive.
class PilotOutput
{
public:
    static constexpr int noCode = -1;

    void add(const QString &block);
    /// To be asked when the program has ended.
    int resultCode() const;

private:
    int m_code = noCode;
    QString m_openLine;
};
