#include "uieventspy.h"

#include <QKeyEvent>

#include <utility>

Q_LOGGING_CATEGORY(UIEVENTSPY, "zet.uieventspy")

UIEventSpy::UIEventSpy(QObject *parent)
    : QObject(parent)
{
    m_activationTimer.setSingleShot(true);
    m_activationTimer.setInterval(2000);
    connect(&m_activationTimer, &QTimer::timeout, this, &UIEventSpy::reactivate);
    connect(this, &UIEventSpy::scanModeChanged, this, &UIEventSpy::reactivate);
    qCDebug(UIEVENTSPY, "created Instance");
}

bool UIEventSpy::eventFilter(QObject *watched, QEvent *event)
{
    // An event reaches its window first and is then offered to the items on it. The next event often has the address of
    // the last one, so the address tells them apart only below the window.
    if (event == m_lastEvent && !watched->isWindowType()) {
        // A code that went on to the screen would press the button that was touched last.
        return event->type() == QEvent::KeyPress;
    }
    m_lastEvent = event;

    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
        if (event->spontaneous())
            emit mouseEventDetected();
        break;
    case QEvent::KeyPress: {
        const auto *key = static_cast<QKeyEvent *>(event);
        event->accept();
        if (key->key() == Qt::Key_Q
            && key->modifiers() == (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier)) {
            emit appQuit();
            return true;
        }
        keyPressed(*key);
        break;
    }
    default:
        break;
    }
    return QObject::eventFilter(watched, event);
}

void UIEventSpy::keyPressed(const QKeyEvent &event)
{
    emit keyEventDetected();
    if (event.key() != Qt::Key_Return) {
        m_buffer += event.text();
        return;
    }
    if (m_buffer.isEmpty())
        return;

    const QString code = std::exchange(m_buffer, {});
    const bool secret = m_scanMode == ScanMode::ExtPayment || m_scanMode == ScanMode::Admin;
    const QString shown = secret ? QStringLiteral("hidden") : code;
    qCDebug(UIEVENTSPY, "Done scanning: %s", qUtf8Printable(shown));
    if (!m_active) {
        qCInfo(UIEVENTSPY, "Scanner inactive, ignoring");
        return;
    }
    qInfo() << m_scanMode << shown;
    signalDispatch(code);
}

void UIEventSpy::signalDispatch(const QString &code)
{
    switch (m_scanMode) {
    case ScanMode::Disabled:
        qCDebug(UIEVENTSPY, "Scanning disabled");
        return;
    case ScanMode::Barcode:
        qCDebug(UIEVENTSPY, "Barcode scanned");
        emit barcodeScanned(code);
        break;
    case ScanMode::Loyalty:
        qCDebug(UIEVENTSPY, "Loyalty card scanned");
        emit loyaltyScanned(code);
        break;
    case ScanMode::ExtPayment:
        qCDebug(UIEVENTSPY, "External payment code scanned");
        emit extPaymentScanned(code);
        break;
    case ScanMode::Admin:
        qCDebug(UIEVENTSPY, "Admin card scanned");
        emit adminCardScanned(code);
        break;
    }
    // After the signal, whose receivers often change the mode and so would wake the scanner at once.
    m_active = false;
    m_activationTimer.start();
}

void UIEventSpy::reactivate()
{
    m_active = !m_manuallyDisabled;
}

void UIEventSpy::setActive(bool active)
{
    m_active = active;
    m_manuallyDisabled = !active;
}

void UIEventSpy::setDisabledTimeout(double seconds)
{
    m_activationTimer.setInterval(qRound(seconds * 1000));
}

void UIEventSpy::startAdminCardReading()
{
    if (m_scanMode == ScanMode::Admin)
        return;
    m_previousScanMode = m_scanMode;
    update_scanMode(ScanMode::Admin);
}

void UIEventSpy::stopAdminCardReading()
{
    if (m_scanMode != ScanMode::Admin)
        return;
    update_scanMode(m_previousScanMode);
    m_previousScanMode = ScanMode::Disabled;
}
