#pragma once

#include <QDateTime>
#include <QList>
#include <QObject>
#include <QStringList>
#include <QVariantMap>

#include <optional>
#include <utility>

/// Decides from the clock and the settings which of at most two fiscal devices takes the receipts of the next sale.
class FiscalScheduler : public QObject
{
    Q_OBJECT

public:
    struct SchedulerInit {
        QStringList deviceNames; ///< the first is used inside the scheduled ranges, the second outside them
        QVariantMap schedule;
    };

    /// A time that lies exactly on one of the two ends is outside.
    using Range = std::pair<QTime, QTime>;

    enum class ScheduleModes { OneDevice = 0, Default = 1, DaysOfWeek = 2 };
    Q_ENUM(ScheduleModes)

    FiscalScheduler(const SchedulerInit &init, QObject *parent);

    bool isValid() const { return m_isValid; }
    QString activeDevice(const QDateTime &now = QDateTime::currentDateTime()) const;
    /// The device that has sold takes the return as well, unless it has been replaced since.
    QString returningDevice(const QString &seller) const;

    /// "9:30-14:00"
    static std::optional<Range> parseTimeRange(const QString &text);
    /// Ranges in ascending order that do not overlap.
    static std::optional<QList<Range>> parseDayRanges(const QStringList &texts);

private:
    bool configure(const QVariantMap &schedule);
    bool configDefaultMode(const QVariantMap &schedule);
    bool configDaysOfWeek(const QVariantMap &schedule);

    bool m_isValid = false;
    QStringList m_deviceNames;
    ScheduleModes m_mode = ScheduleModes::OneDevice;
    /// What the first device sells on each weekday, Monday first.
    QList<QList<Range>> m_week;
};
