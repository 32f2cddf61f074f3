/*
 * Picks a fiscal device by comparing the clock with weekly time ranges. The constructor checks the
 * device names and, if there are two, turns the schedule into seven lists of ranges in m_week,
 * Monday first. The lookups afterwards only read that state: inside a range they choose the first
 * device, outside it the second. Settings that cannot be used are logged and leave the object
 * invalid, without an exception.
 */
#include "fiscalscheduler.h"

#include <QLoggingCategory>
#include <QMetaEnum>
#include <QRegularExpression>

#include <algorithm>

Q_LOGGING_CATEGORY(FSLC, "zet.hardware.fiscalscheduler", QtInfoMsg)

static const char *const dayKeys[] = {"mon", "tue", "wed", "thu", "fri", "sat", "sun"};

// With one name the schedule is not even read, and m_mode keeps its initial OneDevice, so
// activeDevice() needs no ranges.
FiscalScheduler::FiscalScheduler(const SchedulerInit &init, QObject *parent)
    : QObject(parent)
    , m_deviceNames(init.deviceNames)
{
    qCInfo(FSLC, "Creating fiscal schedule");
    if (m_deviceNames.isEmpty()) {
        qCCritical(FSLC, "Device names not provided");
    } else if (m_deviceNames.size() > 2) {
        qCCritical(FSLC, "More than 2 device names provided");
    } else if (m_deviceNames.size() == 1) {
        qCInfo(FSLC, "One device name provided, using simple logic");
        m_isValid = true;
    } else if (configure(init.schedule)) {
        qCInfo(FSLC, "Fiscal schedule successfully created");
        m_isValid = true;
    }
}

bool FiscalScheduler::configure(const QVariantMap &schedule)
{
    const QString name = schedule.value(QStringLiteral("mode")).toString();
    // Stays true if the mode is absent or empty, since keyToValue() is not called then.
    bool known = true;
    m_mode = name.isEmpty() ? ScheduleModes::Default
                            : ScheduleModes(QMetaEnum::fromType<ScheduleModes>().keyToValue(name.toUtf8(), &known));
    if (!known) {
        qCCritical(FSLC, "Unrecognized mode provided");
        return false;
    }
    switch (m_mode) {
    // The clock then never chooses the second device, and m_week stays empty.
    case ScheduleModes::OneDevice:
        return true;
    case ScheduleModes::Default:
        return configDefaultMode(schedule);
    case ScheduleModes::DaysOfWeek:
        return configDaysOfWeek(schedule);
    }
    return false;
}

bool FiscalScheduler::configDefaultMode(const QVariantMap &schedule)
{
    const QString format = QStringLiteral("hh:mm");
    const QTime start = QTime::fromString(schedule.value(QStringLiteral("firstStart")).toString(), format);
    if (!start.isValid()) {
        qCCritical(FSLC, "Failed to recognize firstStart time (use hh:mm format)");
        return false;
    }
    const QTime end = QTime::fromString(schedule.value(QStringLiteral("firstEnd")).toString(), format);
    if (!end.isValid()) {
        qCCritical(FSLC, "Failed to recognize firstEnd time (use hh:mm format)");
        return false;
    }
    // Both times belong to the same day, so a span over midnight such as 22:00 to 06:00 is
    // refused.
    if (start >= end) {
        qCCritical(FSLC, "Invalud time range provided T1 should be less than T2");
        return false;
    }
    for (int day = 0; day < 7; ++day)
        m_week.append({{start, end}});
    return true;
}

bool FiscalScheduler::configDaysOfWeek(const QVariantMap &schedule)
{
    const QString defaultKey = QStringLiteral("default");
    std::optional<QList<Range>> defaultRanges;
    if (schedule.contains(defaultKey)) {
        defaultRanges = parseDayRanges(schedule.value(defaultKey).toStringList());
        if (!defaultRanges) {
            qCCritical(FSLC, "Failed to configure default time");
            return false;
        }
    }
    // A day's own key replaces the default completely. An empty list there is valid and gives the
    // first device no hours that day, while a missing key without a default fails the whole
    // schedule.
    for (const char *key : dayKeys) {
        const auto value = schedule.constFind(QString::fromLatin1(key));
        const auto ranges = value == schedule.constEnd() ? defaultRanges : parseDayRanges(value->toStringList());
        if (!ranges) {
            if (value == schedule.constEnd())
                qCCritical(FSLC, "Ranges not configured for %s", key);
            else
                qCCritical(FSLC, "Failed to configure ranges for %s", key);
            return false;
        }
        m_week.append(*ranges);
    }
    return true;
}

std::optional<FiscalScheduler::Range> FiscalScheduler::parseTimeRange(const QString &text)
{
    // This lets 25:00 through, which only QTime rejects below. It rejects 24:00 as well, so 23:59
    // is the latest end.
    static const QRegularExpression pattern(QStringLiteral("\\b(\\d{1,2}):(\\d{2})-(\\d{1,2}):(\\d{2})\\b"));
    const QRegularExpressionMatch match = pattern.match(text);
    if (!match.hasMatch()) {
        qCCritical(FSLC, "Unrecognized time format");
        return {};
    }
    const QTime start(match.captured(1).toInt(), match.captured(2).toInt());
    const QTime end(match.captured(3).toInt(), match.captured(4).toInt());
    if (!start.isValid() || !end.isValid()) {
        qCCritical(FSLC, "Invalid time provided");
        return {};
    }
    if (start >= end) {
        qCCritical(FSLC, "Invalud time range provided start should be less than end");
        return {};
    }
    return Range(start, end);
}

std::optional<QList<FiscalScheduler::Range>> FiscalScheduler::parseDayRanges(const QStringList &texts)
{
    QList<Range> ranges;
    for (const QString &text : texts) {
        const std::optional<Range> range = parseTimeRange(text);
        if (!range) {
            qCCritical(FSLC, "Failed to configure range");
            // No value means failure, unlike an empty list, which is a day without ranges.
            return {};
        }
        // Comparing with the last range is enough because the list ascends. After 09:00-12:00, a
        // start at 12:00 is accepted and one at 11:00 refused.
        if (!ranges.isEmpty() && range->first < ranges.last().second) {
            qCCritical(FSLC, "Range overlap found");
            return {};
        }
        ranges.append(*range);
    }
    return ranges;
}

QString FiscalScheduler::activeDevice(const QDateTime &now) const
{
    if (m_mode == ScheduleModes::OneDevice)
        return m_deviceNames.value(0);
    // dayOfWeek() is 1 for Monday, so Monday reads index 0. An index without an entry gives an
    // empty list, and with it the second device.
    const QList<Range> ranges = m_week.value(now.date().dayOfWeek() - 1);
    const bool scheduled = std::any_of(ranges.cbegin(), ranges.cend(), [time = now.time()](const Range &range) {
        return range.first < time && time < range.second;
    });
    // With 09:00-12:00 and 12:00-15:00, noon sharp lies in neither range and goes to the second
    // device.
    return m_deviceNames.value(scheduled ? 0 : 1);
}

QString FiscalScheduler::returningDevice(const QString &seller) const
{
    return m_deviceNames.contains(seller) ? seller : activeDevice();
}
