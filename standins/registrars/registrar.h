#pragma once

#include <QDateTime>
#include <QStringList>
#include <QVariantMap>

#include <functional>
#include <optional>

/// The device behind a stand-in of a vendor's library. It keeps a shift and a fiscal storage and refuses what a real
/// one refuses. A test plays the world around it by changing its members, and looks at them afterwards.
class Registrar
{
public:
    enum class Shift { Closed, Opened, Expired };
    enum class Kind { ShiftOpening, Sale, Return, ShiftClosing };
    enum class Fault {
        None,
        Refusal, ///< the call fails and has done nothing
        LostAnswer, ///< the call fails, but the device has carried it out
        LostLink, ///< the same, and the device stays away until it is `plugged` in again
        PaperOut, ///< the paper ends just before the call
        Restart, ///< the device starts anew in place of the call, and has lost its open document
        Exception, ///< a C++ library throws; for the C library it is a refusal
    };

    /// Inputs go by the name of their property, or by the number of their parameter as text.
    struct Call {
        QByteArray name;
        QVariantMap inputs;
    };
    struct Line {
        QString name;
        qint64 price = 0; ///< money is in hundredths
        double quantity = 0;
        qint64 sum = 0;
        QVariantMap inputs; ///< of the call that registered it
    };
    struct Document {
        Kind kind = Kind::Sale;
        bool electronic = false;
        QList<Line> lines;
        qint64 paid = 0;
        int number = 0;
        int shiftNumber = 0;
        QDateTime time;

        qint64 total() const;
    };

    /// The device of a "type" in the kiosk's settings: "Atol", "Shtrikh" or "RRElectro".
    static Registrar &of(const QString &type);

    // What a test arranges
    bool plugged = true;
    bool hasPaper = true;
    Shift shift = Shift::Closed;
    QDateTime clock; ///< stands still; the real time when it is not set
    /// Results that are given in place of the true ones, under the same names as inputs.
    QVariantMap readings;
    /// Asked before each call, which is the last of `calls` by then.
    std::function<Fault(const Call &)> fault;
    QMap<int, int> deviceSettings = {{50, 1}, {292, 1}};
    int markPollsNeeded = 1;
    int markResult = 15;

    /// Lets the next `times` calls of this name fail.
    void fail(const QByteArray &name, Fault how = Fault::Refusal, int times = 1);

    // What has happened
    QList<Call> calls;
    QList<Document> storage;
    std::optional<Document> openReceipt;
    bool textDocumentOpen = false;
    bool printPending = false; ///< the last document is registered, but the paper ran out
    QStringList paper;

    QList<Call> callsOf(const QByteArray &name) const;
    QByteArrayList callNames() const;
    QList<Document> receipts() const;

    // For the libraries. All but the first tell whether the device has done it.
    Fault begin(const Call &call);
    /// Runs `action` as far as the fault lets it; true when the caller is told of a success.
    bool perform(Fault fault, const std::function<bool()> &action);
    bool openShift();
    bool closeShift();
    bool beginReceipt(Kind kind, bool electronic);
    bool addLine(const Line &line);
    bool closeReceipt();
    bool cancelDocument();
    bool print(const QString &text);
    bool continuePrint();
    bool documentOpen() const { return openReceipt || textDocumentOpen; }

private:
    bool ready() const { return hasPaper && !printPending && !documentOpen(); }
    void store(Document document);

    int m_shiftNumber = 0;
};
