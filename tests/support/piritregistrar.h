#pragma once

#include "serialpeer.h"

#include <QVariantMap>

#include <functional>
#include <optional>

/// A Pirit registrar on a pseudo-terminal. It keeps its shift and its document and refuses what does not fit them. It
/// shares no code with the driver.
class PiritRegistrar : public QObject
{
    Q_OBJECT

public:
    enum class Shift { Closed, Open, Expired };

    enum class Fault {
        None,
        // The request is not carried out
        NoPaper,
        RequestLost,
        NoErrorCode, ///< the reply has letters in its place
        // The request is carried out
        PaperEnds,
        ReplyLost,
        ReplyCorrupt,
        ReplyLate, ///< comes when the next request does
        Unplugged
    };
    Q_ENUM(Fault)

    struct Document {
        int type = 0; ///< 1 service, 2 sale, 3 return
        bool printed = false;
        qint64 sum = 0; ///< in hundredths
        qint64 paid = 0;
        int subtotals = 0;
        QStringList lines; ///< names of the positions, texts and barcodes
    };

    explicit PiritRegistrar(QObject *parent = nullptr);

    /// The settings of a driver for it, all as text.
    QVariantMap settings() const;
    SerialPeer &line() { return m_line; }
    /// The closed sales and returns.
    QList<Document> receipts() const;
    void switchOffAndOn();

    QByteArray password = "KOVZ";
    bool started = false;
    bool clockWrong = false;
    bool printing = true;
    bool answersEnquiry = true;
    int widestBarcode = 8;
    Shift shift = Shift::Closed;
    std::optional<Document> document;
    QList<Document> closedDocuments;

    /// The command, a blank and the data with "|" between the fields: "47 1|45.5|". An enquiry is "ENQ".
    QStringList requests;
    /// The data of the reply to a request, in place of the registrar's own; both written as above.
    QMap<QString, QByteArray> replies;
    /// Asked once for each request.
    std::function<Fault(const QString &request)> fault;
    /// Puts a reply on the line, if it is not to go there in one piece.
    std::function<void(const QByteArray &frame)> deliver;

signals:
    /// A request or an enquiry gets no answer for now.
    void keptSilent();

private:
    struct Result {
        int error = 0;
        QByteArray data = {};
    };

    void onReceived(const QByteArray &bytes);
    void onEnquiry();
    void onRequest(const QByteArray &body);
    Result execute(int command, const QByteArray &data);
    Result inquire(int command, const QByteArray &data) const;
    int changeShift(Shift to);
    int openDocument(const QByteArrayList &fields);
    int fillDocument(int command, const QByteArrayList &fields);
    int closeDocument(const QByteArrayList &fields);

    SerialPeer m_line{this};
    int m_documentCount = 16; ///< in the fiscal storage
    QByteArray m_buffer;
    QByteArray m_lateReply;
};
