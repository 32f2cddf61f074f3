/*
 * Drives a whole kiosk through a Counter, whose back office, payment terminal and fiscal
 * registrars take their answers and failures from the test. A test first sets up what shall go
 * wrong, then starts the kiosk or sends it news, and waits for a state, a message or a count
 * before it compares anything. Faults that pass are then lifted, and a further sale often proves
 * that the kiosk has recovered. Each test builds its own Counter, so little is shared between them
 * but the static patience of the connector and the default database connection.
 */
#include "counter.h"
#include "menufile.h"

#include <QNetworkReply>
#include <QScopeGuard>
#include <QSignalSpy>
#include <QSqlQuery>

using namespace std::chrono_literals;
using veskfp::ShiftState;

/// What happens between the guests: the start, the updates and the cash shift.
class ServiceTest : public QObject
{
    Q_OBJECT

private slots:
    // Qt Test calls a slot whose name ends in _data before the test of that name, to fill the
    // table that QFETCH reads. Column names and types must agree with the QFETCH lines, or the
    // test stops at run time.
    void refusesUnusableSettings_data();
    void refusesUnusableSettings();
    void introducesItself();
    void staysDisabledInWrongMode();
    void keepsBlockOverReconnection();
    void finishesSaleAndRepairsBrokenStore();
    void staysDisabledUntilMenuIsGood();
    void forgetsTranslationsOfLastMenu();
    void keepsMenuThatComesDuringVisit();
    void asksAgainAfterChangeDuringUpdate_data();
    void asksAgainAfterChangeDuringUpdate();
    // Both tests need the same pairs of news and request, so a row added to the other table runs
    // here as well.
    void asksOnceForSlowUpdate_data() { asksAgainAfterChangeDuringUpdate_data(); }
    void asksOnceForSlowUpdate();
    void leavesLineToMenu();
    void waitsForScreensToTakeTheme();
    void keepsItsLookWhenThemeIsUnusable_data();
    void keepsItsLookWhenThemeIsUnusable();
    void waitsForThemeWhenItHasNone();
    void repairsStoreWhenLockIsGone();
    void knowsAdminCard_data();
    void knowsAdminCard();
    void tellsOfDeadTerminalOnce();
    void closesAndOpensShift_data();
    void closesAndOpensShift();
    void reopensExpiredShift();
    void sellsOnlyWhenEveryShiftIsOpen();
    void reopensShiftAfterHalfFailedClosing();
    void registersReceiptWithNextShift_data();
    void registersReceiptWithNextShift();
};

// Only sends the news; callers wait for the effect themselves, as the kiosk may put the change off
// until a visit is over.
static void setShift(Counter &kiosk, const char *state)
{
    kiosk.backOffice.call("CafeSessionChanged", QJsonObject{{"state", state}});
}

// The messages are compared as a whole, so a change of wording in the program must be repeated
// here. The schedule row sets up a second registrar too, so that the mode is the only bad value in
// it.
void ServiceTest::refusesUnusableSettings_data()
{
    QTest::addColumn<QVariantMap>("settings");
    QTest::addColumn<QByteArray>("message");

    QTest::newRow("terminal") << QVariantMap{{"Terminal/type", "Abacus"}}
                              << QByteArray("Could not create VeskPayment instance, check settings file");
    QTest::newRow("schedule") << QVariantMap{{"FP2/type", "Dummy"}, {"FiscalSchedule/mode", "Sometimes"}}
                              << QByteArray("Failed to create FiscalScheduler instance, check settings file");
    QTest::newRow("payment type") << QVariantMap{{"General/externalPaymentTypes", "shells"}}
                                  << QByteArray("Can't add external payment type shells: no such type");
}

void ServiceTest::refusesUnusableSettings()
{
    QFETCH(QVariantMap, settings);
    QFETCH(QByteArray, message);
    Counter kiosk(settings);
    // This not only silences the message but also demands it: the test fails if it has not been
    // logged by the end. So it has to be registered before core() is asked for.
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(!kiosk.core().isValid());
}

void ServiceTest::introducesItself()
{
    Counter kiosk({{"FP2/type", "Dummy"}, {"FiscalSchedule/mode", "OneDevice"}, {"General/disabledModeScale", 5}});
    QVERIFY(kiosk.start());

    const QJsonObject authorization = kiosk.calls("Authorize").at(0);
    QCOMPARE(authorization["markingSupportType"], "Permissive"); // the lesser of the two devices'
    QCOMPARE(authorization["states"], (QJsonArray{10, 12, 15}));
    // Comparing as QUuid makes the notation of the id, with or without braces, irrelevant.
    QCOMPARE(QUuid(authorization["zetId"].toString()), kiosk.core().settings()->tid());
    QVERIFY(kiosk.waitForMessage("ZET settings error: "));
}

void ServiceTest::staysDisabledInWrongMode()
{
    Counter kiosk;
    // Only the back office has preorders switched on, and this must be so before the machine
    // starts. The machine is started directly, because this kiosk is meant to end up disabled
    // instead of ready to sell.
    kiosk.backOffice.answers.isPreorder = true;
    QVERIFY(kiosk.core().isValid());
    kiosk.machine.start();
    QVERIFY(kiosk.waitForMessage("Kiosk was disabled. Reason: Preorder settings in kiosk and plugin do not match: "
                                 "kiosk (disabled), plugin(enabled). Irreversible."));
}

void ServiceTest::keepsBlockOverReconnection()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    kiosk.backOffice.call("BlockTerminal");
    QVERIFY(kiosk.waitForMessage("Blocked from POS"));
    // The spy has to exist before the link drops, or it would miss the first signal. Two changes
    // are awaited: the loss of the connection is the first, its return the second. Only then does
    // the comparison tell whether the block has outlived the reconnection.
    QSignalSpy link(kiosk.machine.model(), &TheDataModel::connectedChanged);
    kiosk.backOffice.dropLink();
    QVERIFY(kiosk.waitUntil([&] { return link.size() == 2; }));
    QCOMPARE(kiosk.machine.model()->disabledReasons(), BlockedFromPos);

    kiosk.backOffice.call("UnblockTerminal");
    QVERIFY(kiosk.waitForIdle());
}

void ServiceTest::finishesSaleAndRepairsBrokenStore()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // A query without arguments runs on the default connection, so the table vanishes beneath the
    // running kiosk. The sale that follows must still reach the back office and print its receipt,
    // though it cannot be stored there.
    QVERIFY(QSqlQuery().exec("DROP TABLE orders"));
    QVERIFY(kiosk.buyByCard());
    QVERIFY(kiosk.backOffice.answers.orders.isPlaced(kiosk.session));
    QCOMPARE(kiosk.receipts().size(), 1);

    // The second order is found in the store, which is possible only if the table has been created
    // again since the first sale.
    QVERIFY(kiosk.buyByCard());
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
}

void ServiceTest::staysDisabledUntilMenuIsGood()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // The answer arrives in good order but carries a number where the products belong, so it is
    // the parsing that fails and not the request.
    kiosk.backOffice.treat("GetDirectory", {.refusal = {{"result", QJsonObject{{"products", 7}}}}});
    kiosk.backOffice.call("MenuChanged");
    QVERIFY(kiosk.waitForMessage("Kiosk was disabled. Reason: Menu parsed unsuccessfully"));

    kiosk.backOffice.treat("GetDirectory", {});
    kiosk.backOffice.call("MenuChanged");
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());
}

void ServiceTest::forgetsTranslationsOfLastMenu()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // Sets the language and looks the product up anew on each call, so the second call reads the
    // menu loaded by then and not the earlier one.
    const auto russianName = [&kiosk] {
        kiosk.core().translationManager()->setTranslation("ru");
        return kiosk.data().menuGood("cola")->name();
    };
    QCOMPARE(russianName(), "Кола");

    // The new menu gives cola another name and no translations. With nothing Russian to show, the
    // plain name must appear; a \"Кола\" left over from the first menu would fail the last
    // comparison.
    const QJsonObject renamed
        = changed(kiosk.backOffice.answers.menu.directory(), "products", "cola", "name", "Tomato juice");
    const QJsonObject menu = changed(renamed, "products", "cola", "nameTranslations", QJsonObject());
    kiosk.backOffice.treat("GetDirectory", {.refusal = {{"result", menu}}});
    // Created after the start, so it counts only loads of the new menu. Waiting for idle alone
    // might be satisfied by the state from before the update, hence the wait for a load first.
    QSignalSpy loads(&kiosk.data(), &Data::dataConsideredValid);
    kiosk.backOffice.call("MenuChanged");
    QVERIFY(kiosk.waitUntil([&] { return !loads.isEmpty(); }) && kiosk.waitForIdle());
    QCOMPARE(russianName(), "Tomato juice");
}

void ServiceTest::keepsMenuThatComesDuringVisit()
{
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    auto *link = kiosk.core().findChild<IikoConnector *>();
    // The two spies tell the arrival of the menu from its taking effect: the first must fire
    // during the visit, the second must not.
    QSignalSpy answers(link, &IikoConnector::onRpcRequestMenu);
    QSignalSpy loads(&kiosk.data(), &Data::dataConsideredValid);
    kiosk.backOffice.call("MenuChanged");
    // Asks for the menu directly, so that the answer is sure to come in the middle of the visit,
    // whatever the kiosk does about the news at that time.
    link->reqWrapper(RpcMethod::GetDirectory);
    QVERIFY(kiosk.waitUntil([&] { return !answers.isEmpty(); }));

    kiosk.choose("card");
    QVERIFY(kiosk.waitFor("BAKED"));
    QVERIFY(loads.isEmpty());
}

void ServiceTest::asksAgainAfterChangeDuringUpdate_data()
{
    QTest::addColumn<QString>("news");
    QTest::addColumn<QString>("request");
    QTest::newRow("menu") << "MenuChanged"
                          << "GetDirectory";
    QTest::newRow("theme") << "ThemeChanged"
                           << "GetTheme";
}

void ServiceTest::asksAgainAfterChangeDuringUpdate()
{
    QFETCH(QString, news);
    QFETCH(QString, request);
    Counter kiosk;
    QVERIFY(kiosk.start());
    // Requests made during the start are counted here and left out later. If the start made 1, the
    // test expects 3 in the end: one for each of the two changes.
    const int requests = kiosk.calls(request).size();

    // The news of the second change overtakes the answer that the first has led to.
    bool hasChangedAgain = false;
    // Context object of the connection below. It is declared after the kiosk and the flag, so it
    // is destroyed before them and cuts the connection while everything the lambda refers to still
    // exists.
    const QObject listener;
    connect(&kiosk.backOffice, &BackOfficeServer::received, &listener, [&](const QJsonObject &message) {
        // std::exchange returns the old value and sets the flag in one step, so only the first
        // matching request sends the second news. The method is tested first, as otherwise any
        // other message would use up the flag.
        if (message["method"] == request && !std::exchange(hasChangedAgain, true))
            kiosk.backOffice.call(news);
    });
    kiosk.backOffice.call(news);
    QVERIFY(kiosk.waitUntil([&] { return hasChangedAgain; }) && kiosk.waitForIdle());
    QCOMPARE(kiosk.calls(request).size(), requests + 2);
}

/// Three times the maintenance gives up what has not come, and begins anew.
static bool waitInVain(Counter &kiosk)
{
    // QVERIFY normally leaves the function without a value and so does not fit into one that
    // returns bool. The first state that fails to come ends the loop, and the caller's own QVERIFY
    // reports it.
    for (int round = 0; round < 3; ++round) {
        if (!kiosk.waitFor("MAINTENANCE"))
            return false;
        kiosk.expire("maintenanceTimer");
        if (!kiosk.waitFor("CHECKS_DELAY"))
            return false;
    }
    return true;
}

void ServiceTest::asksOnceForSlowUpdate()
{
    QFETCH(QString, news);
    QFETCH(QString, request);
    // The patience is static and would leak into later tests. The guard takes the old value before
    // the next line changes it, and puts it back even when a failed QVERIFY leaves the function
    // early. Declared before the kiosk, it acts after the kiosk is gone.
    const auto restore = qScopeGuard([time = IikoConnector::bulkPatience] { IikoConnector::bulkPatience = time; });
    IikoConnector::bulkPatience = 0ms;
    Counter kiosk;
    QVERIFY(kiosk.start());
    const int requests = kiosk.calls(request).size();
    kiosk.backOffice.treat(request, ignored);
    kiosk.backOffice.call(news);
    // The first request has to be on its way before the second news is sent; otherwise both
    // changes could be met by one request, and nothing would be tested.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls(request).size() > requests; }));

    kiosk.backOffice.call(news);
    QVERIFY(waitInVain(kiosk));
    // Neither the second news nor three rounds of maintenance may add a request while the first is
    // unanswered. With 1 request from the start, the count is 2 here and 3 at the end of the test.
    QCOMPARE(kiosk.calls(request).size(), requests + 1);

    // The answer is older than the second change.
    kiosk.backOffice.treat(request, {});
    kiosk.expire("resendTimer");
    QVERIFY(kiosk.waitForIdle());
    QCOMPARE(kiosk.calls(request).size(), requests + 2);
}

void ServiceTest::leavesLineToMenu()
{
    Counter kiosk;
    // The menu never answers while the theme does, so the rounds below pass with the theme's
    // request made and the menu still outstanding.
    kiosk.backOffice.treat("GetDirectory", ignored);
    QVERIFY(kiosk.core().isValid());
    kiosk.machine.start();
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.calls("GetTheme").isEmpty(); }) && waitInVain(kiosk));

    // By now the theme's pictures would have come, before one that is asked for after them.
    QUrl url = kiosk.backOffice.url();
    url.setScheme("http");
    url.setPath("/api/media/image/cola");
    QNetworkAccessManager network;
    // The reply belongs to the network manager, which deletes it, so it needs no clean-up here.
    // Being finished is enough, even with an error: the request only measures that the server has
    // had time to deliver a picture.
    const QNetworkReply *other = network.get(QNetworkRequest(url));
    QVERIFY(kiosk.waitUntil([&] { return other->isFinished(); }));
    const QString picture = kiosk.folder.filePath("media/flag-en");
    QVERIFY(!QFile::exists(picture));

    // With the menu answered again and the link renewed, the picture does arrive. This shows that
    // it was held back earlier and not simply missing at the server.
    kiosk.backOffice.treat("GetDirectory", {});
    kiosk.backOffice.dropLink();
    QVERIFY(kiosk.waitUntil([&] { return QFile::exists(picture); }));
}

void ServiceTest::waitsForScreensToTakeTheme()
{
    Counter kiosk;
    // Written and closed before the start, so that the whole text is on disk when the kiosk comes
    // to read it.
    QFile texts(kiosk.folder.filePath("themeTranslations.json"));
    QVERIFY(texts.open(QIODevice::WriteOnly));
    texts.write(R"({"IdleScreen": {"To Go": {"xx": "Off you go"}}})");
    texts.close();
    QVERIFY(kiosk.start());

    // From here on the test must confirm the theme itself. The layout is already the new one and
    // the picture has been fetched, yet the kiosk has to remain in maintenance until that
    // confirmation.
    kiosk.confirmsTheme = false;
    kiosk.backOffice.answers.theme["layout"] = "lumet";
    // The one language offered is the one that the file above translates. Its image id names the
    // file awaited in the media folder, which serves as the sign that the pictures have come.
    kiosk.backOffice.answers.theme["language"]
        = QJsonObject{{"xx", QJsonObject{{"name", "Ours"}, {"locale", "xx_XX"}, {"order", 0}, {"imageId", "thanks"}}}};
    kiosk.backOffice.call("ThemeChanged");
    QVERIFY(kiosk.waitUntil([&] { return QFileInfo::exists(kiosk.folder.filePath("media/thanks")); }));
    QCOMPARE(kiosk.core().theme()->layout(), "lumet");
    QCOMPARE(kiosk.state(), "MAINTENANCE");

    // Gives the confirmation that was withheld, after which the kiosk may sell again. The receipt
    // then shows \"To Go\" as \"Off you go\", so the new language is in use together with the
    // texts from the file.
    kiosk.core().themeIikoUpdate();
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());
    QCOMPARE(kiosk.receipts().at(0).templateArgs["orderDeliveryType"], "Off you go");
}

// Each row spoils a single key of an otherwise usable theme. The two palettes fail differently:
// the first has a proper background and lacks `backgroundOn`, the second has a background that is
// no colour.
void ServiceTest::keepsItsLookWhenThemeIsUnusable_data()
{
    QTest::addColumn<QString>("key");
    QTest::addColumn<QJsonValue>("value");
    QTest::addColumn<QString>("reason");
    QTest::newRow("unknown layout") << "layout" << QJsonValue("neon") << "No layout found at :/neon.";
    QTest::newRow("missing colour") << "colorPalette" << QJsonValue(QJsonObject{{"background", "#123456"}})
                                    << "color `backgroundOn` must be in color palette";
    QTest::newRow("no colour") << "colorPalette" << QJsonValue(QJsonObject{{"background", "sky"}})
                               << "color `background` must be in color palette";
    QTest::newRow("missing key") << "rotation" << QJsonValue(QJsonValue::Undefined)
                                 << "rotation must be in visualConfig";
}

void ServiceTest::keepsItsLookWhenThemeIsUnusable()
{
    QFETCH(QString, key);
    QFETCH(QJsonValue, value);
    QFETCH(QString, reason);
    Counter kiosk;
    QVERIFY(kiosk.start());
    // A copy, whereas `theme` below is a reference into the back office, so the changes made
    // through it leave this one untouched for the comparisons.
    const QJsonObject good = kiosk.backOffice.answers.theme;
    const QVariantMap palette = kiosk.core().theme()->colorPalette();
    const QString message = "Theme not loaded. " + reason;

    QJsonObject &theme = kiosk.backOffice.answers.theme;
    // Currency and language are changed to usable values beside the one bad key. If the kiosk took
    // over the theme piece by piece before finding the fault, the later comparison of the currency
    // would show it.
    theme["currencyLabel"] = "DOUBLOONS";
    theme["language"] = QJsonObject{{"xx", QJsonObject{{"name", "Ours"}, {"locale", "xx_XX"}, {"order", 0}}}};
    theme.insert(key, value); // an undefined one removes the key
    kiosk.backOffice.call("ThemeChanged");
    QVERIFY(kiosk.waitForMessage(message) && kiosk.waitForIdle());
    kiosk.backOffice.call("ThemeChanged"); // as a new connection asks, too
    // One request from the start and one for each of the two news make 3. Waiting for it ensures
    // that the bad theme has been asked for twice before the messages are counted.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls("GetTheme").size() == 3; }));
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());

    // Reads the saved theme as a kiosk would after a restart. A refused theme must not have
    // reached the disk either, so both objects have to pass the same comparisons.
    Theme restarted;
    restarted.parseFromFile(kiosk.folder.filePath("visualconfig"));
    for (const Theme *shown : {kiosk.core().theme(), &restarted}) {
        QVERIFY(shown->valid());
        QCOMPARE(shown->layout(), "basic");
        QCOMPARE(shown->currencyLabel(), good["currencyLabel"].toString());
        QCOMPARE(shown->colorPalette(), palette);
    }
    // The same bad theme was announced twice, but the complaint is to be sent once.
    QCOMPARE(kiosk.messages().count(message), 1);
}

// It would show its prices in any currency, perhaps lying on its side.
void ServiceTest::waitsForThemeWhenItHasNone()
{
    Counter kiosk;
    // Must happen before core() is first asked for, so that the kiosk finds no saved theme to fall
    // back on.
    QVERIFY(QFile::remove(kiosk.folder.filePath("visualconfig.json")));
    const QJsonObject good = std::exchange(kiosk.backOffice.answers.theme, {{"layout", "neon"}});
    kiosk.core();
    kiosk.machine.start();
    // No news is sent here, so the kiosk has to repeat the request by itself. More than two
    // requests against a single message show that it keeps asking without complaining each time.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.calls("GetTheme").size() > 2; }));
    QCOMPARE(kiosk.messages().filter("Theme not loaded").size(), 1);
    kiosk.backOffice.answers.theme = good;
    QVERIFY(kiosk.waitForIdle());
    QCOMPARE(kiosk.core().theme()->currencyLabel(), good["currencyLabel"].toString());
}

void ServiceTest::repairsStoreWhenLockIsGone()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // Connection options take effect only when the connection is opened, hence the open() that
    // follows. SQLite then gives up on a locked database after 1 ms, where Qt's default would have
    // it wait for seconds at each try.
    QSqlDatabase::database().setConnectOptions("QSQLITE_BUSY_TIMEOUT=1");
    QVERIFY(QSqlDatabase::database().open());
    QSqlDatabase other = QSqlDatabase::cloneDatabase(QSqlDatabase::database(), "other");
    // An exclusive transaction on a second connection locks the kiosk out of its own database
    // until that connection is closed.
    QVERIFY(other.open() && QSqlQuery(other).exec("BEGIN EXCLUSIVE"));
    QSignalSpy repairs(kiosk.machine.model(), &TheDataModel::databaseFixProcessingTrue);
    kiosk.backOffice.call("ReturnPayment", QJsonObject{{"userSession", "somebody"}, {"code", "1"}}); // is looked up
    // More than two signals mean that the repair is tried again and again while the lock lasts,
    // with the kiosk disabled.
    QVERIFY(kiosk.waitUntil([&] { return repairs.size() > 2; }));
    QCOMPARE(kiosk.state(), "DISABLED");

    // Closing the connection ends its open transaction and with it the lock. The kiosk must then
    // recover unaided, store an order again, and have reported being disabled only once for all
    // the failed tries.
    other.close();
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());
    QVERIFY(kiosk.storedOrder(kiosk.session)["sendStatus"].toBool());
    QCOMPARE(kiosk.messages().filter("Kiosk was disabled").size(), 1);
}

// The comparison is exact: blanks and letter case count. The last row guards the case where both
// sides are equal because both are empty, which must not open anything.
void ServiceTest::knowsAdminCard_data()
{
    QTest::addColumn<QString>("card");
    QTest::addColumn<QString>("code");
    QTest::addColumn<bool>("matches");
    QTest::newRow("the card") << "Staff42"
                              << "Staff42" << true;
    QTest::newRow("a blank behind it") << "Staff42"
                                       << "Staff42 " << false;
    QTest::newRow("other letter case") << "Staff42"
                                       << "staff42" << false;
    QTest::newRow("no card is set") << ""
                                    << "" << false;
}

void ServiceTest::knowsAdminCard()
{
    QFETCH(QString, card);
    QFETCH(QString, code);
    QFETCH(bool, matches);
    // The cut of one character is set on purpose: the code emitted below is expected to match the
    // card as a whole, so nothing may be taken off it at this point.
    Counter kiosk({{"General/adminCard", card}, {"General/firstCharCut", 1}});
    QVERIFY(kiosk.core().isValid());
    QSignalSpy verified(&kiosk.core(), &Core::adminCardVerified);
    QSignalSpy failed(&kiosk.core(), &Core::adminCardVerificationFailed);
    // The results are compared without any waiting, so the core has to handle this signal
    // directly. Exactly one of its two signals may follow: a match gives 1 and 0, a mismatch 0 and
    // 1.
    emit kiosk.spy.adminCardScanned(code);
    QCOMPARE(verified.size(), int(matches));
    QCOMPARE(failed.size(), int(!matches));
}

void ServiceTest::tellsOfDeadTerminalOnce()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    for (int failure = 1; failure <= 2; ++failure) {
        kiosk.terminal().isConnected = false;
        // A new spy for each failure, so that the count starts from zero. Waiting for more than
        // two failed checks gives the kiosk the opportunity to repeat its message wrongly.
        QSignalSpy failedChecks(&kiosk.terminal(), &VeskPayment::connectionError);
        kiosk.backOffice.call("MenuChanged");
        QVERIFY(kiosk.waitUntil([&] { return failedChecks.size() > 2; }));
        kiosk.terminal().isConnected = true;
        QVERIFY(kiosk.waitForIdle());
    }
    // Sent last as an end mark: once it has come, the messages sent before it should be there to
    // be counted. The total of 3 is one for each of the two failures and this one.
    kiosk.core().findChild<IikoConnector *>()->rpcSendMessage("All told", 1);
    QVERIFY(kiosk.waitForMessage("All told"));
    QCOMPARE(kiosk.messages().size(), 3);
}

// The terminal's outcome is kept as an int and cast back in the test. In the last row the terminal
// reports its failure in two ways, which must still count as one incident and leaves no slip to
// print.
void ServiceTest::closesAndOpensShift_data()
{
    QTest::addColumn<int>("reconciliation");
    QTest::addColumn<QStringList>("slip");
    QTest::addColumn<int>("incidents");
    QTest::newRow("all is well") << int(ScriptedTerminal::Success) << QStringList{"TOTALS"} << 0;
    QTest::newRow("the terminal fails") << int(ScriptedTerminal::Error) << QStringList{"ERROR"} << 1;
    QTest::newRow("it refuses, and signals as well") << int(ScriptedTerminal::Refusal) << QStringList() << 1;
}

void ServiceTest::closesAndOpensShift()
{
    QFETCH(int, reconciliation);
    QFETCH(QStringList, slip);
    QFETCH(int, incidents);
    Counter kiosk({{"Printing/printSlipsAfterReceipts", true}});
    QVERIFY(kiosk.start());
    kiosk.terminal().outcomes << ScriptedTerminal::Outcome(reconciliation);
    setShift(kiosk, "closing");
    QVERIFY(kiosk.waitUntil([&] { return !kiosk.machine.model()->sessionOpen(); }));
    QCOMPARE(kiosk.state(), "DISABLED");
    QCOMPARE(kiosk.core().maintenanceReason(), MaintenanceReason::FPShiftClosed);
    QCOMPARE(kiosk.printedText(), slip);

    setShift(kiosk, "opening");
    QVERIFY(kiosk.waitForIdle() && kiosk.order());
    kiosk.choose("sbp");
    QVERIFY(kiosk.takeOrder());
    // Whatever the terminal's outcome, it is asked once and the shift is closed once: a failed
    // reconciliation is reported but neither repeated nor allowed to stop the closing.
    QCOMPARE(kiosk.terminal().reconciliations, 1);
    QCOMPARE(kiosk.registrar().registered(Operations::ShiftClose).size(), 1);
    QCOMPARE(kiosk.messages().count("Reconciliation error"), incidents);
    // The slip printed at the closing must not turn up again on the first receipt of the new
    // shift, even with slips set to be printed after receipts.
    QCOMPARE(kiosk.receipts().at(0).templateArgs["Slip"].toStringList(), QStringList());
}

void ServiceTest::reopensExpiredShift()
{
    Counter kiosk;
    QVERIFY(kiosk.start());
    // Changed at the device without any news, so the kiosk has to discover it through its own
    // checks.
    kiosk.registrar().shift = ShiftState::Expired;
    QVERIFY(kiosk.waitFor("CHECKS_DELAY"));
    QCOMPARE(kiosk.core().maintenanceReason(), MaintenanceReason::FPShiftExpired);

    QSignalSpy reopened(&kiosk.machine, &DieMaschine::sessionReopened);
    kiosk.backOffice.call("ReopenShift");
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());
    // Compares the whole list of emissions: exactly one, and with true as its argument.
    QCOMPARE(reopened, QList<QVariantList>{{true}});
}

void ServiceTest::sellsOnlyWhenEveryShiftIsOpen()
{
    Counter kiosk({{"FP2/type", "Scripted"}, {"FiscalSchedule/mode", "OneDevice"}});
    QVERIFY(kiosk.start());

    // The staff closes it at the registrar, and the first try to open it again fails.
    kiosk.registrar(1).failures[Operations::ShiftOpen] = {};
    kiosk.registrar(1).shift = ShiftState::Closed;
    QVERIFY(kiosk.waitForMessage("Failed to open shift"));
    // The first registrar was left alone, yet the session must count as closed: one closed shift
    // is enough to stop the sale.
    QVERIFY(!kiosk.machine.model()->sessionOpen() && kiosk.state() != "IDLE");

    setShift(kiosk, "opening");
    QVERIFY(kiosk.waitForIdle());
    QCOMPARE(kiosk.registrar(1).shift, ShiftState::Opened);
}

void ServiceTest::reopensShiftAfterHalfFailedClosing()
{
    Counter kiosk({{"FP2/type", "Scripted"}, {"FiscalSchedule/mode", "OneDevice"}});
    QVERIFY(kiosk.start());
    kiosk.registrar(1).failures[Operations::ShiftClose] = {};
    setShift(kiosk, "closing");
    QVERIFY(kiosk.waitForMessage("Failed to close shift"));
    // The devices now disagree, the first closed and the second having failed to close. The
    // opening has to cope with this mixture and make a sale possible again.
    QCOMPARE(kiosk.registrar(0).shift, ShiftState::Closed);

    setShift(kiosk, "opening");
    QVERIFY(kiosk.waitForIdle() && kiosk.buyByCard());
}

// Covers both ways of delivery, each with and without the kiosk noticing the closed shift before
// it tries to register the receipt.
void ServiceTest::registersReceiptWithNextShift_data()
{
    QTest::addColumn<bool>("isElectronic");
    QTest::addColumn<bool>("isNoticed");
    QTest::newRow("printed, and the kiosk learns of it before") << false << true;
    QTest::newRow("printed") << false << false;
    QTest::newRow("electronic, and the kiosk learns of it before") << true << true;
    QTest::newRow("electronic") << true << false;
}

void ServiceTest::registersReceiptWithNextShift()
{
    QFETCH(bool, isElectronic);
    QFETCH(bool, isNoticed);
    Counter kiosk;
    QVERIFY(kiosk.start() && kiosk.order());
    if (isElectronic) {
        kiosk.customer().set_receiptDeliveryMethod(ReceiptDeliveryType::Email);
        kiosk.customer().set_receiptDeliveryAddress("guest@example.org");
    }

    // Staff close the shift everywhere while the guest pays.
    setShift(kiosk, "closing");
    // During a visit the closing is only noted, not carried out. Waiting for the note makes sure
    // that the news is in before the guest pays.
    QVERIFY(kiosk.waitUntil([&] { return kiosk.machine.model()->sessionToBeClosed(); }));
    kiosk.registrar().shift = ShiftState::Closed;
    if (isNoticed) // the slip's failure makes the kiosk look at the device
        kiosk.registrar().failures[Operations::PrintTextLines] = {};
    kiosk.choose("card");
    // The payment has gone through but the receipt cannot be registered. After the guest has
    // dismissed the error, the postponed closing leaves the kiosk disabled with that receipt still
    // owed.
    QVERIFY(kiosk.dismiss("FISCAL_ERROR") && kiosk.waitFor("DISABLED"));

    setShift(kiosk, "opening");
    QVERIFY(kiosk.waitForIdle());
    // The receipt must go out by one way only: a printed one gives 1 receipt and 0 fiscalize
    // operations, an electronic one 0 and 1.
    QCOMPARE(kiosk.receipts().size(), int(!isElectronic));
    const auto sent = kiosk.registrar().registered(Operations::Fiscalize);
    QCOMPARE(sent.size(), int(isElectronic));
    // The first half keeps sent[0] from being read in the printed case, where the list is empty.
    QVERIFY(!isElectronic || sent[0].receiptDeliveryAddress == "guest@example.org");
    QVERIFY(kiosk.storedOrder(kiosk.session)["fiscalizeStatus"].toBool());
}

// Runs the tests with a QCoreApplication, so there is an event loop for timers and network but no
// need of a display. As the class with Q_OBJECT is defined in a .cpp file, its moc output has to
// be included below.
QTEST_GUILESS_MAIN(ServiceTest)
#include "servicetest.moc"
