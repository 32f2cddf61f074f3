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
    // An event comes from outside once, to its window. What the window then offers to the items on it is seen here
    // again, but no longer counts as spontaneous.
    if (!event->spontaneous())
        return QObject::eventFilter(watched, event);

    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
        emit mouseEventDetected();
        break;
    case QEvent::KeyPress:
        // A code that went on to the screen would press the button that was touched last.
        event->accept();
        keyPressed(*static_cast<QKeyEvent *>(event));
        return true;
    case QEvent::KeyRelease:
        return true; // that of a blank lets go of the button that is being touched
    default:
        break;
    }
    return QObject::eventFilter(watched, event);
}

void UIEventSpy::keyPressed(const QKeyEvent &event)
{
    if (event.key() == Qt::Key_Q && event.modifiers() == (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier)) {
        emit appQuit();
        return;
    }
    emit keyEventDetected();
    if (event.key() != Qt::Key_Return) {
        m_buffer += event.text();
        return;
    }
    if (m_buffer.isEmpty())
        return;

    const QString code = std::exchange(m_buffer, {});
    // Any mode may get a card that is held up too early, so the code itself is logged by whoever knows it as a good's.
    qCDebug(UIEVENTSPY, "Done scanning: hidden");
    if (!m_active) {
        qCInfo(UIEVENTSPY, "Scanner inactive, ignoring");
        return;
    }
    qInfo() << m_scanMode << "hidden";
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
