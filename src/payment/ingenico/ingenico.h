#pragma once

#include <QObject>

/// Runs a terminal's command-line utility through the shell, blocking until it ends. It is no `VeskPayment`, and the
/// kiosk itself makes none. The int results are those of `system()`: 0 when the utility succeeded.
class Ingenico : public QObject
{
    Q_OBJECT

public:
    /// The utility's folder; "%1" is that of the application.
    static QString folderPattern;

    Ingenico();

    Q_INVOKABLE void pay(float sum);
    Q_INVOKABLE void returnPayment(const QString &orderId, float sum);
    Q_INVOKABLE int connectionCheck();
    Q_INVOKABLE int systemMenu();

    int paymant_p(float sum);
    int returnPaymant_p(float sum);
    int reconciliationOfResults();

signals:
    void paymantSuccess();
    void paymantNoSuccess();
    void paymantReturnSuccess(const QString &orderId);
    void paymantReturnNoSuccess();

private:
    int runUtility(const QString &arguments) const;

    QString m_folder;
};
