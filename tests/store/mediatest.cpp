/*
 * Has a MediaManager fetch, keep and show media while a small HTTP server inside the test plays
 * the back office. The host notes the path of each request and either answers at once from a
 * prepared table or holds the socket until the test calls answer(). It runs on the test's own
 * event loop, so results are awaited with the QTRY macros, and some of these ask for the picture
 * again on each round until a new attempt starts. Most tests judge by the cache folder, where a
 * whole file or none may be found, and by the list of requests.
 */
#include "fulldisk.h"
#include "httprequest.h"
#include "mediacache.h"
#include "mediamanager.h"
#include "mediasupplier.h"
#include "uprightphotograph.h"

#include <QBuffer>
#include <QDir>
#include <QImageReader>
#include <QQmlEngine>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QtTest>

using MediaInfo::MediaRoleData;
using MediaInfo::MediaType;

/// The back office's host, which answers what and when the test tells it to.
class MediaHost : public QTcpServer
{
    Q_OBJECT

public:
    MediaHost()
    {
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(socket); });
        });
        // Without a port number the system picks a free one, so url() is of use only from here on.
        listen(QHostAddress::LocalHost);
    }

    // This is the address of the link, not of the media: the requests arrive under /api/media, so
    // the manager replaces both the scheme and the path.
    QUrl url() const { return QStringLiteral("ws://127.0.0.1:%1/link").arg(serverPort()); }

    struct Answer {
        QByteArray text; ///< from the status on
        bool close = false; ///< cuts the connection
    };
    // Counts the length from the body, so that the client can tell that it is complete: "three" is
    // sent with Content-Length: 5.
    static Answer whole(const QByteArray &body)
    {
        return {"200 OK\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n" + body};
    }
    // The path must have been requested and not yet answered, because take() gives a null socket
    // otherwise. Tests therefore wait for the request first.
    void answer(const QString &path, const Answer &answer)
    {
        QTcpSocket *socket = m_waiting.take(path);
        socket->write("HTTP/1.1 " + answer.text);
        // Closes only after the written bytes have gone out, so the client gets the partial answer
        // first and then the cut.
        if (answer.close)
            socket->disconnectFromHost();
    }

    // Looked up at each request, so a test can change the answer between two attempts.
    QHash<QString, Answer> answers; ///< that are sent at once, by path
    QStringList requests; ///< their paths

private:
    // A request may arrive in pieces. As long as there is none to take, this leaves, and the next
    // readyRead tries again.
    void read(QTcpSocket *socket)
    {
        const auto request = HttpRequest::takeFrom(*socket);
        if (!request)
            return;
        const QString path = QString::fromLatin1(request->path());
        requests.append(path);
        // Must come before the prepared answer, which finds its socket here. A second request for
        // the same path takes the place of the first.
        m_waiting.insert(path, socket);
        if (answers.contains(path))
            answer(path, answers[path]);
    }

    QHash<QString, QTcpSocket *> m_waiting;
};

/// Pictures and videos from a host that cannot be relied on, kept in the cache and shown to the screens.
class MediaTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    // Only the manager goes here. The host and the folder stay until init() replaces them, so the
    // manager still has both while it shuts down.
    void cleanup() { m_media.reset(); }

    void downloadsFiveAtOnce();
    void keepsNothingBroken_data();
    void keepsNothingBroken();
    void givesUpOnSlowHost_data();
    void givesUpOnSlowHost();
    void endsDuringDownload();
    void staysInItsFolder_data();
    void staysInItsFolder();
    void leavesOthersAlone();
    void tellsWhenItIsEmptied();
    void showsPicture_data();
    void showsPicture();
    void showsUprightPhotograph();
    void cutsOutWithCleanEdge();
    void belongsToTheEngine();

private:
    // Puts the id in as it is, so it suits plain ids only; the film with a space and a percent
    // sign has its path written out.
    static QString path(const QString &id) { return "/api/media/image/" + id; }
    static QByteArray content(const QString &id);
    // Counts whatever lies in the cache except hidden entries, so a half-written file would show
    // up too.
    static QStringList files() { return QDir(MediaCache::folder).entryList(QDir::AllEntries | QDir::NoDotAndDotDot); }

    // Members are destroyed in reverse order: the manager first, then its host, and the folder
    // last.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<MediaHost> m_host;
    std::unique_ptr<MediaManager> m_media;
};

void MediaTest::init()
{
    m_folder = std::make_unique<QTemporaryDir>();
    // Two levels deep, so that a test can put a file beside the cache and still be inside the
    // temporary folder.
    MediaCache::folder = m_folder->filePath("cache/media");
    // The timeouts are static and one test shortens them, so they are set anew each time, far too
    // long to strike by accident.
    MediaRequester::silenceTimeout = 600'000;
    MediaRequester::transferTimeout = 600'000;
    m_host = std::make_unique<MediaHost>();
    m_media = std::make_unique<MediaManager>();
    m_media->setHost(m_host->url());
}

// A missing file and an empty one both give an empty array; files() tells them apart.
QByteArray MediaTest::content(const QString &id)
{
    QFile file(MediaCache::folder + '/' + id);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void MediaTest::downloadsFiveAtOnce()
{
    QList<MediaRoleData> media;
    QStringList paths;
    for (int i = 0; i < 8; ++i) {
        media.append({QString::number(i), MediaType::Image});
        paths.append(path(QString::number(i)));
    }
    // Each picture is asked for twice but must be requested once: the count ends at 8, not 16.
    m_media->reserveMedia(media + media);
    m_media->startRequester();
    QTRY_COMPARE(m_host->requests.size(), 5);
    // Connections need not arrive in the order of the queue. With ids of one digit, sorting gives
    // 0 to 4 again.
    m_host->requests.sort();
    QCOMPARE(m_host->requests, paths.mid(0, 5));

    // One finished download frees one place, and the next in the queue, "5", takes it.
    m_host->answer(path("3"), MediaHost::whole("three"));
    QTRY_COMPARE(m_host->requests.value(5), path("5"));
    QCOMPARE(content("3"), QByteArray("three"));

    // Stopping lets running downloads finish but starts no new ones: the five open answers and "3"
    // make 6 files, and the requests stay at 6.
    m_media->stopRequester();
    for (const char *id : {"0", "1", "2", "4", "5"})
        m_host->answer(path(id), MediaHost::whole(id));
    QTRY_COMPARE(files().size(), 6);
    QCOMPARE(m_host->requests.size(), 6);

    m_media->startRequester();
    QTRY_COMPARE(m_host->requests.size(), 8);
    m_host->answer(path("6"), MediaHost::whole("6"));
    m_host->answer(path("7"), MediaHost::whole("7"));
    QTRY_COMPARE(files().size(), 8);
    m_media->reserveMedia(media); // all there
    // The film is the ninth request, so the eight pictures already there caused none. Its id is
    // encoded for the path: the space as %20 and the percent sign as %25.
    m_media->reserveMedia({"film 100%", MediaType::Video});
    QTRY_COMPARE(m_host->requests.size(), 9);
    QCOMPARE(m_host->requests.last(), QString("/api/media/video/film%20100%25"));
}

void MediaTest::keepsNothingBroken_data()
{
    QTest::addColumn<QByteArray>("answer");
    QTest::addColumn<bool>("close");

    // The text has 14 bytes, so the 404 and 302 answers are complete and only their status speaks
    // against them. The row "half" announces 28 and is cut after 14.
    const QByteArray half = "\r\n\r\nhalf a picture";
    QTest::newRow("404") << "404 Not Found\r\nContent-Length: 14" + half << false;
    QTest::newRow("302") << "302 Found\r\nLocation: /other\r\nContent-Length: 14" + half << false;
    QTest::newRow("204") << QByteArray("204 No Content\r\n\r\n") << false;
    QTest::newRow("empty") << QByteArray("200 OK\r\nContent-Length: 0\r\n\r\n") << false;
    QTest::newRow("half") << "200 OK\r\nContent-Length: 28" + half << true;
    // The closing chunk of length zero is missing, which is the only sign that the body is not
    // whole.
    QTest::newRow("half in pieces") << QByteArray("200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nhalf\r\n") << true;
}

void MediaTest::keepsNothingBroken()
{
    QFETCH(QByteArray, answer);
    QFETCH(bool, close);

    const MediaRoleData picture{"p", MediaType::Image};
    m_host->answers[path("p")] = {answer, close};
    m_media->startRequester();
    QTest::ignoreMessage(QtCriticalMsg, QRegularExpression("^Got error when requesting media \\(p\\): .+"));
    m_media->reserveMedia(picture);
    // A failed picture is not retried by itself, so each round asks again. Asking during a
    // download adds no request, hence a second one shows that the first attempt has ended.
    QTRY_VERIFY((m_media->reserveMedia(picture), m_host->requests.size() > 1));
    QVERIFY(files().isEmpty());

    m_host->answers[path("p")] = MediaHost::whole("picture");
    QTRY_VERIFY((m_media->reserveMedia(picture), content("p") == "picture"));
}

// Each row shortens one timeout and leaves the other long, so only the short one can end the
// download.
void MediaTest::givesUpOnSlowHost_data()
{
    QTest::addColumn<int>("silenceTimeout");
    QTest::addColumn<int>("transferTimeout");

    QTest::newRow("silent") << 100 << 600'000;
    QTest::newRow("a byte now and then") << 600'000 << 100;
}

void MediaTest::givesUpOnSlowHost()
{
    QFETCH(int, silenceTimeout);
    QFETCH(int, transferTimeout);

    MediaRequester::silenceTimeout = silenceTimeout;
    MediaRequester::transferTimeout = transferTimeout;
    // Sends 1 of 500 bytes and keeps the connection open.
    m_host->answers[path("p")] = {"200 OK\r\nContent-Length: 500\r\n\r\nx"};
    m_media->startRequester();
    QTest::ignoreMessage(QtCriticalMsg, "Got error when requesting media (p): Operation canceled");
    QTRY_VERIFY((m_media->reserveMedia({"p", MediaType::Image}), m_host->requests.size() == 2));
    QVERIFY(files().isEmpty());
}

void MediaTest::endsDuringDownload()
{
    m_media->startRequester();
    m_media->reserveMedia({"p", MediaType::Image});
    QTRY_COMPARE(m_host->requests.size(), 1);
    // The manager goes while its download is open. Events still queued are delivered afterwards
    // and must not reach anything destroyed or write a file.
    m_media.reset();
    QCoreApplication::processEvents();
    QVERIFY(files().isEmpty());
}

void MediaTest::staysInItsFolder_data()
{
    QTest::addColumn<QString>("id");

    QTest::newRow("empty") << QString();
    QTest::newRow("folder") << QString(".");
    QTest::newRow("parent") << QString("..");
    QTest::newRow("neighbour") << QString("../secret");
    QTest::newRow("absolute") << QString("/etc/hostname");
    // C functions end a file name at the null character, so this id would pass as a .png and open
    // "secret".
    QTest::newRow("cut short") << QString("secret") + QChar(QChar::Null) + QString(".png");
}

void MediaTest::staysInItsFolder()
{
    QFETCH(QString, id);

    // A real picture where "../secret" leads from the cache. It has to be refused although it
    // could be read, and has to be intact at the end.
    QImage(10, 10, QImage::Format_RGB32).save(m_folder->filePath("cache/secret"), "png");
    const QRegularExpression message("^Media id is no file name: ");
    m_media->startRequester();
    // An announcement covers one message, so it is repeated for each of the three ways in:
    // reserving, storing and showing.
    QTest::ignoreMessage(QtCriticalMsg, message);
    m_media->reserveMedia({id, MediaType::Image});
    QTest::ignoreMessage(QtCriticalMsg, message);
    m_media->storeMedia({id, MediaType::Image}, "AAAA");
    QTest::ignoreMessage(QtCriticalMsg, message);
    QVERIFY(m_media->supplier()->requestImage(id, nullptr, {}).isNull());

    // A good id after the bad one. As the only request, it shows that the bad id was not sent and
    // did not block the queue.
    m_media->reserveMedia({"next", MediaType::Image});
    QTRY_COMPARE(m_host->requests, QStringList{path("next")});
    QVERIFY(files().isEmpty());
    QVERIFY(!QImage(m_folder->filePath("cache/secret")).isNull());
}

void MediaTest::leavesOthersAlone()
{
    m_media->startRequester();
    m_media->reserveMedia({MediaInfo::defaultImageRole, MediaType::Image});
    QTest::ignoreMessage(QtWarningMsg, "Unknown MediaType: Invalid, will not reserve");
    m_media->reserveMedia({"p", MediaType::Invalid});
    m_media->storeMedia({"p", MediaType::Image}, QByteArray("old").toBase64());
    // Opened before the picture is stored again. It keeps reading the old contents only if a new
    // file takes the place of the old one.
    QFile former(MediaCache::filePath("p"));
    QVERIFY(former.open(QIODevice::ReadOnly));
    m_media->storeMedia({"p", MediaType::Image}, QByteArray("new").toBase64());
    QCOMPARE(content("p"), QByteArray("new"));
    QCOMPARE(former.readAll(), QByteArray("old")); // replaced, not overwritten
    m_media->reserveMedia({"p", MediaType::Image});
    m_media->storeMedia({"next", MediaType::Image}, {}); // an empty file is no picture
    m_media->reserveMedia({"next", MediaType::Image});
    QTRY_COMPARE(m_host->requests, QStringList{path("next")});

    QVERIFY(QDir(MediaCache::folder).removeRecursively()); // as staff do to make room
    // The folder has to be made again for this to succeed.
    QVERIFY(m_media->storeMedia({"p", MediaType::Image}, "AAAA"));
    const FullDisk disk;
    QTest::ignoreMessage(QtCriticalMsg, qPrintable("Could not save cached media: " + MediaCache::folder + "/p"));
    QVERIFY(!m_media->storeMedia({"p", MediaType::Image}, "BBBB"));
    // A failed save must leave the former picture whole.
    QCOMPARE(content("p").toBase64(), QByteArray("AAAA"));
}

void MediaTest::tellsWhenItIsEmptied()
{
    const QString substitute = MediaInfo::defaultImageRole;
    QVERIFY(m_media->storeMedia({substitute}, "AAAA"));
    {
        const FullDisk disk; // as a kiosk finds it that is started again; the former picture stays
        QTest::ignoreMessage(QtCriticalMsg,
                             qPrintable("Could not save cached media: " + MediaCache::filePath(substitute)));
        QVERIFY(!m_media->storeMedia({substitute}, "BBBB"));
    }
    // Starts after the stores, so only the removal counts. Nothing calls the manager in between:
    // it has to notice the loss by itself.
    QSignalSpy emptied(m_media.get(), &MediaManager::emptied);
    QVERIFY(QDir(MediaCache::folder).removeRecursively());
    QTRY_COMPARE(emptied.count(), 1);
}

void MediaTest::showsPicture_data()
{
    QTest::addColumn<QSize>("requested");
    QTest::addColumn<QSize>("shown");

    // The picture has 1000 x 500 pixels. A box of 200 x 200 keeps its proportions and gives 200 x
    // 100, while a box with a side of 0 counts as none.
    QTest::newRow("fitted") << QSize(200, 200) << QSize(200, 100);
    QTest::newRow("one side") << QSize(200, 0) << QSize(1000, 500);
    QTest::newRow("as it is") << QSize() << QSize(1000, 500);
}

void MediaTest::showsPicture()
{
    QFETCH(QSize, requested);
    QFETCH(QSize, shown);

    QBuffer picture;
    // A JPEG under an id that ends in .png: the contents must decide on the format, not the name.
    QVERIFY(QImage(1000, 500, QImage::Format_RGB32).save(&picture, "jpg"));
    m_media->storeMedia({"photo.png", MediaType::Image}, picture.data().toBase64());
    QSize size;
    QCOMPARE(m_media->supplier()->requestImage("photo.png", &size, requested).size(), shown);
    // Reports the size of the stored picture, not of the scaled one.
    QCOMPARE(size, QSize(1000, 500));

    m_media->storeMedia({"film", MediaType::Video}, QByteArray("no picture").toBase64());
    QVERIFY(m_media->supplier()->requestImage("film", &size, requested).isNull());
    // A recognizable value, to show that a missing picture leaves the size untouched.
    size = {1, 2};
    QTest::ignoreMessage(QtCriticalMsg, qPrintable("Could not load cached media: " + MediaCache::folder + "/none"));
    QVERIFY(m_media->supplier()->requestImage("none", &size, requested).isNull());
    QCOMPARE(size, QSize(1, 2));
}

void MediaTest::showsUprightPhotograph()
{
    m_media->storeMedia({"p", MediaType::Image}, uprightPhotograph().toBase64());
    for (const QSize &requested : {QSize(), QSize(200, 200)}) {
        QSize size;
        const QImage shown = m_media->supplier()->requestImage("p", &size, requested);
        // Both sizes are those of the picture as it is shown, taller than wide: 500 x 1000 in full
        // and 100 x 200 when fitted into 200 x 200. The red spot near the top tells that it is the
        // right way up.
        QCOMPARE(size, QSize(500, 1000));
        QCOMPARE(shown.size(), requested.isValid() ? QSize(100, 200) : size);
        QVERIFY(shown.pixelColor(50, 20).red() > 200);
    }
}

void MediaTest::cutsOutWithCleanEdge()
{
    QImage disc(1000, 1000, QImage::Format_ARGB32);
    // Scaling that mixes these hidden black pixels with the white disc would leave a grey rim.
    disc.fill(Qt::transparent); // which is black
    QPainter painter(&disc);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::white);
    painter.setPen(Qt::NoPen);
    painter.drawEllipse(100, 100, 800, 800);
    painter.end();
    const QString path = m_folder->filePath("disc.png");
    QVERIFY(disc.save(path));
    QFile file(path);
    QVERIFY(file.open(QIODevice::ReadOnly));
    m_media->storeMedia({"disc", MediaType::Image}, file.readAll().toBase64());

    QImageReader themePicture(path); // as the screens read it
    themePicture.setScaledSize({100, 100});
    for (const QImage &shown : {m_media->supplier()->requestImage("disc", nullptr, {100, 100}), themePicture.read()}) {
        QCOMPARE(shown.size(), QSize(100, 100));
        QCOMPARE(shown.pixelColor(0, 0).alpha(), 0);
        // Walks over the pixels row by row: i = 250 is x 50, y 2. Each must be almost transparent
        // or almost white; a darker one that can be seen belongs to a rim.
        for (int i = 0; i < 100 * 100; ++i) {
            const QColor color = shown.pixelColor(i % 100, i / 100);
            QVERIFY2(color.alpha() < 32 || color.value() > 240, qPrintable(color.name(QColor::HexArgb)));
        }
    }
}

void MediaTest::belongsToTheEngine()
{
    auto engine = std::make_unique<QQmlEngine>();
    const QPointer<MediaSupplier> supplier = m_media->supplier();
    // The engine takes ownership of the provider and deletes it. The manager outlives it here and
    // must not delete it again in cleanup().
    engine->addImageProvider("media", supplier);
    engine.reset();
    QVERIFY(!supplier);
}

QTEST_GUILESS_MAIN(MediaTest)
#include "mediatest.moc"
