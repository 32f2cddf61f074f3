#pragma once

#include "terminalcontract.h"
#include "terminalpeer.h"

#include <QDir>
#include <QJsonDocument>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QTimer>

#include <algorithm>
#include <memory>

inline const dec::decimal<2> price = dec::decimal<2>(19.99);

/// The terminal that the kiosk would make of these settings, with some of them changed.
inline std::unique_ptr<VeskPayment> terminalFor(QVariantMap settings, const QVariantMap &changes = {})
{
    settings.insert(changes);
    return std::unique_ptr<VeskPayment>(VeskPayment::create(settings, nullptr));
}

/// Transaction data as they come back from the order store.
inline QVariantMap throughJson(const QVariantMap &data)
{
    return QJsonDocument::fromJson(QJsonDocument::fromVariant(data).toJson()).toVariant().toMap();
}

inline QByteArray randomBytes(QRandomGenerator &random, int maxSize)
{
    QByteArray bytes(random.bounded(maxSize + 1), '\0');
    for (char &byte : bytes)
        byte = char(random.bounded(256));
    return bytes;
}

/// Whether all of `bytes` is the pattern, in which "#" stands for a digit and "~" for a hexadecimal one.
inline bool matches(const QByteArray &bytes, const QByteArray &pattern)
{
    const auto fits = [](char byte, char wanted) {
        if (wanted == '#' || wanted == '~')
            return (byte >= '0' && byte <= '9') || (wanted == '~' && byte >= 'a' && byte <= 'f');
        return byte == wanted;
    };
    return std::equal(bytes.begin(), bytes.end(), pattern.begin(), pattern.end(), fits);
}

inline bool waitUntil(const std::function<bool()> &condition)
{
    return QTest::qWaitFor(condition, 30000);
}

/// Lets the time of the running operation be up now. False when nothing guards it.
inline bool expireGuard(VeskPayment &terminal)
{
    auto *guard = terminal.findChild<QTimer *>("guard");
    if (!guard || !guard->isActive())
        return false;
    guard->start(0);
    return true;
}

/// The outcomes of a terminal, one by one.
class Outcomes : public QObject
{
public:
    struct Outcome {
        QByteArray name;
        QStringList slip;
        QVariantMap transactionData;
    };

    explicit Outcomes(VeskPayment &terminal)
    {
        using T = VeskPayment;
        connect(&terminal, &T::paymentSuccess, this, [this](const QVariantMap &data, const QStringList &slip) {
            m_outcomes.append({"paymentSuccess", slip, data});
        });
        for (const auto signal : {&T::initializeOK, &T::initializeError, &T::connectionOK, &T::connectionError,
                                  &T::selfMaintenanceSuccess, &T::selfMaintenanceError}) {
            connect(&terminal, signal, this, [this, signal] { m_outcomes.append({nameOf(signal), {}, {}}); });
        }
        for (const auto signal :
             {&T::paymentFailed, &T::paymentError, &T::paymentReturnSuccess, &T::paymentReturnFailed,
              &T::paymentReturnError, &T::paymentCancelLastSuccess, &T::paymentCancelLastFailed,
              &T::paymentCancelLastError, &T::reconciliationSuccess, &T::reconciliationError}) {
            connect(&terminal, signal, this, [this, signal](const QStringList &slip) {
                m_outcomes.append({nameOf(signal), slip, {}});
            });
        }
    }

    /// Waits for the oldest one that has not been taken yet.
    Outcome next()
    {
        return QTest::qWaitFor([this] { return !m_outcomes.isEmpty(); }, 30000) ? m_outcomes.takeFirst()
                                                                                : Outcome{"none in time", {}, {}};
    }

    /// Whether nothing is left, also of what has been posted.
    bool isEmpty() const
    {
        QCoreApplication::processEvents();
        return m_outcomes.isEmpty();
    }

private:
    template <class Signal> static QByteArray nameOf(Signal signal) { return QMetaMethod::fromSignal(signal).name(); }

    QList<Outcome> m_outcomes;
};

/// The base of a driver's test: each case has an empty slip folder, and runs in a locale that writes numbers its own
/// way.
class TerminalTest : public QObject
{
    Q_OBJECT

protected:
    /// The lines of the latest slip file whose name ends so, "P_Arcus.log" for instance.
    static QStringList savedSlip(const QString &ending)
    {
        const QStringList names = QDir(VeskPayment::slipPath).entryList({"*_" + ending}, QDir::Files, QDir::Name);
        QFile file(VeskPayment::slipPath + names.value(names.size() - 1));
        if (names.isEmpty() || !file.open(QIODevice::ReadOnly))
            return {"no slip file"};
        QStringList lines = QString::fromUtf8(file.readAll()).split('\n');
        lines.removeLast();
        return lines;
    }

    static bool hasSavedSlips() { return QDir(VeskPayment::slipPath).exists(); }

private slots:
    void init()
    {
        QLocale::setDefault(QLocale(QLocale::German));
        m_slipFolder = std::make_unique<QTemporaryDir>();
        VeskPayment::slipPath = m_slipFolder->filePath("slip/");
    }

private:
    std::unique_ptr<QTemporaryDir> m_slipFolder;
};

/// "initializeOK connectionOK" as a list, for comparing with the outcomes of a contract.
inline QByteArrayList names(const QByteArray &text)
{
    return text.split(' ');
}

/// The table of a terminal that has every operation and tells a decline from an error.
inline void addUsualOutcomes()
{
    using Behaviour = TerminalPeer::Behaviour;
    QTest::addColumn<Behaviour>("behaviour");
    QTest::addColumn<QByteArray>("outcomes");

    const QByteArray errors
        = "connectionError paymentError paymentReturnError paymentCancelLastError reconciliationError";
    QTest::newRow("approves")
        << Behaviour::Approves
        << QByteArray(
               "connectionOK paymentSuccess paymentReturnSuccess paymentCancelLastSuccess reconciliationSuccess");
    QTest::newRow("declines")
        << Behaviour::Declines
        << QByteArray("connectionOK paymentFailed paymentReturnFailed paymentCancelLastFailed reconciliationError");
    QTest::newRow("silent") << Behaviour::StaysSilent << errors;
    QTest::newRow("hangs up") << Behaviour::HangsUp << errors;
}
