#pragma once

#include <QTcpSocket>
#include <QTimer>

#include <chrono>

/// The TCP connection that a SkyTech terminal has the kiosk hold to its bank. The bytes are only relayed.
///
/// Connecting and reading take time: each ends with its signal, never inside the call, and nothing else may be asked
/// before that.
class BankLink : public QObject
{
    Q_OBJECT

public:
    /// Whatever time the terminal names.
    static constexpr std::chrono::seconds longestWait{170};

    explicit BankLink(QObject *parent);
    ~BankLink() override;

    bool isBusy() const { return m_task != Task::None; }

    void connectTcpSocket(const QString &host, quint16 port, int timeoutSeconds);
    bool writeTcpSocket(const QByteArray &base64Data);
    /// Ends when that many bytes have come, when the bank pauses after some, or when the time is up.
    void readTcpSocket(qint64 maxBytes, int timeoutSeconds);
    bool disconnectTcpSocket();

signals:
    void connectFinished(bool connected);
    void readFinished(const QByteArray &base64Data);

private:
    enum class Task { None, Connect, Read };

    void begin(Task task, int timeoutSeconds);
    void checkProgress();
    void finish();

    QTcpSocket m_socket{this};
    Task m_task = Task::None;
    qint64 m_wantedBytes = 0;
    QTimer m_limit{this};
    QTimer m_pause{this};
};
