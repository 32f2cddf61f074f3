// How fast each theme is, as ratios within one run. It needs a screen:
//
//     tests/onscreen 1080x1920 build/release/tests/screens/screensbenchmark
//
// Times are the processor's, so that other programs on the machine matter little.

#include "mediacache.h"
#include "shownkiosk.h"

#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QtTest>

#include <ctime>

/// What a guest touches in a theme, in the menu that `menuOf()` makes.
struct Way {
    // Tapped one after the other, from the idle screen until the menu is open.
    QStringList toMenu;
    QString category; ///< %1 is its name
    QString dish; ///< %1 is its name
    // A list because some themes add a dish at one touch and others need a second one on the
    // dish's page.
    QStringList adding; ///< %1 is the dish's name
    // How many times the cost of a plain grid's frame a frame of the menu may take.
    double scrollLimit = 2;
};

// The keys are the names of the layouts. They also become the rows of each benchmark, so a new
// theme needs only an entry here.
static const QMap<QString, Way> ways = {
    {"basic", {{"Here"}, "menuPage/category:%1", "menuPage/good:%1", {"menuPage/good:%1/Add"}}},
    {"lumet", {{"Tap to start"}, "category:%1", "menuView/good:%1", {"menuView/good:%1"}, 4}},
    {"quelm", {{"Заказать*"}, "category:%1", "menuPage/good:%1", {"menuPage/good:%1/quickAddButton"}}},
    {"tavrin", {{"Here"}, "category:%1", "menuPage/good:%1", {"menuPage/good:%1", "productPage/Add"}}},
};

// Must stay eight names, as the grid in `scrolling()` picks one with `index % 8`.
static const QStringList pictures = {"burger", "pizza", "fries", "cola", "caesar", "cheesecake", "tea", "nuggets"};
// An odd number, so that the median is one of the measured values: the fourth of seven.
static const int repeats = 7;

static double milliseconds(clockid_t clock)
{
    // Seconds and nanoseconds are joined into milliseconds: 2 s and 500,000,000 ns give 2500.
    timespec time;
    clock_gettime(clock, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

static double median(QList<double> values)
{
    // Sorts its own copy, so the caller's list keeps its order. An empty list gives 0.
    std::sort(values.begin(), values.end());
    return values.value(values.size() / 2);
}

static void report(const char *what, double time, double beside, double limit)
{
    // Prints the ratio of the two times next to its limit, which is there for the reader and does
    // not fail the run.
    std::printf("%-7s %-34s %7.1f ms beside %7.1f ms: %5.2f (at most %g)\n", QTest::currentDataTag(), what, time,
                beside, time / beside, limit);
}

static void drawFrame(QQuickWindow *window)
{
    // The spy comes before the request, so that the frame cannot be missed. `update()` brings a
    // frame even if nothing has changed, which gives each measurement a definite end.
    QSignalSpy frame(window, &QQuickWindow::frameSwapped);
    window->update();
    frame.wait(60000);
}

static QQuickWindow *load(QQmlApplicationEngine &engine, const QByteArray &content)
{
    // The content goes inside the braces of the window and must not close them itself. The engine
    // owns the window, so it has to live as long as the window is used.
    engine.loadData("import QtQuick 2.15; import QtQuick.Window 2.15\n"
                    "Window { visible: true; width: Screen.width; height: Screen.height\n"
                    + content + "}");
    return qobject_cast<QQuickWindow *>(engine.rootObjects().value(0));
}

/// Five categories of dishes with nothing to choose.
static QJsonObject menuOf(int dishCount, const DemoMenu &demo)
{
    const int categoryCount = 5;
    QJsonArray products, dishes, groups;
    for (int category = 0; category < categoryCount; ++category) {
        QJsonArray goods;
        // The count should be a multiple of five, as the division drops the rest: 3000 dishes make
        // 600 in each category, 100 make 20.
        for (int i = 0; i < dishCount / categoryCount; ++i) {
            const QString name = QStringLiteral("Dish %1.%2").arg(category).arg(i);
            QJsonObject product = demo.product("juice"), dish = demo.dish("juice");
            // The name serves as the id too, so the benchmarks can work out a dish's path: "Dish
            // 1.1" is the second dish of the second category.
            product["id"] = product["name"] = dish["id"] = name;
            product["media"] = QJsonObject{{"defaultImage", pictures[i % pictures.size()]}};
            products.append(product);
            dishes.append(dish);
            goods.append(QJsonObject{{"id", name}, {"order", i}});
        }
        QJsonObject group = demo.directory()["groups"][1].toObject();
        group["id"] = group["name"] = QStringLiteral("Category %1").arg(category);
        group["menuIndex"] = category;
        group["childGoods"] = goods;
        groups.append(group);
    }
    return {{"tagsList", QJsonArray()},     {"products", products}, {"dishes", dishes},
            {"dishPackages", QJsonArray()}, {"groups", groups},     {"promoDish", QJsonValue()}};
}

/// A kiosk with such a menu, and a guest in front of it.
class Bench
{
public:
    Bench(const QString &layout, int dishCount)
        : way(ways[layout])
        , kiosk({{"Menu/quickAddMode", "Simple"}}, layout)
    {
        // The menu has to be in place before the kiosk opens, since the screens are built from it.
        QFile file(kiosk.folder.filePath("menu.json"));
        file.open(QIODevice::WriteOnly);
        file.write(QJsonDocument(menuOf(dishCount, kiosk.backOffice.answers.menu)).toJson());
        // Closing writes out what is still buffered, before `load()` reads the file by its name.
        file.close();
        kiosk.backOffice.answers.menu.load(file.fileName());
        QFile::remove(kiosk.folder.filePath("content.json"));
        guest = &kiosk.openForGuest();
        // Pictures still being fetched would otherwise add their cost to the first touches.
        guest->waits("the pictures", [] {
            return std::all_of(pictures.begin(), pictures.end(),
                               [](const QString &id) { return QFile::exists(MediaCache::filePath(id)); });
        });
        settle();
    }

    QQuickWindow *window() { return kiosk.screens().window(); }

    /// A second in ten frames, so that whatever a touch set off is over, and always at the same cost.
    void settle()
    {
        // The waiting lets timers and animations run on, while the fixed number of frames keeps
        // the share of drawing equal in each measurement.
        for (int frame = 0; frame < 10; ++frame) {
            guest->lingers(100);
            drawFrame(window());
        }
    }

    /// What the touches and all that follows from them cost the screens' thread.
    double cost(const QStringList &paths)
    {
        double total = 0;
        for (const QString &path : paths) {
            // Waiting for the item and finding it happen before the clock is read, so only the
            // touch and what follows from it are counted.
            guest->sees(path);
            const QQuickItem *item = guest->find(path);
            // An item that is not found ends the sum with 0. The failed test then tells
            // `largeMenu()` not to report it.
            if (!item)
                return 0;
            // Counts only this thread's work. Drawing is included because `main()` chooses a
            // render loop that draws on this thread, and time spent waiting costs nothing.
            const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
            guest->touch(item->mapToScene(item->boundingRect().center()));
            settle();
            total += milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
        }
        return total;
    }

    // Declared before the kiosk, in the order in which the constructor fills them. `guest` points
    // to what the kiosk handed out and must not be used after it.
    const Way way;
    ShownKiosk kiosk;
    Guest *guest = nullptr;
};

class ScreensBenchmark : public QObject
{
    Q_OBJECT

private slots:
    void start_data() { addThemes(); }
    void start();
    void scrolling_data() { addThemes(); }
    void scrolling();
    void largeMenu_data() { addThemes(); }
    void largeMenu();
    void rest_data() { addThemes(); }
    void rest();

private:
    static void addThemes()
    {
        QTest::addColumn<QString>("layout");
        for (auto way = ways.begin(); way != ways.end(); ++way)
            QTest::newRow(qPrintable(way.key())) << way.key();
    }
};

/// Runs in a process of its own, and prints the time from its start to its first frame.
static void printStartTime(const QString &layout)
{
    // A name that is no theme, such as "picture", measures the baseline: a window with a single
    // image, counted from the start of the process.
    if (!ways.contains(layout)) {
        QQmlApplicationEngine engine;
        drawFrame(load(engine, "Image { anchors.fill: parent; source: 'file:" DEMO_FOLDER "/img/background.png' }"));
        std::printf("%f\n", milliseconds(CLOCK_PROCESS_CPUTIME_ID));
        return;
    }
    const double before = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    ShownKiosk kiosk({}, layout);
    // Setting up the demo kiosk is no part of a theme's start, so its share is taken off: 900 ms
    // in all with 200 ms of preparation are printed as 700.
    const double preparation = milliseconds(CLOCK_PROCESS_CPUTIME_ID) - before;
    Screens::chartStartDelay = 60000;
    const Screens screens(kiosk.core());
    drawFrame(screens.window());
    std::printf("%f\n", milliseconds(CLOCK_PROCESS_CPUTIME_ID) - preparation);
}

static double startTime(const QString &layout)
{
    QList<double> times;
    // A new process for each value, because a second start within one process would find types and
    // pictures already loaded.
    for (int i = 0; i < repeats; ++i) {
        QProcess process;
        process.start(QCoreApplication::applicationFilePath(), {"--start", layout});
        process.waitForFinished(-1);
        // Reads the one number that `printStartTime()` prints. A line that is no number counts as
        // 0.
        times.append(process.readLine().trimmed().toDouble());
    }
    return median(times);
}

void ScreensBenchmark::start()
{
    QFETCH(QString, layout);
    report("start to first frame", startTime(layout), startTime("picture"), 3);
}

/// The view around the item that can be moved up and down.
static QQuickItem *scrollingViewOf(QQuickItem *item)
{
    // A dish may sit in several nested views. One whose content is no higher than itself cannot
    // scroll up and down, so the search goes on outwards and ends with null if no parent fits.
    while (item && !(item->inherits("QQuickFlickable") && item->property("contentHeight").toReal() > item->height()))
        item = item->parentItem();
    return item;
}

static double frameTime(QQuickItem *view)
{
    const int frames = 120;
    // Takes the time of the whole process, unlike `cost()`, so work in other threads, such as
    // loading pictures, counts too.
    const double start = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    for (int frame = 0; frame < frames; ++frame) {
        // Moves the view directly by 25 pixels per frame, 3000 in all, so each run covers the same
        // distance whatever a flick would do.
        view->setProperty("contentY", view->property("contentY").toReal() + 25);
        drawFrame(view->window());
    }
    return (milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / frames;
}

void ScreensBenchmark::scrolling()
{
    QFETCH(QString, layout);
    Bench bench(layout, 3000);
    bench.cost(bench.way.toMenu);
    // Any dish of the first category leads to the view to be scrolled, as the search climbs from
    // it through its parents.
    QQuickItem *menu = scrollingViewOf(bench.guest->find(bench.way.dish.arg("Dish 0.1")));
    QVERIFY(menu);
    const double time = frameTime(menu);

    // Hidden, the theme draws no more frames whose cost would be added to the grid's.
    bench.window()->hide();
    QQmlApplicationEngine engine;
    const QByteArray files = "['" + pictures.join("', '").toUtf8() + "']";
    QQuickWindow *window = load(engine,
                                "GridView { anchors.fill: parent; cellWidth: 270; cellHeight: 270; model: 600\n"
                                "delegate: Image { asynchronous: true; sourceSize: Qt.size(260, 260)\n"
                                "source: 'file:"
                                    + MediaCache::folder.toUtf8() + "/' + " + files + "[index % 8] } }");
    // The grid is the only item written into the window, so it is the first child of its content.
    QQuickItem *grid = window->contentItem()->childItems().first();
    frameTime(grid); // its pictures load meanwhile
    // The second pass goes on where the first stopped, at 3000. On a screen 1080 wide the grid has
    // four columns and 150 rows of 270, so its end is far away.
    report("a frame while the menu scrolls", time, frameTime(grid), bench.way.scrollLimit);
}

struct Costs {
    // One value for each repeat, later reduced to the median.
    QList<double> opening, changing, adding;
};

static Costs costsWith(const QString &layout, int dishCount)
{
    Bench bench(layout, dishCount);
    Costs costs;
    for (int i = 0; i < repeats; ++i) {
        // Each round starts on the idle screen, and the three steps build on each other: "Dish
        // 1.1" can only be touched after "Category 1" has been opened.
        costs.opening << bench.cost(bench.way.toMenu);
        costs.changing << bench.cost({bench.way.category.arg("Category 1")});
        // `replaceInStrings()` changes the list it is called on, so it works on a copy and leaves
        // the `%1` for the next round.
        costs.adding << bench.cost(QStringList(bench.way.adding).replaceInStrings("%1", "Dish 1.1"));
        bench.kiosk.awaitLines({"1 Dish 1.1"});
        bench.kiosk.machine.submitEvent("TO_IDLE");
        bench.kiosk.awaitIdle();
        // Lets the way back to the idle screen finish, so that it does not count as part of the
        // next opening.
        bench.settle();
    }
    return costs;
}

void ScreensBenchmark::largeMenu()
{
    QFETCH(QString, layout);
    // The small kiosk is measured and gone before the large one is built, so the two never run
    // side by side.
    const Costs small = costsWith(layout, 100), large = costsWith(layout, 3000);
    // Costs from a failed visit may be 0 and would make the ratios meaningless.
    if (QTest::currentTestFailed())
        return;
    // Thirty times as many dishes may cost at most 1.3 times as much, so work that grows with the
    // whole menu shows up here.
    report("opening the menu of 3,000 dishes", median(large.opening), median(small.opening), 1.3);
    report("changing the category", median(large.changing), median(small.changing), 1.3);
    report("adding a dish", median(large.adding), median(small.adding), 1.3);
}

void ScreensBenchmark::rest()
{
    QFETCH(QString, layout);
    Bench bench(layout, 100);
    const auto reportFrames = [&](const char *where) {
        // Gives the animations time to end. The spy is created only afterwards and counts the
        // frames of the next three seconds alone.
        QTest::qWait(3000);
        const QSignalSpy frames(bench.window(), &QQuickWindow::frameSwapped);
        QTest::qWait(3000);
        std::printf("%-7s %d frames in 3 s %s (none while nothing moves)\n", qPrintable(layout), frames.count(), where);
    };
    reportFrames("on the idle screen");
    bench.cost(bench.way.toMenu);
    bench.cost({bench.way.dish.arg("Dish 0.1")});
    reportFrames("after a tap on a dish");
}

int main(int argc, char *argv[])
{
    // Must be set before the first window is created. The basic loop draws on the main thread,
    // which is what lets the thread's clock in `cost()` see the drawing.
    qputenv("QSG_RENDER_LOOP", "basic");
    const QGuiApplication application(argc, argv);
    // The branch for the processes that `startTime()` starts. It comes before `qExec()`, which
    // would not know the argument.
    if (argc == 3 && qstrcmp(argv[1], "--start") == 0) {
        printStartTime(argv[2]);
        return 0;
    }
    ScreensBenchmark benchmark;
    return QTest::qExec(&benchmark, argc, argv);
}

#include "screensbenchmark.moc"
