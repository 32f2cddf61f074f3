/*
 * Brings together the templates, Qt's printer and the CUPS queue behind the VeskPrinter interface.
 * An owner constructs the object, asks valid(), and calls init() before it prints; outcomes arrive
 * as signals. The methods are spread over several sources that share the members below, so a
 * change to m_operation, m_asked or a timer concerns them all.
 */
#pragma once

#include "printqueue.h"
#include "retemplate/tolmretemp.h"
#include "systemprintersettings.h"
#include "veskprinter.h"

#include <QTimer>

class QTextDocument;

Q_DECLARE_LOGGING_CATEGORY(VeskSystemPrinterLogCat)

namespace veskfp
{

/// Prints HTML templates on a printer of the operating system, each document on one page as wide as the paper.
class SystemPrinter : public VeskPrinter
{
    Q_OBJECT

public:
    static inline const QString defaultSettingsPath = QStringLiteral("./print_settings.ini");
    static inline const QString defaultTemplatesPath = QStringLiteral("./templates/");
    // The constructor falls back on the same two default paths when an argument is absent.
    static inline const QList<Argument> argsList = {
        {"SETTINGS_PATH", QMetaType::QString, "Path to settings file", false, defaultSettingsPath},
        {"TEMPLATE_PATH", QMetaType::QString, "Path to templates directory", false, defaultTemplatesPath},
        {"vatIncluded", QMetaType::Bool, "Tax included in price", false, true},
    };

    SystemPrinter(const QVariantMap &args, QObject *parent);

    DeviceTypeInfo deviceTypeInfo() const override { return {DeviceType::System, false}; }
    // Tells that settings and templates were found; whether the printer exists is seen only in
    // init().
    bool valid() const override { return m_valid; }
    void init() override;
    void statusCheck() override;
    void selfMaintenance() override;
    void printReceipt(const OperationParams &params) override;
    void printReturnReceipt(const OperationParams &params) override;
    void printTemplateDocument(const OperationParams &params) override;
    void printTextLines(const OperationParams &params) override;
    void printBarcode(const OperationParams &params) override;

private:
    using Signal = void (VeskPrinter::*)();

    bool choosePrinter();
    bool checkInitialized() const;
    // Opens a new connection to CUPS at each call and can block for seconds when the service
    // hangs.
    bool checkQueue() const;

    // systemprinter_documents.cpp
    bool templatesExists() const;
    std::optional<TolmReTemp> loadTemplate(const QString &fileName) const;
    void printReceiptAs(Operations operation, const OperationParams &params);
    void printTemplate(Operations operation, const QString &fileName, const QVariantMap &args);

    // systemprinter_job.cpp
    void printDoc(QTextDocument &doc);
    bool sendToPrinter(QTextDocument &doc);
    void onAskResultTimeout();
    void onErrorTimeout();
    void endJob(QPrinter::PrinterState state);
    void finish(bool success);
    const char *operationName() const;
    // Gives a pointer to a signal without parameters, the form in which post() takes the other
    // results.
    static Signal printSuccessSignal(Operations operation);
    static Signal printErrorSignal(Operations operation);

    // With this object as their parent, the timers follow it when it is moved to another thread.
    QTimer m_errorTimer{this};
    QTimer m_askResultTimer{this};
    SystemPrinterSettings m_settings;
    QPrinter m_printer{QPrinter::ScreenResolution};
    // Has no printer name until the constructor has loaded the settings and assigned a new one.
    PrintQueue m_queue;
    QString m_templatesPath; ///< absolute, ends in a slash
    Operations m_operation = Operations::Idle;
    int m_asked = 0; ///< how often the running job was asked for its state
    bool m_valid = false;
    // Set by init() once the configured printer was found and selected.
    bool m_initialized = false;
};

} // namespace veskfp
