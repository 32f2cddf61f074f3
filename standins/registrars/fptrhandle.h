#pragma once

#include "fptrrecords.h"

/// One handle of the stand-in for the ATOL driver library. A command takes all parameters that were set before it, and
/// its results replace those of the last one.
class FptrHandle
{
public:
    void setSetting(const QString &name, const QString &value) { m_settings[name] = value; }
    void setInput(int id, const QVariant &value) { m_inputs[QString::number(id)] = value; }
    QVariant result(int id) const { return m_device.readings.value(QString::number(id), m_results.value(id)); }

    /// `command` is the name of the library's function without its prefix.
    int run(const QByteArray &command);
    bool isOpened() const { return m_opened; }
    int errorCode() const { return m_errorCode; }
    QString errorDescription() const;

private:
    QVariant input(int id) const { return m_inputs.value(QString::number(id)); }
    bool answer(const fptrrecords::Record &results);
    bool act(const QByteArray &command);
    bool queryDevice();
    bool queryStorage();
    bool report();
    bool registerLine();
    bool takesMark() const;
    bool pay();
    bool beginTextDocument();
    bool beginReading();
    bool readNextRecord();
    bool beginMarkCheck();
    bool pollMarkCheck();
    bool endMarkCheck();

    Registrar &m_device = Registrar::of(QStringLiteral("Atol"));
    QVariantMap m_settings;
    QVariantMap m_inputs;
    fptrrecords::Record m_results;
    bool m_opened = false;
    int m_errorCode = 0;
    QMap<QString, QList<fptrrecords::Record>> m_readings;
    int m_readingCount = 0;
    std::optional<int> m_markPollsLeft; ///< while a marking code is being checked
    QString m_markInCheck;
    QMap<QString, int> m_markResults; ///< of the codes that have been checked
};
