/*
 * Takes a visit from printing through its final screen, and decides what a failed print means.
 * Once onPrintingOrder has reset the shared flags and started the timers, the end of printing and
 * the end of the receipt's time may come in either order; leaveBaked moves on when both are in. A
 * guest who goes on using the screen holds back the second one.
 */
#include "diemaschine.h"

void DieMaschine::printSuccess()
{
    if (isActive("COMMIT_ERROR"))
        emit placingErrorPrintSuccess();
    else
        submitEvent("TO_BAKED");
}

void DieMaschine::printError(std::optional<veskfp::PrintStatuses> status)
{
    qCDebug(MACHINE, "DieMaschine::printError");
    // This result belongs to the retry of a pending receipt, so no print event goes to the chart;
    // the kiosk is disabled with a lasting reason instead.
    if (m_model->pendingReceiptProcessing()) {
        m_model->update_pendingReceipt(false);
        m_model->update_pendingReceiptProcessing(false);
        setDisabled(FiscalPrinterError, QStringLiteral("Fiscal receipt print retry failed"));
        return;
    }
    if (!m_model->scenarioBuy()) {
        submitEvent("FISCAL.ERROR");
        return;
    }

    if (status) {
        qCDebug(MACHINE, "DieMaschine::printError: status is %i", int(*status));
        // With prefiscal on, a registered receipt (true == true) must still be cancelled; with it
        // off, an unregistered one (false == false) must still be printed.
        const bool fiscalized = status->testFlag(veskfp::PrintStatus::FDFiscalized);
        if (isPrefPrintCancel())
            m_model->update_receiptFiscalized(!fiscalized); // a registered return has cancelled the receipt
        else if (fiscalized == m_model->prefiscal())
            m_model->update_pendingReceipt(true);
    }
    if (isActive("COMMIT_ERROR")) {
        submitEvent("TO_ERROR");
        return;
    }
    submitEvent("PRINTING_TO_E");
    if (m_model->prefiscal())
        submitEvent("TO_ERROR");
}

void DieMaschine::onPrintingOrder()
{
    // Comes before the starts because it stops the same receipt timer.
    resetFinalScreen();
    m_showReceiptTimer.start();
    m_orderNumberTimer.start();
    emit enteredPrinting();
}

void DieMaschine::onBaked()
{
    m_bakedEntered = true;
    leaveBaked();
}

void DieMaschine::onShowReceiptTimeout()
{
    m_receiptShown = true;
    leaveBaked();
}

void DieMaschine::leaveBaked()
{
    if (m_bakedEntered && m_receiptShown)
        submitEvent("AFTER_BAKED");
}

void DieMaschine::resetFinalScreen()
{
    m_bakedEntered = false;
    m_receiptShown = false;
    m_showReceiptTimer.stop();
    m_furtherInteractionsTimer.stop();
}

void DieMaschine::onTapOrderNumber()
{
    // An early tap is meant for what was there before, and the number has not been read yet.
    if (m_bakedEntered && m_orderNumberSkip && !m_orderNumberTimer.isActive())
        submitEvent("AFTER_BAKED");
}

bool DieMaschine::isFinalScreen() const
{
    return isActive("BAKED") || isActive("PRINTING_ORDER");
}

void DieMaschine::continueInteractions()
{
    if (!isFinalScreen())
        return;
    // Takes back a receipt time that has already run out, so leaveBaked waits for the timer's next
    // full run.
    m_receiptShown = false;
    m_showReceiptTimer.stop();
    m_furtherInteractionsTimer.start();
}

void DieMaschine::finishInteractions()
{
    if (!isFinalScreen())
        return;
    m_furtherInteractionsTimer.stop();
    m_showReceiptTimer.start();
}

void DieMaschine::restartFinScrInteractTimer()
{
    if (isFinalScreen() && m_furtherInteractionsTimer.isActive())
        m_furtherInteractionsTimer.start();
}

void DieMaschine::onFurtherInteractionsTimeout()
{
    emit postCheckoutTimeout();
    m_showReceiptTimer.start();
}
