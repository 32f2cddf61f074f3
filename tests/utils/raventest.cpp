/*
 * Sends events through Raven to a local EventServer and checks what arrives, how many may wait,
 * which addresses are refused and how a failed upload is reported. Raven::inst() is a single
 * object shared by all tests, so each sending test first points it at its own server with init().
 * Server and tests share one thread: uploads are received only while a test waits in the event
 * loop.
 */
#include "raven.h"
#include "eventserver.h"

#include <QLoggingCategory>
#include <QRegularExpression>
#include <QTest>
#include <QThread>

class RavenTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void limitsWaitingEvents(); // first, while nothing else waits
    void uploadsEvent_data();
    void uploadsEvent();
    void staysOffWithoutFullAddress_data();
    void staysOffWithoutFullAddress();
    void tellsFailureOnceWithoutAddress();
};

void RavenTest::initTestCase()
{
    // Name and version reappear in the uploads, in sentry_client and release, so they must be set
    // before the first event.
    QCoreApplication::setApplicationName("ZET-Core");
    QCoreApplication::setApplicationVersion("0.37.1");
}

void RavenTest::limitsWaitingEvents()
{
    EventServer server;
    QVERIFY(Raven::inst().init(server.address("pub")));

    // Four threads send 50 events each, 200 in all. This thread blocks in wait() meanwhile, so the
    // server answers none and they pile up.
    std::vector<std::unique_ptr<QThread>> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back(QThread::create([] {
            for (int j = 0; j < 50; ++j)
                Raven::inst().send(VeskLogger::Warning, "flood", {});
        }));
        threads.back()->start();
    }
    for (const auto &thread : threads)
        QVERIFY(thread->wait());
    // Of the 200 events 100 are kept; the others are dropped.
    QTRY_COMPARE(server.uploads.size(), 100);

    // All but the last answers were read by now.
    Raven::inst().send(VeskLogger::Warning, "later", {});
    // Dropping must end once answers free places: the next event gets through.
    QTRY_COMPARE(server.uploads.size(), 101);
    QCOMPARE(server.uploads.last().event["message"], QJsonValue("later"));
}

void RavenTest::uploadsEvent_data()
{
    QTest::addColumn<QString>("keys");
    QTest::addColumn<QString>("authentication");

    // Used as a pattern: the time stamp is in seconds, which have ten digits.
    const QString begin = "Sentry sentry_version=7, sentry_client=ZET-Core/0.37.1, sentry_timestamp=\\d{10}, ";
    // Without a secret the field sentry_secret is left out altogether.
    QTest::newRow("public key") << "pub" << begin + "sentry_key=pub";
    QTest::newRow("both keys") << "pub:sec" << begin + "sentry_key=pub, sentry_secret=sec";
}

void RavenTest::uploadsEvent()
{
    QFETCH(QString, keys);
    QFETCH(QString, authentication);

    EventServer server;
    QVERIFY(Raven::inst().init(server.address(keys)));
    // Cyrillic letters and quotes show that the text survives the encoding and the JSON escaping.
    Raven::inst().send(VeskLogger::Error, "Чек \"1\"",
                       QMessageLogContext("core.cpp", 118, "void Core::update()", "zet"));
    // An empty message without a context must be uploaded too.
    Raven::inst().send(VeskLogger::Warning, "", {});
    QTRY_COMPARE(server.uploads.size(), 2);

    EventServer::Upload upload = server.uploads.first();
    // The two uploads may arrive in either order, so the level picks the right one.
    if (upload.event["level"] != "error")
        upload = server.uploads.last();
    // The last part of /events/42 is the project; what precedes it stays in front of
    // /api/42/store/.
    QCOMPARE(upload.request, QByteArray("POST /events/api/42/store/ HTTP/1.1"));
    QVERIFY2(
        QRegularExpression(QRegularExpression::anchoredPattern(authentication)).match(upload.authentication).hasMatch(),
        upload.authentication);

    // Fields that differ on each run are taken out and checked by pattern, so the remaining object
    // can be compared as a whole. That also proves that no other field, such as the file name, is
    // sent.
    const QString id = upload.event.take("event_id").toString();
    QVERIFY2(QRegularExpression("^[0-9a-f]{32}$").match(id).hasMatch(), qPrintable(id));
    const QString time = upload.event.take("timestamp").toString();
    QVERIFY2(QRegularExpression("^\\d{4}-\\d\\d-\\d\\dT\\d\\d:\\d\\d:\\d\\dZ$").match(time).hasMatch(),
             qPrintable(time));
    QVERIFY(qAbs(QDateTime::fromString(time, Qt::ISODate).secsTo(QDateTime::currentDateTime())) < 60);
    const QJsonObject rest{{"platform", "native"},
                           {"level", "error"},
                           {"logger", "zet"},
                           {"message", "Чек \"1\""},
                           {"server_name", QSysInfo::machineHostName()},
                           {"release", "0.37.1"},
                           {"extra", QJsonObject{{"function", "void Core::update()"}, {"line", 118}}}};
    QCOMPARE(upload.event, rest);
}

void RavenTest::staysOffWithoutFullAddress_data()
{
    QTest::addColumn<QString>("address");

    QTest::newRow("nothing") << "";
    QTest::newRow("no key") << "https://events.example/42";
    // Every row lacks one part that an address needs, or has an unsuitable scheme, and init() must
    // refuse it.
    QTest::newRow("no host") << "https://pub@/42";
    QTest::newRow("no project") << "https://pub@events.example/";
    QTest::newRow("other scheme") << "ftp://pub@events.example/42";
    QTest::newRow("no scheme") << "pub@events.example/42";
}

void RavenTest::staysOffWithoutFullAddress()
{
    QFETCH(QString, address);
    QVERIFY(!Raven::inst().init(address));
}

static QStringList lines;

// Passes each log line on to Raven, including those that Raven itself writes. Uploading its own
// failure reports would therefore go on without end.
static void logLikeTheKiosk(QtMsgType, const QMessageLogContext &context, const QString &message)
{
    lines.append(message);
    Raven::inst().send(VeskLogger::Warning, message, context);
}

void RavenTest::tellsFailureOnceWithoutAddress()
{
    // Qt reports status 403 as ContentAccessDenied, the name expected in the log.
    EventServer server("403 Forbidden");
    QVERIFY(Raven::inst().init(server.address("pub:sec")));

    lines.clear();
    const QtMessageHandler handler = qInstallMessageHandler(logLikeTheKiosk);
    qWarning("first");
    // The results are kept in variables because QVERIFY returns at once on failure, and the old
    // message handler must be restored before that.
    const bool told = QTest::qWaitFor([] { return lines.size() == 2; }, 30000);
    // This line is logged but must not be uploaded, since the network code could write it during
    // an upload. The server gets just "first" and "second".
    qCWarning(QLoggingCategory("qt.network.ssl"), "from the upload");
    qWarning("second");
    const bool uploaded = QTest::qWaitFor([&] { return server.uploads.size() == 2; }, 30000);
    qInstallMessageHandler(handler);

    QVERIFY(told && uploaded);
    // The upload of "second" is refused as well, but the failure is told once, and without the
    // address or its keys.
    QCOMPARE(lines,
             QStringList(
                 {"first", "Events do not reach the event server: ContentAccessDenied", "from the upload", "second"}));
    QCOMPARE(server.uploads.first().event["message"], QJsonValue("first"));
    QCOMPARE(server.uploads.last().event["message"], QJsonValue("second"));
}

QTEST_GUILESS_MAIN(RavenTest)
#include "raventest.moc"
