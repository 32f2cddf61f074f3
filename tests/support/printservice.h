#pragma once

#include <QProcess>
#include <QSizeF>
#include <QTemporaryDir>
#include <QVariantMap>

/// What a scanner reads in a picture file, one entry for each code.
QStringList codesIn(const QString &pictureFile);

/// One document as it came out of the printer.
struct Printout {
    QString pdfFile;

    QString text() const;
    int pageCount() const;
    QSizeF millimetres() const;
    /// Draws the page with the 203 dpi of a receipt printer, and gives the picture's file.
    QString picture() const;
    QStringList codes() const { return codesIn(picture()); }
};

/// A real CUPS daemon of the test's own, with the printer that the kiosk's print settings name. It sets CUPS_SERVER for
/// the test and for the programs that it starts afterwards. The CUPS library reads that only once, so a test program
/// that prints itself has one service for all its tests. It needs no event loop.
class PrintService
{
public:
    enum class Queue { Ready, Stopped, Rejecting, OverQuota, WithoutHistory, Missing };
    /// A jammed printer keeps its job until it works again; a broken one has its queue stopped.
    enum class Printer { Working, Jammed, Broken, Cancelling };

    PrintService();
    ~PrintService() { stop(); }

    /// Starts the daemon anew, without jobs and printouts and with a working printer.
    [[nodiscard]] bool start(Queue queue = Queue::Ready);
    void stop();
    void setPrinter(Printer printer);

    /// The settings of a printer of the type "System", all as text. They name a copy of the kiosk's own print settings
    /// and templates, which the test may change and start() puts back.
    QVariantMap settings() const;
    QString templateFile(const QString &name) const { return m_folder.filePath("templates/" + name); }
    QString settingsFile() const { return m_folder.filePath("print_settings.ini"); }

    /// In the order in which they came out.
    QList<Printout> printouts() const;

private:
    /// Ends with the test, also when that crashes.
    class Daemon : public QProcess
    {
        void setupChildProcess() override;
    };

    void write(const QString &name, const QString &text) const;
    void configure(Queue queue);

    QTemporaryDir m_folder;
    Daemon m_daemon;
};
