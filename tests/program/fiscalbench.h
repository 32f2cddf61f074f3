#pragma once

#include "piritregistrar.h"
#include "printservice.h"
#include "raregister.h"

class KioskProcess;

/// The fiscal device of a kiosk that runs in another process, of any kind.
class FiscalBench
{
public:
    /// `kind` is the "type" of the settings. A compound device is named by those of its parts: "KSA+System".
    FiscalBench(const QString &kind, KioskProcess &kiosk);

    /// The group [FP].
    QVariantMap settings() const;

    /// What has been registered: "sale 89.00", "return 89.00".
    QStringList receipts() const;
    /// All that has come out of the printer.
    QString paper() const;

private:
    struct Sheet {
        QString text;
        QString code;
    };

    QVariantMap settingsOf(const QString &type) const;
    void showSaudiCodeOnReceipts();
    QString journal() const;
    QStringList dummyPartReceipts() const;
    QStringList piritReceipts() const;
    QStringList armenianReceipts() const;
    QStringList saudiReceipts() const;
    const QList<Sheet> &sheets() const;

    KioskProcess &m_kiosk;
    const bool m_isCompound;
    const QString m_registrar;
    const QString m_printer;
    PiritRegistrar m_pirit;
    RARegister m_armenian;
    PrintService m_printService;
    mutable QList<Sheet> m_sheets;
};
