/*
 * Plays the rest of the program for the chart. The constructor puts the data model into a state
 * fit for work and connects an answer to each request that the chart sends out through the model.
 * A test then moves the chart with perform() and calls settle(), so that the queued answers and
 * whatever follows from them are through before it looks at the state.
 */
#include "kiosk.h"

#include <QAbstractEventDispatcher>
#include <QCoreApplication>

Kiosk::Kiosk()
{
    TheDataModel *data = model();
    data->update_initFiscalDevicesSuccess(true);
    data->update_fiscalDevicesOK(true);
    data->update_connected(true);
    data->update_sessionOpen(true);

    // The queued connection lets the chart finish the step that asked before the reply changes the
    // model. The flag is looked up in `silent` only on delivery, so a test may still add it after
    // the request.
    const auto answer = [this](void (TheDataModel::*request)(), const QString &flag, std::function<void()> reply) {
        connect(
            model(), request, this,
            [this, flag, reply] {
                if (!silent.contains(flag))
                    reply();
            },
            Qt::QueuedConnection);
    };
    answer(&TheDataModel::terminalCheckProcessingTrue, "terminalCheckProcessing",
           [this] { setTerminalCheckResult(terminalWorks); });
    answer(&TheDataModel::menuUpdateProcessingTrue, "menuUpdateProcessing", [this] { setMenuUpdateResult(false); });
    answer(&TheDataModel::themeUpdateProcessingTrue, "themeUpdateProcessing", [this] { setThemeUpdateResult(false); });
    answer(&TheDataModel::findNotSendOrdersTrue, "findNotSendOrders", [this, data] {
        // The exchange reports unsent orders once; the next search finds none unless the test sets
        // the flag again.
        data->update_hasNotSendOrders(std::exchange(unsentOrders, false));
        data->update_findNotSendOrders(false);
    });
    answer(&TheDataModel::pendingReceiptProcessingTrue, "pendingReceiptProcessing", [data] {
        data->update_pendingReceipt(false);
        data->update_pendingReceiptProcessing(false);
    });
    answer(&TheDataModel::databaseFixProcessingTrue, "databaseFixProcessing", [data] {
        data->update_databaseFixProcessing(false);
        data->update_databaseFixRequired(false);
    });
    answer(&TheDataModel::resendOrder, "resendOrdersProcessing", [data] {
        data->update_hasNotSendOrders(false);
        data->update_resendOrdersProcessing(false);
    });
    answer(&TheDataModel::openSession, "sessionOpening", [data] { data->setSessionOpened(); });
    connect(data, &TheDataModel::closeSession, this, [this, data] {
        // Counted even when the closing gets no answer.
        ++shiftsClosed;
        if (silent.contains("sessionClosing"))
            return;
        data->update_sessionExpired(false);
        data->reconciliationFinished();
        data->fiscalFinished();
    });
}

Kiosk::~Kiosk()
{
    cancelDelayedEvent({}); // a chart that ends while it waits loses the event
}

void Kiosk::perform(const QString &step)
{
    // "setX(true)" gives the name "setX". A timer of that name comes first, then an event in
    // capitals, then a slot.
    const QString name = step.section('(', 0, 0);
    if (QTimer *running = timer(name)) {
        if (!running->isActive())
            qFatal("%s does not run", qUtf8Printable(name));
        running->start(0);
    } else if (name == name.toUpper()) {
        submitEvent(name);
    } else {
        // Whatever else stands in the brackets is passed as false.
        const bool argument = step.endsWith("(true)");
        const bool done = step.contains('(') ? QMetaObject::invokeMethod(this, name.toLatin1(), Q_ARG(bool, argument))
                                             : QMetaObject::invokeMethod(this, name.toLatin1());
        if (!done)
            qFatal("No step %s", qUtf8Printable(step));
    }
}

void Kiosk::settle()
{
    // An answer can cause the next request, so one pass would not be enough.
    while (QAbstractEventDispatcher::instance()->hasPendingEvents())
        QCoreApplication::processEvents();
}
