#pragma once

#include "qmlproperty.h"
#include "scanmode.h"

#include <QLoggingCategory>
#include <QTimer>

class QKeyEvent;

Q_DECLARE_LOGGING_CATEGORY(UIEVENTSPY)

/// Sees every event of the application: notices that the guest is there, and reads the scanner, which types its codes
/// like a keyboard and ends them with Return.
class UIEventSpy : public QObject
{
    Q_OBJECT
    QML_READONLY_AUTO_PROPERTY(ScanMode::Type, scanMode)

public:
    explicit UIEventSpy(QObject *parent = nullptr);
    bool eventFilter(QObject *watched, QEvent *event) override;

public slots:
    /// How long the scanner is ignored after each code, so that a card that is read twice counts once.
    void setDisabledTimeout(double seconds);
    void setActive(bool active);
    void startAdminCardReading();
    void stopAdminCardReading();

signals:
    void mouseEventDetected();
    void keyEventDetected();
    void barcodeScanned(const QString &barcode);
    void loyaltyScanned(const QString &barcode);
    void extPaymentScanned(const QString &code);
    void adminCardScanned(const QString &code);
    /// The staff wants to end the program.
    void appQuit();

private:
    void keyPressed(const QKeyEvent &event);
    void signalDispatch(const QString &code);
    void reactivate();

    QTimer m_activationTimer{this};
    QString m_buffer;
    bool m_active = false;
    bool m_manuallyDisabled = false;
    ScanMode::Type m_previousScanMode = ScanMode::Disabled;
};
