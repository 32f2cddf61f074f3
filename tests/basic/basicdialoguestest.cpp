/*
 * Opens single dialogues of the default theme over an idle kiosk and checks what they report, show
 * and forget. `open` builds a dialogue from a piece of QML whose handlers append to a `log`
 * string; the test then taps, types, sets states or invokes functions by name through `call`, and
 * compares the log with the expected text. Since the log is appended to, it also gives away a
 * signal that came twice or in the wrong order. The test of messages goes another way: it sends
 * actions to the kiosk's core and watches the popup that answers them.
 */
#include "action.h"
#include "shownkiosk.h"

#include <QtTest>

class BasicDialoguesTest : public QObject
{
    Q_OBJECT

private slots:
    void runsTheAnswerOnceAndOnlyTheAnswer();
    void startsLoyaltyWhereTheSettingsAllow();
    void takesPhoneNameAndCodeAndForgetsThem();
    void takesTheAddressForTheReceipt();
    void showsMessagesWithoutTouchingTheOpenDish();
    void tellsAboutAComboAndEachOfItsDishes();
};

/// An open dialogue over the idle screen. Its handlers can write into `log`.
static QQuickItem *open(ShownKiosk &kiosk, const QByteArray &type, const QByteArray &properties)
{
    // The object name is what lets the guest's paths begin with "dialogue/". The given properties
    // are pasted into the object's body, so they may hold signal handlers and whole functions,
    // which `call` can invoke later.
    return kiosk.create("import QtQuick 2.15\nimport 'qrc:/basic/qml/views'\n" + type
                        + "{ objectName: 'dialogue'; property string log; width: 1040; Component.onCompleted: open()\n"
                        + properties + '}');
}

static void call(QQuickItem *item, const char *function)
{
    // A failing QVERIFY returns from this helper alone: the test is marked as failed, but its
    // function runs on after the call.
    QVERIFY(QMetaObject::invokeMethod(item, function));
}

static QString shownInput(const Guest &guest)
{
    const QQuickItem *input = guest.find("dialogue/input");
    return input ? input->property("text").toString() : QString();
}

static bool canGoOn(const Guest &guest)
{
    const QQuickItem *button = guest.find("dialogue/nextButton");
    // A missing button counts as one that cannot be pressed, so a false answer does not prove that
    // the button is shown.
    return button && button->isEnabled();
}

void BasicDialoguesTest::runsTheAnswerOnceAndOnlyTheAnswer()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    // So slow that the test's next step comes while it is still closing.
    QQuickItem *drawer = open(kiosk, "QuitConfirmingDrawer", R"(
        closeAnimationDuration: 100000
        function ask() {
            log = ""
            yesHandler = () => log += "yes"
            noHandler = () => log += "no"
            open()
        })");
    // Waits as long as the closing animation lasts and then reads the log. The handlers append, so
    // an answer that ran twice would read "yesyes".
    const auto outcome = [&] {
        guest.lingers(100000);
        guest.seesNo("dialogue");
        return drawer->property("log").toString();
    };
    const auto tapOutside = [&] {
        guest.waits("the drawer to stand", [&] { return !drawer->property("moving").toBool(); });
        guest.touch({540, 100});
    };

    call(drawer, "ask");
    guest.tap("dialogue/Yes");
    // The handler must not run at the tap but after the drawer has closed, so the log is still
    // empty here.
    QCOMPARE(drawer->property("log").toString(), "");
    QCOMPARE(outcome(), "yes");

    call(drawer, "ask");
    guest.tap("dialogue/No");
    // The signal is invoked directly, without a touch, while the drawer is closing. A late "yes"
    // must neither replace the "no" nor be added to it.
    call(guest.find("dialogue/yesButton"), "clicked");
    QCOMPARE(outcome(), "no");

    call(drawer, "ask");
    tapOutside();
    QCOMPARE(outcome(), "");

    // The visit ends just after the guest has answered.
    call(drawer, "ask");
    guest.tap("dialogue/Yes");
    // Dismissing the drawer drops the answer that was waiting for the end of the animation.
    call(drawer, "dismiss");
    QCOMPARE(outcome(), "");

    // The next question comes before the drawer has closed, and is not answered.
    call(drawer, "ask");
    guest.tap("dialogue/Yes");
    // Asking again empties the log and opens the drawer anew. The "yes" to the former question
    // must be forgotten, or it would turn up in the log after the touch outside.
    call(drawer, "ask");
    tapOutside();
    QCOMPARE(outcome(), "");
}

void BasicDialoguesTest::startsLoyaltyWhereTheSettingsAllow()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    QQuickItem *popup = open(kiosk, "LoyaltyChoicePopup", "height: 1300");
    guest.sees("dialogue/closeButton");

    // Each case gives the allowed ways to identify, the state the popup has to start in, a state
    // to jump to, and whether that one has a way back. With card and manual entry, for example, it
    // starts at "qrcode", and Back leads there from "errorManualCard". With the phone alone, the
    // entry is the start itself, so there is no Back.
    const struct {
        QStringList types;
        QString first;
        QString entry;
        bool leadsBack;
    } cases[] = {{{"phone"}, "phoneNumber", "phoneNumber", false},
                 {{"manual"}, "manualCard", "manualCard", false},
                 {{"card"}, "qrcode", "qrcodeError", true},
                 {{"card", "manual"}, "qrcode", "errorManualCard", true},
                 {{"phone", "manual"}, "loyaltyChoice", "registration", true}};
    for (const auto &[types, first, entry, leadsBack] : cases) {
        kiosk.core().settings()->update_identifierTypes(types);
        // The same popup serves all cases, so it has to be reset after the settings change to pick
        // its starting state again.
        call(popup, "reset");
        QCOMPARE(popup->state(), first);

        popup->setState(entry);
        QCOMPARE(guest.find("dialogue/Back") != nullptr, leadsBack);
        if (leadsBack)
            guest.tap("dialogue/Back");
        QCOMPARE(popup->state(), first);
    }
}

void BasicDialoguesTest::takesPhoneNameAndCodeAndForgetsThem()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    QQuickItem *popup = open(kiosk, "LoyaltyChoicePopup", R"(
        height: 1300
        onNext: log += state + " " + phoneOrCardNumber + ";"
        onRegistrationTry: log += name + ";"
        onConfirmationTry: log += number + ";")");

    // Nobody asks for the prices of an empty basket, so they are not waited for.
    kiosk.core().storage()->update_synchronized(false);
    guest.tap("Phone number");
    // Nine of the ten digits leave the last place of the mask open, and the guest cannot go on
    // yet.
    guest.type("dialogue", "912345678");
    QCOMPARE(shownInput(guest), "+7 (912) 345 67 8-");
    QVERIFY(!canGoOn(guest));
    // The 9 completes the number and the 0 is one digit too many, which is dropped: the log ends
    // up with +79123456789.
    guest.type("dialogue", "90");
    popup->setState("errorPhoneNumber");
    // The number is kept through the error, and the log shows that the state is "phoneNumber"
    // again by the time `next` is emitted.
    guest.tap("dialogue/nextButton");

    popup->setState("registration");
    guest.tap("dialogue/languageButton");
    guest.type("dialogue", "Яна");
    guest.tap("dialogue/key_Space");
    guest.type("dialogue", "Ля");
    // Takes back the "я" of "Ля", so that with the next letter the name becomes "Яна Ли".
    guest.tap("dialogue/backspaceButton");
    guest.type("dialogue", "и");
    guest.tap("dialogue/nextButton");

    popup->setState("pushConfirmation");
    // The fourth digit sends the code without a tap on the button.
    guest.type("dialogue", "1111");
    popup->setState("pushConfirmationError");
    // The first digit after an error leaves the error state and starts a new code, so the second
    // try is logged as 2345 with nothing left of 1111.
    guest.type("dialogue", "2");
    QCOMPARE(popup->state(), "pushConfirmation");
    guest.type("dialogue", "345");
    QCOMPARE(popup->property("log").toString(), "phoneNumber +79123456789;Яна Ли;1111;2345;");

    call(popup, "reset");
    for (const char *name : {"phoneNumber", "bio", "confirmNumber"})
        QCOMPARE(popup->property(name).toString(), "");
    popup->setState("registration");
    // The keyboard was switched to Cyrillic for the name; a Latin key shows that the reset has
    // brought back the first layout too.
    guest.sees("dialogue/key_Q");
}

void BasicDialoguesTest::takesTheAddressForTheReceipt()
{
    ShownKiosk kiosk({{"General/allowedReceiptDeliveryMethods", QStringList{"sms", "email"}}});
    Guest &guest = kiosk.openForGuest();
    kiosk.core().customer()->update_customerPhone("+79123456789");
    // Every address counts as wrong here, because the handler itself raises the error. That lets
    // the test check that the message goes away at the next key.
    QQuickItem *popup = open(kiosk, "CheckSendPopup", R"(
        height: 1300
        state: "checkSend"
        onMailSend: emailError = true
        onPhoneSend: log += phoneNumber)");

    guest.sees("mailEntry");
    QVERIFY(!canGoOn(guest));
    guest.type("dialogue", "a@");
    guest.tap("dialogue/Continue");
    guest.sees("Incorrect email address");
    guest.type("dialogue", "b");
    guest.seesNo("Incorrect email address");

    guest.tap("dialogue/Phone");
    guest.shoot("phone");
    QCOMPARE(shownInput(guest), "+7 (912) 345 67 89");
    // Erases the last digit, which blocks the button. The 0 then turns 9123456789 into 9123456780,
    // logged without the country code.
    guest.type("dialogue", "<");
    QVERIFY(!canGoOn(guest));
    guest.type("dialogue", "0");
    guest.tap("dialogue/Continue");
    QCOMPARE(popup->property("log").toString(), "9123456780");

    // Also the input that was not shown is emptied.
    call(popup, "reset");
    guest.sees("mailEntry");
    QCOMPARE(shownInput(guest), "");

    // The open popup follows the settings at once: mail disappears and the phone input takes its
    // place, with the empty mask that proves it was reset.
    kiosk.core().settings()->update_allowedReceiptDeliveryMethods({"sms"});
    guest.seesNo("dialogue/Mail");
    QCOMPARE(shownInput(guest), "+7 (---) --- -- --");
}

void BasicDialoguesTest::showsMessagesWithoutTouchingTheOpenDish()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const auto receive = [&](const QString &type, const QString &dataType, const QString &data) {
        // The action lives on the stack and is gone after the emit, so whatever is needed of it
        // has to be taken while the signal is handled.
        Action action(
            {{"Operation", "Display"}, {"Type", type}, {"DataType", dataType}, {"Data", data}, {"Header", "Hi"}});
        emit kiosk.core().actionReceived(&action);
    };
    guest.tap("Here");
    guest.tap("menuPage/good:Garden burger");
    guest.sees("extendableProductCard");
    // A QPointer becomes null when its object is deleted. The check after the popup can therefore
    // tell that the very same dish is still open, and not another one at the same address.
    const QPointer<Good> openDish = kiosk.core().storage()->activeGood();

    receive("AwardProductPopup", "Product", "donut");
    guest.sees("infoPopup/Doughnut");
    QVERIFY(guest.find("confetti")->property("active").toBool());
    guest.tap("infoPopup/Ok");
    guest.seesNo("infoPopup");
    QVERIFY(openDish && kiosk.core().storage()->activeGood() == openDish);

    receive("Popup", "Text", "<b>Скидка</b>");
    guest.sees("infoPopup/Hi");
    // The tags themselves are among the texts, so the message is shown as plain text and its
    // markup is not interpreted.
    QVERIFY(guest.texts().contains("<b>Скидка</b>"));

    // One answer may bring several, and each has to be read.
    receive("AwardProductPopup", "Product", "unknown");
    // This Ok belongs to the message about the discount, which must have stayed in front. The next
    // one follows when it is closed, without the confetti of a real gift.
    guest.tap("infoPopup/Ok");
    guest.sees("infoPopup/Gift dish was not found", "unknown gift");
    QVERIFY(!guest.texts().contains("<b>Скидка</b>"));
    QVERIFY(!guest.find("confetti")->property("active").toBool());
}

void BasicDialoguesTest::tellsAboutAComboAndEachOfItsDishes()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    QQuickItem *popup = open(kiosk, "ProductInfoPopup", R"(
        function showCombo() {
            storage.createGood("burger-lunch")
            openProduct(storage.activeGood)
        }
        function chooseBurger() { product.groups.get(0).dishes.get(0).select() })");

    call(popup, "showCombo");
    guest.sees("dialogue/DISH NOT SELECTED");
    QVERIFY(!guest.find("foodValues")); // all four are 0

    call(popup, "chooseBurger");
    guest.sees("foodValues/Product details for the selected dishes*");
    // A tap on a slot narrows the food values to that dish, and a tap on the main picture brings
    // back those of the whole combo.
    guest.tap("dialogue/comboSlot");
    guest.sees("foodValues/Classic burger", "one dish");
    guest.sees("foodValues/265 kcal");
    guest.tap("dialogue/mainPicture");
    guest.seesNo("foodValues/Classic burger");

    // The combo is dropped under the open popup.
    kiosk.core().storage()->createGood("donut");
    // Another dish has become the active one, so the popup has lost its product and has to close
    // by itself.
    guest.seesNo("dialogue");
}

QTEST_MAIN(BasicDialoguesTest)
#include "basicdialoguestest.moc"
