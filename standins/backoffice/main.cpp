/*
 * Sets up the back office and then hands its event loop the rest. The options go into the server's
 * answers before it listens, the announcer gets the URL of a server that already listens, and the
 * orders of the command line run before the first line of standard input is read. Both kinds of
 * order pass through the same lambda, but only a failed one from the command line ends the
 * program.
 */
#include "announcer.h"
#include "backofficeserver.h"
#include "commands.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QFile>
#include <QSocketNotifier>

#include <algorithm>

int main(int argc, char *argv[])
{
    QCoreApplication application(argc, argv);
    BackOfficeServer server;
    const Commands commands(server);
    const auto run = [&commands](const QString &order) {
        const bool isRun = commands.run(order);
        if (!isRun)
            qWarning("No such order: %s", qUtf8Printable(order));
        return isRun;
    };

    QCommandLineParser parser;
    parser.setApplicationDescription("Plays the restaurant's back office for a kiosk.\n\n"
                                     "It takes orders from the command line, each in quotes, and from its standard "
                                     "input, each in a line. A call to the kiosk waits until one is authorised.\n\n"
                                     + commands.help());
    parser.addHelpOption();
    parser.addOptions({{"address", "Address of this machine at which kiosks reach it.", "address", "127.0.0.1"},
                       {"port", "Port of the link and of the pictures.", "port", "9010"},
                       {"discovery", "UDP port at which kiosks look for it.", "port", "10001"},
                       {"loyalty", "Loyalty system, for example IikoCard.", "name", "None"},
                       {"preorder", "Guests pay at the cash desk."}});
    parser.addPositionalArgument("orders", "Carried out at once.", "[orders...]");
    // Ends the program by itself after --help or an unknown option.
    parser.process(application);

    server.answers.loyaltyProvider = parser.value("loyalty");
    server.answers.isPreorder = parser.isSet("preorder");
    const QHostAddress address(parser.value("address"));
    bool isPort = false;
    // For "70000" or for a word toUShort gives 0, so only isPort tells a bad port.
    const quint16 port = parser.value("port").toUShort(&isPort);
    // An address that makes no sense would stand for all addresses, a port for any.
    if (address.isNull() || !isPort || !server.listen(address, port)) {
        qCritical("Cannot listen at %s, port %s", qUtf8Printable(parser.value("address")),
                  qUtf8Printable(parser.value("port")));
        return 1;
    }
    const Announcer announcer(server.url(), parser.value("discovery").toUShort());
    const QStringList orders = parser.positionalArguments();
    // Stops at the first order that fails: when the second of three makes no sense, the third is
    // not run.
    if (!std::all_of(orders.begin(), orders.end(), run))
        return 1;

    QFile input;
    // The notifier watches the descriptor and would say nothing of lines that QFile had already
    // read ahead into a buffer of its own.
    input.open(stdin, QIODevice::ReadOnly | QIODevice::Unbuffered);
    QSocketNotifier notifier(input.handle(), QSocketNotifier::Read);
    QObject::connect(&notifier, &QSocketNotifier::activated, &application, [&] {
        const QByteArray line = input.readLine();
        // A blank line still holds its line break, so empty means the end of the input. There the
        // descriptor stays readable, and an enabled notifier would fire without end. The server
        // goes on.
        if (line.isEmpty())
            notifier.setEnabled(false); // nobody writes any more
        else
            run(QString::fromUtf8(line).simplified());
    });
    qInfo("The back office is at %s", qUtf8Printable(server.url().toString()));
    return application.exec();
}
