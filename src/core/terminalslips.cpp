/*
 * Hands kept slip lines to a receipt template or prints lines as plain text through the session.
 * Adding them to a template leaves them kept, so a receipt that fails loses nothing;
 * `receiptPrinted` drops them afterwards.
 */
#include "terminalslips.h"

#include "corelog.h"

static const QString slipKey = QStringLiteral("Slip");

TerminalSlips::TerminalSlips(veskfp::VeskFPBackend *backend, FiscalSession *session, bool areKept)
    : m_backend(backend)
    , m_session(session)
    , m_areKept(areKept)
{
}

void TerminalSlips::addKeptTo(QVariantMap &templateArgs) const
{
    // With the setting on, the key goes in even when nothing is kept.
    if (m_areKept)
        templateArgs.insert(slipKey, m_kept);
}

/// Only one that was made from a template has shown the slip.
void TerminalSlips::receiptPrinted(const QVariantMap &templateArgs)
{
    if (templateArgs.contains(slipKey) && m_backend->activeDeviceTypeInfo().printsTemplates)
        dropKept();
}

void TerminalSlips::printKept(Purpose purpose, const QString &device, const std::function<void()> &next)
{
    // Taken before the print starts, so a failed print does not bring them back.
    if (hasKept())
        print(purpose, device, takeKept(), next);
    else
        next();
}

void TerminalSlips::print(Purpose purpose, const QString &device, const QStringList &lines,
                          const std::function<void()> &next)
{
    veskfp::OperationParams params;
    params.textLines = lines;
    m_session->run(purpose, device, FiscalSession::Operations::PrintTextLines, params, [next](const auto &result) {
        if (!result.success) // the money has moved all the same
            qCWarning(CORE, "Failed to print the terminal's slip");
        next();
    });
}
