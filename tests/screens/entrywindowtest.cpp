/*
 * Follows the window around the theme while the kiosk runs: its language, colours, layout and
 * size, and what it shows when it cannot start. The tests change the back office's answers or the
 * settings first and then tell the kiosk, since it would otherwise load the old values again. A
 * `QPointer` to the main window turns null when the item is destroyed, which tells a rebuilt
 * layout from one updated in place.
 */
#include "shopping.h"

#include <QQuickWindow>

class EntryWindowTest : public QObject
{
    Q_OBJECT

private slots:
    void followsTheLanguageAndTheTheme();
    void changesTheLayoutWhileItRuns();
    void shrinksTowardsTheGuest_data();
    void shrinksTowardsTheGuest();
    void showsTheFatalErrorWithoutSettings();
};

void EntryWindowTest::followsTheLanguageAndTheTheme()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();

    // German has no compiled file, so its keys and misspelt sources come from the built-in English.
    guest.tap("language_de_DE");
    guest.sees("How to collect an order?");
    guest.tap("language_ru_RU");
    guest.tap("В зале");
    guest.sees("menuPage/category:Пицца");
    guest.tap("menuPage/Отмена");
    guest.tap("quitConfirmingDrawer/Да");
    guest.sees("Here");

    const QPointer<QQuickItem> window = guest.find("mainWindow");
    // `toObject()` returns a copy, so the changed palette has to be written back into the theme.
    QJsonObject palette = kiosk.backOffice.answers.theme["colorPalette"].toObject();
    palette["background"] = "#102030";
    kiosk.backOffice.answers.theme["colorPalette"] = palette;
    kiosk.tell("ThemeChanged");
    guest.waits("the colour", [&] { return kiosk.screens().window()->color() == QColor("#102030"); });
    kiosk.awaitIdle();
    // New colours must not rebuild the window, so the item found before is still alive.
    QVERIFY(window);
    guest.tap("Here");
    awaitSession(kiosk, guest);
}

void EntryWindowTest::changesTheLayoutWhileItRuns()
{
    ShownKiosk kiosk;
    Guest &guest = kiosk.openForGuest();
    const QPointer<QQuickItem> window = guest.find("mainWindow");

    kiosk.tell("ThemeChanged quelm");
    // Another layout, in contrast, replaces the whole window, and the old item must be gone.
    guest.waits("the default theme to go", [&] { return !window; });
    kiosk.awaitIdle();
    guest.sees("stackObj/idlePage");
    guest.tap("Заказать Том Ям с кухни");
    guest.sees("menuPage/good:Классический бургер");
    kiosk.machine.submitEvent("TO_IDLE");
    kiosk.awaitIdle();
    kiosk.tell("ThemeChanged basic");
    guest.sees("stackObj/idleScreen");
    kiosk.awaitIdle();
    guest.tap("Here");
    awaitSession(kiosk, guest);
    guest.sees("menuPage/good:Classic burger");
}

void EntryWindowTest::shrinksTowardsTheGuest_data()
{
    QTest::addColumn<int>("rotation");
    QTest::addColumn<bool>("leftSide");
    QTest::addColumn<QRect>("place");

    // Half of 1080 by 1920 is 540 by 960. Upright, the guest's lower right corner begins at (540,
    // 960). Upside down, that corner is the screen's upper left, at (0, 0), and the lower left one
    // begins at (540, 0).
    QTest::newRow("right") << 0 << false << QRect(540, 960, 540, 960);
    QTest::newRow("upside down, right") << 180 << false << QRect(0, 0, 540, 960);
    QTest::newRow("upside down, left") << 180 << true << QRect(540, 0, 540, 960);
}

void EntryWindowTest::shrinksTowardsTheGuest()
{
    QFETCH(int, rotation);
    QFETCH(bool, leftSide);
    QFETCH(QRect, place);
    ShownKiosk kiosk({{"General/disabledModeScale", 50}, {"General/disabledModeLeftSide", leftSide}});
    kiosk.backOffice.answers.theme["rotation"] = rotation;
    Guest &guest = kiosk.openForGuest();
    const QQuickItem *theme = guest.find("mainWindow");
    // Mapping to the scene takes rotation and scale into account, so this is the area the theme
    // really covers.
    const auto isAt
        = [theme](const QRect &rect) { return theme->mapRectToScene(theme->boundingRect()).toRect() == rect; };

    QMetaObject::invokeMethod(kiosk.screens().window(), "toggleDisabledMode");
    guest.waits("the small window", [&] { return isAt(place); });
    guest.tap("Here");
    awaitSession(kiosk, guest);
    guest.shoot("small");
    kiosk.expire("resetTimer");
    guest.waits("the full size", [&] { return isAt({0, 0, 1080, 1920}); });
}

void EntryWindowTest::showsTheFatalErrorWithoutSettings()
{
    ShownKiosk kiosk({{"Terminal/type", "NoSuchTerminal"}});
    kiosk.open().sees("FATAL ERROR");
    // The error takes the place of the whole visit, so the machine must not have started.
    QVERIFY(!kiosk.machine.isRunning());
}

QTEST_MAIN(EntryWindowTest)
#include "entrywindowtest.moc"
