/*
 * Sets up the kiosk with its back office, bank and registrar, and offers the steps by which a test
 * drives and watches them. The constructor writes the settings that point the kiosk to these
 * peers. Each message to the back office is counted by method, and the last basket is kept;
 * awaitCall and isInBasket rely on that. tell sends an order through Commands and ends the program
 * if it is not understood.
 */
#include "restaurant.h"

#include "commands.h"
#include "confidential.h"

#include <QGuiApplication>
#include <QJsonDocument>
#include <QScreen>
#include <QTest>

// Whatever pause can be set is short.
static const char settings[] = R"(
[General]
externalPaymentTypes=points, sbp
allowedReceiptDeliveryMethods=email
ageRestrictedGoodsSaleMode=Verify
adminCard=%1
scanDelayTimeout=0
submitBasketTimeout=10
userSessionTimeout=10s
userSessionWarningTimeoutDelta=9s
[Idle]
idlePageDisplayMode=imageRotation
[Menu]
quickAddMode=Simple
relatedOnBasket=false
[Loyalty]
authEnabled=true
customerIdentifierTypes=phone, card, manual
[PostMenu]
receiptShowMinimumTimeout=50
)";

// All that the kiosk can say, and none of it rotated away.
static const char logging[] = R"(
[Console]
level=Fatal
[File]
level=All
rotation=false
directory=%1
[Rules]
*.debug=true
qt.*.debug=false
)";

Restaurant::Restaurant(const QString &logFolder)
    : logFile(logFolder + "/ZET-Core.log")
{
    // An old log would otherwise mix its lines with those of this run.
    QFile::remove(logFile);
    // The back office has to listen before its address is written into the kiosk's settings below.
    if (!backOffice.listen(QHostAddress::LocalHost))
        qFatal("The back office finds no port");
    backOffice.answers.loyaltyProvider = QStringLiteral("IikoCard");
    connect(&backOffice, &BackOfficeServer::received, this, [this](const QJsonObject &message) {
        ++m_calls[message["method"].toString()];
        if (message["method"] == "SubmitBasket")
            m_dishes = message["params"]["basketContent"]["dishes"].toArray();
    });

    kiosk.writeSettings(backOffice.url(),
                        QString(settings).arg(Confidential::staffCard).toUtf8()
                            + KioskProcess::group("Terminal", bank.settings())
                            + KioskProcess::group("FP", registrar.settings()));
    kiosk.write("/etc/zet-iiko/logger.ini", QString(logging).arg(logFolder).toUtf8());
    kiosk.addDemoFiles();
    // The scale is 1 at a height of 1920 pixels, so a screen 960 high gives 0.5.
    kiosk.setEnvironment("QT_SCALE_FACTOR", QString::number(qApp->primaryScreen()->size().height() / 1920.0));
    kiosk.setEnvironment("LP_NUM_THREADS", "0"); // for so small a screen the drawing threads only wait for each other
}

void Restaurant::tell(const QString &order)
{
    if (!Commands(backOffice).run(order))
        qFatal("The back office does not understand: %s", qUtf8Printable(order));
}

bool Restaurant::isInBasket(const QString &product) const
{
    return std::any_of(m_dishes.begin(), m_dishes.end(),
                       [&](const QJsonValue &dish) { return dish["baseItemId"] == product; });
}

bool Restaurant::awaitCall(const QString &method, int formerCalls)
{
    // The caller has to read formerCalls before the step that causes the call. Read later, it
    // could already include that call, and the wait would be in vain.
    return guest.waits("the call of " + method, [&] { return calls(method) > formerCalls; });
}

bool Restaurant::awaitState(const QString &state)
{
    return guest.waits("the state " + state, [&] {
        // One string can hold several states, separated by commas, so the name is compared with
        // whole entries.
        if (kiosk.status().body["Current state"].toString().split(", ").contains(state))
            return true;
        QTest::qWait(30); // each answer costs the kiosk time
        return false;
    });
}

bool Restaurant::comesBackAfter(const QString &order, const QString &method)
{
    const int formerCalls = calls(method);
    tell(order);
    // The call is awaited first, because the kiosk may still be idle from before the order took
    // effect.
    return awaitCall(method, formerCalls) && awaitState("IDLE");
}

void Restaurant::raisePrices(int amount)
{
    // Starting from the demo menu each time keeps raises from adding up: 10 and then 20 leave the
    // prices 20 above it, not 30.
    QJsonObject menu = DemoMenu().directory();
    QJsonArray products = menu["products"].toArray();
    for (QJsonValueRef value : products) {
        if (QJsonObject product = value.toObject(); !product["barcodes"].toArray().isEmpty()) {
            product["price"] = product["price"].toDouble() + amount;
            // The object and the array are copies, so the new price has to be written back into
            // the array, and the array into the menu.
            value = product;
        }
    }
    menu["products"] = products;
    kiosk.write("/menu.json", QJsonDocument(menu).toJson());
    tell("MenuChanged " + kiosk.pathOf("/menu.json"));
}
