/*
 * Runs the whole kiosk with a real window for tests. The constructor fills the kiosk's folder with
 * demo files and installs a message handler that turns QML warnings into test failures. open()
 * then creates the screens and the guest who acts on them, so it must come before whatever uses
 * either. The waiting methods leave it to the guest to wait for a condition.
 */
#include "shownkiosk.h"

#include "commands.h"
#include "mediacache.h"

#include <QQmlComponent>
#include <QQuickWindow>
#include <QtTest>

// A message handler is a plain function without an object, so the one to pass messages on to is
// kept here.
static QtMessageHandler testsHandler = nullptr;

/// What the kiosk reports in its own categories may be just what a test is about.
static void failOnQmlWarning(QtMsgType type, const QMessageLogContext &context, const QString &message)
{
    const bool isOwn = QByteArray(context.category).startsWith("zet.");
    // The engine's warnings are known by their text or source file: one that names "Page.qml:12"
    // fails the test, while other messages go to the previous handler.
    const bool isFromQml = message.contains(QLatin1String(".qml")) || message.contains(QLatin1String("QQuick"))
        || message.contains(QLatin1String("QQml")) || QByteArray(context.file).endsWith(".qml");
    if (type == QtDebugMsg || type == QtInfoMsg || isOwn || !isFromQml)
        testsHandler(type, context, message);
    else
        QTest::qFail(qUtf8Printable(message), context.file ? context.file : __FILE__, context.line);
}

static void copyFolder(const QDir &source, const QDir &target)
{
    QDirIterator files(source.path(), QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QString copy = target.filePath(source.relativeFilePath(files.next()));
        // QFile::copy() creates no folders, and it does not overwrite a file that is there.
        QDir().mkpath(QFileInfo(copy).path());
        QFile::copy(files.filePath(), copy);
    }
}

ShownKiosk::ShownKiosk(const QVariantMap &settings, const QString &layout)
    : WholeKiosk(settings, layout)
{
    // Frames are drawn in the thread that also runs the test, so that the animations follow the guest's clock.
    qputenv("QSG_RENDER_LOOP", "basic");
    QLoggingCategory::setFilterRules(QStringLiteral("*.debug=false\n*.info=false"));
    testsHandler = qInstallMessageHandler(failOnQmlWarning);

    confirmsTheme = false;
    Screens::chartStartDelay = 0;
    Translator::folder = QStringLiteral(LANGUAGES_FOLDER);
    backOffice.answers.loyaltyProvider = QStringLiteral("IikoCard");
    // Copies, so that removeThemeFolder() leaves the demo's own pictures alone.
    copyFolder(QDir(DEMO_FOLDER "/img"), folder.filePath("img"));
    QFile::copy(DEMO_FOLDER "/content.json", folder.filePath("content.json"));
}

ShownKiosk::~ShownKiosk()
{
    // The guest works on the window of the screens, so it goes first. The handler is put back
    // last, so that warnings while the screens are torn down still count.
    m_guest.reset();
    m_screens.reset();
    qInstallMessageHandler(testsHandler);
}

void ShownKiosk::removeThemeFolder()
{
    QDir(folder.filePath("img")).removeRecursively();
}

Guest &ShownKiosk::open()
{
    // Without scale factors, so that they follow the screen.
    QFile theme(folder.filePath("visualconfig.json"));
    // Takes the theme as the back office has it now, so a test must change it before open().
    if (theme.open(QIODevice::WriteOnly))
        theme.write(QJsonDocument(backOffice.answers.theme).toJson());
    theme.close();

    m_screens = std::make_unique<Screens>(core());
    if (!m_screens->window() || !QTest::qWaitForWindowExposed(m_screens->window(), 60000))
        qFatal("The window does not come up");
    m_guest = std::make_unique<Guest>(m_screens->window());
    // Lets a look be repeated in Russian. Does nothing unless English is active, and ends with the
    // default language.
    m_guest->inRussian = [this](const std::function<void()> &look) {
        TranslationManager *languages = core().translationManager();
        const Translator *english = languages->translations()->get(QStringLiteral("en"));
        if (!english || !english->isActive())
            return;
        languages->setTranslation(QStringLiteral("ru"));
        look();
        languages->setDefaultTranslator();
    };
    return *m_guest;
}

Guest &ShownKiosk::openForGuest(const Guest::Place &place)
{
    open();
    awaitIdle(place);
    // Photographs are to show the menu's pictures, which are still being downloaded.
    const auto pictures = [] { return QDir(MediaCache::folder).count(); };
    // Ends when two counts, two seconds apart, agree: 12, 30, 30 takes two waits. Without
    // ZET_SHOTS there is no wait.
    for (uint count = 0; qEnvironmentVariableIsSet("ZET_SHOTS") && count != pictures();) {
        count = pictures();
        QTest::qWait(2000);
    }
    return *m_guest;
}

void ShownKiosk::awaitIdle(const Guest::Place &place)
{
    m_guest->waits(
        QStringLiteral("the kiosk to be idle"), [this] { return isReadyForGuest(); }, place);
}

void ShownKiosk::tell(const QString &order)
{
    // QVERIFY2 leaves only this method, so the test goes on after a failure; later orders are then
    // skipped.
    if (!QTest::currentTestFailed())
        QVERIFY2(Commands(backOffice).run(order), qUtf8Printable(order));
}

QQuickItem *ShownKiosk::create(const QByteArray &qml)
{
    auto *loader = m_screens->window()->findChild<QQuickItem *>(QStringLiteral("themeLoader"));
    QQmlComponent component(m_screens->engine());
    // The made-up name ends in ".qml", so that warnings from this code are recognized by
    // failOnQmlWarning().
    component.setData(qml, QUrl(QStringLiteral("qrc:/test.qml")));
    // Created in two steps, so that the item has its parents before its bindings are first
    // evaluated. The loader's context lets it use the names that the theme sees.
    auto *item = qobject_cast<QQuickItem *>(component.beginCreate(qmlContext(loader)));
    if (!item)
        qFatal("%s", qUtf8Printable(component.errorString()));
    item->setParent(loader);
    item->setParentItem(loader);
    component.completeCreate();
    return item;
}

QStringList ShownKiosk::lines()
{
    QStringList lines;
    for (const Good *good : basket())
        lines.append(QStringLiteral("%1 %2").arg(good->amount()).arg(good->defaultName()));
    return lines;
}

void ShownKiosk::awaitLines(const QStringList &expected, const Guest::Place &place)
{
    // The basket is printed only if this very wait has failed, not for an earlier failure. The
    // order of the lines matters too.
    const bool hadFailed = QTest::currentTestFailed();
    m_guest->waits(
        "the lines " + expected.join(", "), [&] { return lines() == expected; }, place);
    if (QTest::currentTestFailed() && !hadFailed)
        qWarning() << "The basket holds" << lines();
}
