/*
 * Puts Article objects into ObjectListModel and checks what views, signal handlers and other lists
 * see as rows come, change and go. The model takes plain pointers: an item without a parent
 * becomes its child and is deleted later once its last row is gone, while an item with a parent
 * stays with that parent. Hence some tests deliver the deferred deletions by hand before they
 * look. Other tests delete or remove items from outside or in the middle of a signal, where stale
 * pointers would show up.
 */
#include "objectlistmodel.h"
#include "qmlproperty.h"

#include <QPointer>
#include <QQmlContext>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QSignalSpy>
#include <QTest>

// The uuid is fixed for life and serves as the key for lookups; the title can change and announces
// it, which the model has to pass on.
class Article : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QString uuid READ uuid CONSTANT)
    QML_READONLY_AUTO_PROPERTY(QString, title)

public:
    explicit Article(const QString &uuid, const QString &title = {}, QObject *parent = nullptr)
        : QObject(parent)
        , m_uuid(uuid)
    {
        m_title = title;
    }

    QString uuid() const { return m_uuid; }

private:
    QString m_uuid;
};

class ObjectListModelTest : public QObject
{
    Q_OBJECT

private slots:
    void listViewFollowsEveryChange();
    void countsAndTellsInOrder();
    void ownsOnlyWhatHasNoOwner();
    void forgetsDestroyedItems();
    void keepsItemUntilItsLastRowGoes();
    void findsNewestItemOfUid();
    void cutsConnectionsOfRemovedItem();
    void losesItemWhileItChanges();
    void ignoresWhatDoesNotFit();
    void growsLinearly();
    void handsOutNoItemThatAnotherListLoses();
};

using Articles = ObjectListModel<Article>;

// Reads the texts from the delegates, not from the model, so it shows what the view has really
// taken in. A row without a delegate becomes "(missing)" and makes the comparison fail instead of
// crashing.
static QStringList shownTitles(QQuickItem *list)
{
    QStringList titles;
    for (int row = 0; row < list->property("count").toInt(); ++row) {
        QQuickItem *delegate = nullptr;
        QMetaObject::invokeMethod(list, "itemAtIndex", Q_RETURN_ARG(QQuickItem *, delegate), Q_ARG(int, row));
        titles.append(delegate ? delegate->property("label").toString() : QStringLiteral("(missing)"));
    }
    return titles;
}

void ObjectListModelTest::listViewFollowsEveryChange()
{
    // Declared before the view and so destroyed after it; the view's context holds just a pointer.
    Articles model(nullptr, "title", "uuid");
    QQuickView view;
    QStringList warnings;
    // Gathers errors from the QML bindings, such as a delegate reading an item that is already
    // gone. The test ends by expecting none.
    connect(view.engine(), &QQmlEngine::warnings, this, [&](const QList<QQmlError> &errors) {
        for (const QQmlError &error : errors)
            warnings.append(error.toString());
    });
    view.rootContext()->setContextProperty("articles", &model);
    QQmlComponent component(view.engine());
    // The label joins a role and a property of the object itself, so "Tea1" proves both ways of
    // access. Rows 10 high in a list of 400 all fit, so each gets a delegate.
    component.setData("import QtQuick 2.15\n"
                      "ListView { width: 200; height: 400; model: articles\n"
                      "delegate: Item { width: 200; height: 10; property string label: title + qtObject.uuid } }",
                      QUrl());
    auto *list = qobject_cast<QQuickItem *>(component.create());
    QVERIFY2(list, qPrintable(component.errorString()));
    view.setContent(QUrl(), &component, list);
    view.show();
    QVERIFY(QTest::qWaitForWindowExposed(&view));

    auto *tea = new Article("1", "Tea");
    auto *soup = new Article("2", "Soup");
    auto *cake = new Article("3", "Cake");
    model.append(QList<Article *>{tea, soup});
    model.prepend(cake);
    // The view may lay out its rows in a later turn of the event loop, hence the retrying
    // comparison.
    QTRY_COMPARE(shownTitles(list), QStringList({"Cake3", "Tea1", "Soup2"}));

    // No model method is called here: the change must reach the view through the item's own
    // signal.
    soup->update_title("Borscht");
    QTRY_COMPARE(shownTitles(list), QStringList({"Cake3", "Tea1", "Borscht2"}));

    // The second number is the row where the item ends up: Cake goes from row 0 to row 2, the
    // last.
    model.move(0, 2);
    QTRY_COMPARE(shownTitles(list), QStringList({"Tea1", "Borscht2", "Cake3"}));

    delete soup;
    QTRY_COMPARE(shownTitles(list), QStringList({"Tea1", "Cake3"}));

    model.remove(tea);
    QTRY_COMPARE(shownTitles(list), QStringList({"Cake3"}));

    model.clear();
    QTRY_COMPARE(shownTitles(list), QStringList());
    QCOMPARE(warnings, QStringList());
}

void ObjectListModelTest::countsAndTellsInOrder()
{
    Articles model;
    QStringList events;
    // All four signals write into one list, so their order among each other is checked too.
    connect(&model, &QAbstractItemModel::rowsInserted, this,
            [&](const QModelIndex &, int first, int last) { events << QString("in %1-%2").arg(first).arg(last); });
    connect(&model, &QAbstractItemModel::rowsRemoved, this,
            [&](const QModelIndex &, int first, int last) { events << QString("out %1-%2").arg(first).arg(last); });
    connect(&model, &Articles::countChanged, this, [&] { events << QString("count %1").arg(model.count()); });
    connect(&model, &Articles::isEmptyChanged, this, [&] { events << "empty"; });

    // Adding nothing and clearing an empty model must stay silent.
    model.append(QList<Article *>{});
    model.clear();
    QCOMPARE(events, QStringList());

    // The null pointer is skipped, so two rows are reported, 0 to 1.
    model.append({new Article("1"), nullptr, new Article("2")});
    // Positions out of range are moved to the nearest end: -5 becomes row 0, and 99 becomes row 3
    // behind the three items.
    model.insert(-5, new Article("0"));
    model.insert(99, new Article("3"));
    model.remove(1);
    model.clear();
    // Row signals come first, then the count, then isEmptyChanged, which appears only when the
    // model gets its first rows or loses its last.
    QCOMPARE(events,
             QStringList({"in 0-1", "count 2", "empty", "in 0-0", "count 3", "in 3-3", "count 4", "out 1-1", "count 3",
                          "out 0-2", "count 0", "empty"}));
}

void ObjectListModelTest::ownsOnlyWhatHasNoOwner()
{
    QObject owner;
    auto *owned = new Article("1", {}, &owner);
    QPointer<Article> orphan = new Article("2");
    {
        Articles model;
        model.append({owned, orphan});
        QCOMPARE(owned->parent(), &owner);
        QCOMPARE(orphan->parent(), &model);
        model.clear();
        QVERIFY(orphan); // it may be inside one of its own signals
        // Deferred deletions wait for the event loop, which does not run here, so they are
        // delivered by hand.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!orphan);
        // The model is destroyed with this item still in it; the owner must keep its child.
        model.append(owned);
    }
    QCOMPARE(owner.children(), QObjectList{owned});
}

void ObjectListModelTest::forgetsDestroyedItems()
{
    QObject menu;
    Articles model(nullptr, "title", "uuid");
    auto *tea = new Article("1", "Tea", &menu);
    model.append({tea, new Article("2", "Soup", &menu), tea});
    QSignalSpy counts(&model, &Articles::countChanged);

    // Tea fills rows 0 and 2. Both go in one step, with a single countChanged.
    delete tea;

    QCOMPARE(model.count(), 1);
    QCOMPARE(counts.count(), 1);
    QVERIFY(!model.get("1"));
    QCOMPARE(model.getFirst()->uuid(), "2");
}

void ObjectListModelTest::keepsItemUntilItsLastRowGoes()
{
    Articles model(nullptr, "title", "uuid");
    QPointer<Article> tea = new Article("1", "Tea");
    model.append({tea, new Article("2"), tea});
    QSignalSpy changes(&model, &Articles::dataChanged);

    tea->update_title("Green tea");
    // One change for each of the rows 0 and 2.
    QCOMPARE(changes.count(), 2);

    model.remove(0);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    // Tea still has a row, so removing the other must not delete it.
    QVERIFY(tea);
    QCOMPARE(model.get("1"), tea.data());
    tea->update_title("Black tea");
    QCOMPARE(changes.count(), 3);
    // Removing row 0 moved tea from row 2 to row 1, and only that row is reported.
    QCOMPARE(changes.last().first().toModelIndex().row(), 1);

    model.remove(tea);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    QVERIFY(!tea);
}

void ObjectListModelTest::findsNewestItemOfUid()
{
    Articles model(nullptr, {}, "uuid");
    auto *first = new Article("same");
    auto *second = new Article("same");
    model.append({first, second});
    // Two items share the uid, but it is listed once. get() returns the one added last and goes
    // back to the older one when that is removed.
    QCOMPARE(model.uids(), QStringList{"same"});
    QCOMPARE(model.get("same"), second);
    model.remove(second);
    QCOMPARE(model.get("same"), first);
    model.remove(first);
    QVERIFY(!model.get("same"));
}

void ObjectListModelTest::cutsConnectionsOfRemovedItem()
{
    QObject owner;
    Articles model;
    // The parent matters: without one the model would adopt this stack object and later try to
    // delete it.
    Article tea("1", {}, &owner);
    model.append(&tea);
    int calls = 0;
    connect(&tea, &Article::titleChanged, &model, [&] { ++calls; });
    // Removal changes the count, so this handler stays silent only if the connections are cut
    // before countChanged is sent. Both directions count into the same variable.
    connect(&model, &Articles::countChanged, &tea, [&] { ++calls; });

    model.remove(&tea);
    tea.update_title("Tea");

    QCOMPARE(calls, 0);
}

void ObjectListModelTest::losesItemWhileItChanges()
{
    Articles model(nullptr, "title", "uuid");
    auto *tea = new Article("1");
    model.append({tea, new Article("2")});
    // Removes the item while its own update_title() is still running, so it must not be deleted on
    // the spot.
    connect(&model, &Articles::dataChanged, this, [&] { model.remove(tea); });
    tea->update_title("Sold out");
    QCOMPARE(model.uids(), QStringList{"2"});
}

void ObjectListModelTest::ignoresWhatDoesNotFit()
{
    QObject stranger;
    Articles model;
    model.append(nullptr);
    // A QObject that is no Article is turned away, and so is removing one that was never in the
    // list.
    model.append(&stranger);
    model.remove(0);
    model.remove(&stranger);
    model.move(0, 1);
    QVERIFY(model.isEmpty());
    QVERIFY(!model.getFirst());
    QVERIFY(!model.getLast());
    QVERIFY(!model.get(-1));
    // An empty model has no valid index 0, and data() answers with an empty variant.
    QCOMPARE(model.data(model.index(0), Qt::UserRole), QVariant());
}

// A quadratic model would make this the slowest test by far.
void ObjectListModelTest::growsLinearly()
{
    constexpr int count = 10000;
    Articles model(nullptr, "title", "uuid");
    QList<Article *> articles;
    for (int i = 0; i < count; ++i)
        articles.append(new Article(QString::number(i)));
    QSignalSpy inserted(&model, &Articles::rowsInserted);
    // The whole list must go in with one insertion, not 10000. The loop below then looks up every
    // item by uid and by pointer, which searching row by row would make quadratic.
    model.append(articles);
    QCOMPARE(inserted.count(), 1);
    for (int i = 0; i < count; ++i) {
        Article *article = model.get(QString::number(i));
        QCOMPARE(article, articles[i]);
        QCOMPARE(model.indexOf(article), i);
    }
}

void ObjectListModelTest::handsOutNoItemThatAnotherListLoses()
{
    QObject menu;
    auto *tea = new Article("1", "Tea", &menu);
    auto *soup = new Article("2", "Soup", &menu);
    Articles first;
    Articles second(nullptr, "title", "uuid");
    Articles third;
    for (Articles *model : {&first, &second, &third})
        model->append({tea, soup});
    // When the first list reports its loss, the second may not have dealt with the deletion yet.
    // Even so its getters must already hide tea and return soup alone.
    connect(&first, &Articles::countChanged, this, [&] {
        QVERIFY(!second.get(0) && !second.get("1") && !second.index(0).data().isValid());
        QCOMPARE(second.toList(), QList<Article *>{soup});
        QCOMPARE(second.toVarArray().size(), 1);
        // Emptying a list that held the dying item too, in the middle of the deletion, must work
        // as well.
        third.clear();
    });

    delete tea;

    QCOMPARE(second.count(), 1);
    QVERIFY(third.isEmpty());
    // The handler uses second and third, which are destroyed before first.
    first.disconnect(this);
}

// A QQuickView needs a full GUI application, unlike the tests without windows.
QTEST_MAIN(ObjectListModelTest)
#include "objectlistmodeltest.moc"
