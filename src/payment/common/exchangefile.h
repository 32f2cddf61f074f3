#pragma once

#include <QStringList>

#include <optional>

class QTextCodec;

/// A text file in which a bank's program leaves its answer or its slip. Only what the latest run wrote is read.
class ExchangeFile
{
public:
    ExchangeFile() = default;
    ExchangeFile(const QString &path, QTextCodec *codec);

    QString path() const { return m_path; }
    bool exists() const;
    /// Before each run. False when the file of an earlier run is still there.
    bool remove();
    /// Nothing when the file cannot be opened or could not be removed before the run.
    std::optional<QString> text() const;
    /// Empty lines are kept.
    std::optional<QStringList> lines() const;

private:
    QString m_path;
    QTextCodec *m_codec = nullptr;
    bool m_fresh = false;
};
