#pragma once

#include "fiscalsession.h"

#include <utility>

/// The card terminal's slips. Each is printed exactly once: right away or, where the settings want it with the receipt,
/// by the next document that shows it. What none has shown is printed by itself.
class TerminalSlips
{
public:
    using Purpose = FiscalSession::Purpose;

    TerminalSlips(veskfp::VeskFPBackend *backend, FiscalSession *session, bool areKept);

    /// The settings want them with the receipt.
    bool areKept() const { return m_areKept; }
    void keep(const QStringList &lines) { m_kept = lines; }
    bool hasKept() const { return !m_kept.isEmpty(); }
    QStringList takeKept() { return std::exchange(m_kept, {}); }
    void dropKept() { m_kept.clear(); }

    /// For a receipt, which can fail. Tell its success to `receiptPrinted`.
    void addKeptTo(QVariantMap &templateArgs) const;
    void receiptPrinted(const QVariantMap &templateArgs);
    void printKept(Purpose purpose, const QString &device, const std::function<void()> &next);

    void print(Purpose purpose, const QString &device, const QStringList &lines, const std::function<void()> &next);

private:
    veskfp::VeskFPBackend *const m_backend;
    FiscalSession *const m_session;
    const bool m_areKept;
    QStringList m_kept;
};
