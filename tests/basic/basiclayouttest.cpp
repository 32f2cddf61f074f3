/*
 * Puts the pages and dialogues one after another on a stage above the running kiosk and measures
 * their texts, so that none is cut off, sticks out or covers another. `scenes` lists them as
 * pieces of QML, `collectTexts` gathers the visible texts of a scene and `faultsOf` turns their
 * geometry into a list of complaints, which has to become empty before a deadline. All scenes run
 * once in English without the theme folder and once in Russian with it. A separate test compares
 * disabled buttons pixel by pixel.
 */
#include "shownkiosk.h"

#include <QQuickWindow>
#include <QtTest>

/// Every page and dialogue of the default theme in every state, also those that a visit seldom comes to.
class BasicLayoutTest : public QObject
{
    Q_OBJECT

private slots:
    void everyWordCanBeRead_data();
    void everyWordCanBeRead();
    void greyButtonsLookAlikeEverywhere();
};

// The name labels the screenshot and the failure message; the QML is pasted into the stage as its
// one child.
struct Scene {
    QString name;
    QString qml;
};

// For example, "RefundPage" with "isError: true" becomes "RefundPage { anchors.fill: parent;
// state: ''; isError: true }". Without a state the string is empty, which is QML's base state.
static Scene page(const QString &type, const QString &state = {}, const QString &properties = {})
{
    return {type + ' ' + state,
            QStringLiteral("%1 { anchors.fill: parent; state: '%2'; %3 }").arg(type, state, properties)};
}

// Popups are centred, while a type whose name ends in "Drawer" gets no anchors. A script replaces
// the default `open()`, so it has to make the dialogue appear itself, be it by `open()`,
// `openProduct()` or a message added to the popup. It is filled in last, so a percent sign in it
// cannot be taken for a placeholder.
static Scene popup(const QString &type, int width, const QString &name = {}, const QString &script = "open()")
{
    const QString place = type.endsWith("Drawer") ? "" : "anchors.centerIn: parent;";
    return {
        type + ' ' + name,
        QStringLiteral("%1 { %2 width: %3; Component.onCompleted: { %4 } }").arg(type, place).arg(width).arg(script)};
}

static QList<Scene> scenes()
{
    QList<Scene> scenes{
        page("LocatorPage", {}, "loyaltyIdentified: true"),
        page("PaymentSelectionPage"),
        page("PaymentPage"),
        page("QrCodePaymentPage", {}, "amount: 123456.5"),
        page("QrCodePaymentErrorPage"),
        page("LoyaltyPayingPage"),
        page("LoyaltyPayingErrorPage"),
        page("ExternalPaymentAuthErrorPage"),
        page("FixedPaymentPage", {}, "isFailed: true"),
        page("PrefiscalPrintingPage", "printing"),
        page("PrefiscalPrintingPage", "printError"),
        page("ServiceWaitingPage"),
        page("UnfixedPage"),
        page("RefundPage", {}, "isError: true"),
        page("CompleteRefundPage"),
        page("IncompleteRefundPage"),
        page("ErrorPage", {}, "errorText: 'The receipt could not be printed'"),
        page("Shared.AllFuckedUpPage"),
        page("Shared.FixedPaymentPage"),
        page("Shared.MaintenancePage"),
        page("Shared.OrderTypePage"),
        page("Shared.PrintedAfterErrorPage"),
        popup("AgeVerificationPopup", 864),
        popup("ScanErrorPopup", 864, "busy", "state = 'busy'; open()"),
        popup("ScanErrorPopup", 864, "failed", "state = 'validationFailed'; open()"),
        popup("AwardProductRemovingPopup", 900),
        popup("QuitConfirmingDrawer", 1080),
        popup("SessionExpiredWarningDrawer", 1080),
        popup("KeyboardDrawer", 1080, {}, "text = 'SUMMER-26'; isError = true; open()"),
        popup("LoyaltyPlantScanPopup", 1035, {}, "height = 1840; open()"),
        popup("LoyaltyPlantSuccessPopup", 900),
        popup("LoyaltyPlantErrorPopup", 900),
        popup("ProductInfoPopup", 900, "dish", "openProduct(storage.menuGood('bbq-burger'))"),
        popup("ProductInfoPopup", 900, "combo", "openProduct(storage.menuGood('burger-lunch'))"),
        popup("InfoPopup", 600, "gift",
              "messages.add({ header: 'A gift for you', gift: storage.menuGood('donut'), celebrates: true })"),
        popup("InfoPopup", 600, "picture", "messages.add({ picture: 'qrc:/basic/img/pinpad.svg', footer: 'New' })"),
        popup("CheckSendPopup", 1040, "offer", "height = 1300; open()"),
        popup("CheckSendPopup", 1040, "address",
              "height = 1300; state = 'checkSend'; open(); mail = 'a..b@example.org'; emailError = true"),
    };
    for (const QString state : {"preorder", "fiscalDummyAndPinpadNotDummy", "printing", "sms", "email", "placingError"})
        scenes.append(page("OrderNumberPage", state, "orderNumber: '1024'"));
    for (const QString state : {"default", "permissiveMarking", "markedNotFound"}) {
        scenes.append(popup("ProductRemovingPopup", 864, state,
                            "state = '" + state + "'; openProduct(storage.menuGood('bbq-burger'))"));
    }
    for (const QString state :
         {"loyaltyChoice", "qrcodeError", "errorPhoneNumber", "errorManualCard", "pushConfirmationError",
          "registration", "confirmedRegistration", "sendNotificationError"}) {
        scenes.append(popup("LoyaltyChoicePopup", 1035, state,
                            "height = 1300; phoneNumber = '9123456789'; cardNumber = '888888888888888'; state = '"
                                + state + "'; open()"));
    }
    return scenes;
}

static void collectTexts(QQuickItem *item, QList<QQuickItem *> &texts)
{
    // A hidden or fully transparent item hides its children as well, so the whole branch is left
    // out.
    if (!item->isVisible() || item->opacity() == 0)
        return;
    // Texts of a single character, not counting the spaces around them, are not examined.
    if (item->inherits("QQuickText") && item->property("text").toString().trimmed().size() > 1)
        texts.append(item);
    const QList<QQuickItem *> children = item->childItems();
    for (QQuickItem *child : children)
        collectTexts(child, texts);
}

/// The texts that are cut off, leave their place or lie on another.
static QStringList faultsOf(QQuickItem *frame)
{
    // Scene coordinates make texts comparable even though they have different parents.
    const auto placeOf = [](const QQuickItem *item) {
        return item->mapRectToScene({0, 0, item->width(), item->height()});
    };
    QList<QQuickItem *> texts;
    collectTexts(frame, texts);
    // An empty scene counts as a fault, otherwise a page that has not come up would pass.
    if (texts.isEmpty())
        return {"no text at all"};

    QStringList faults;
    // Each text is taken out and compared with those that remain, so a pair is looked at once and
    // an overlap is reported under the text that was collected first.
    while (!texts.isEmpty()) {
        const QQuickItem *item = texts.takeFirst();
        const QString text = item->property("text").toString();
        // One pixel is taken off each side, so that texts that merely touch or are rounded
        // differently are no fault: one ending at 20.5 and another starting at 20 do not overlap.
        const QRectF place = placeOf(item).adjusted(1, 1, -1, -1);
        // Elided text reports itself as truncated. Other text is cut off when its content is over
        // a pixel larger than its item: 201.5 in a width of 200 is a fault, 200.8 is not.
        if (item->property("truncated").toBool() || item->property("contentWidth").toReal() > item->width() + 1
            || item->property("contentHeight").toReal() > item->height() + 1)
            faults.append("cut off: " + text);
        if (!placeOf(frame).contains(place))
            faults.append("outside: " + text);
        if (std::any_of(texts.begin(), texts.end(), [&](auto *other) { return placeOf(other).intersects(place); }))
            faults.append("overlaps: " + text);
    }
    return faults;
}

void BasicLayoutTest::everyWordCanBeRead_data()
{
    QTest::addColumn<QString>("language");
    QTest::addColumn<bool>("hasThemeFolder");

    QTest::newRow("en") << "en" << false;
    QTest::newRow("ru") << "ru" << true; // the longer words beside the larger pictures
}

void BasicLayoutTest::everyWordCanBeRead()
{
    QFETCH(QString, language);
    QFETCH(bool, hasThemeFolder);

    ShownKiosk kiosk({{"General/allowedReceiptDeliveryMethods", QStringList{"email", "sms"}},
                      {"Loyalty/authEnabled", true},
                      {"Menu/showFoodValues", "Always"}});
    if (!hasThemeFolder)
        kiosk.removeThemeFolder();
    Guest &guest = kiosk.openForGuest();
    guest.inRussian = nullptr;
    // A guest is there, since the idle kiosk goes back to its first language.
    guest.tap("Here");
    guest.sees("menuPage");
    kiosk.core().translationManager()->setTranslation(language);
    // The scenes must not start before the new language is on the screen.
    guest.sees(language == "ru" ? "Отмена" : "Cancel");
    kiosk.core().customer()->update_name("Alexandra-Wilhelmina Rimskaya-Korsakova");

    const QList<Scene> all = scenes();
    for (const Scene &scene : all) {
        // The stage is deleted at the end of each round, so no scene lies under the next one.
        const std::unique_ptr<QQuickItem> stage(kiosk.create("import QtQuick 2.15\n"
                                                             "import 'qrc:/components/pages' as Shared\n"
                                                             "import 'qrc:/basic/qml/pages'\n"
                                                             "import 'qrc:/basic/qml/views'\n"
                                                             "Rectangle { anchors.fill: parent\n"
                                                             + scene.qml.toUtf8() + '}'));
        QQuickItem *shown = stage->childItems().first();
        guest.lingers(600);
        const QString name = scene.name.trimmed();
        QStringList faults;
        // Pictures come from another thread, and layouts follow with the next frame.
        const bool isRead = QTest::qWaitFor(
            [&] {
                stage->window()->grabWindow();
                return (faults = faultsOf(shown)).isEmpty();
            },
            20000);
        // The picture is taken before the check, so a failing scene leaves one too.
        guest.shoot(name);
        QVERIFY2(isRead, qUtf8Printable(name + ": " + faults.join(" | ")));
    }
    // Had the kiosk gone back to its first language on the way, the later scenes would have been
    // read in the wrong one.
    QVERIFY(kiosk.core().translationManager()->translations()->get(language)->isActive());
}

/// Also between two pixels, where a layer easily loses some and doubles others.
void BasicLayoutTest::greyButtonsLookAlikeEverywhere()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const std::unique_ptr<QQuickItem> stage(kiosk.create(R"(
        import QtQuick 2.15
        import "qrc:/basic/qml/blocks"
        Rectangle {
            anchors.fill: parent
            Repeater {
                model: 16
                FooterButton { x: index * 41 + 0.5; y: index * 110 + 0.5; enabled: false; text: "Continue" }
            }
        })"));
    guest.lingers(1000);
    const QImage screen = stage->window()->grabWindow();
    // Cuts out the same area around each button, for index 15 at 615 by 1650. The cut starts at a
    // whole pixel and the button half a pixel further on, so in each cut the edges should be
    // blended in the same way.
    const auto button = [&](int index) { return screen.copy(index * 41, index * 110, 301, 76); };
    for (int index = 1; index < 16; ++index)
        QCOMPARE(button(index), button(0));
}

QTEST_MAIN(BasicLayoutTest)
#include "basiclayouttest.moc"
