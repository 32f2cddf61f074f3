/*
 * Puts 500 random but repeatable changes through a list of objects and checks after each that the
 * model on top of it holds just the items its two switches let through, in source order. The
 * expected length is compared with what countChanged last announced, so a missed signal fails like
 * a wrong row does. QAbstractItemModelTester watches the model's own signals in between.
 */
#include "shownitemsmodel.h"

#include <QAbstractItemModelTester>
#include <QRandomGenerator>
#include <QSignalSpy>
#include <QTest>

#include <memory>

class Item : public QObject
{
    Q_OBJECT
    Q_PROPERTY(bool hidden MEMBER hidden NOTIFY changed)
    Q_PROPERTY(bool isEnabled MEMBER isEnabled NOTIFY changed)

public:
    bool hidden = false;
    bool isEnabled = true;

signals:
    void changed();
};

class ShownItemsModelTest : public QObject
{
    Q_OBJECT

private slots:
    void followsItsSourceRowByRow();
};

void ShownItemsModelTest::followsItsSourceRowByRow()
{
    auto source = std::make_unique<ObjectListModel<Item>>();
    ShownItemsModel model;
    const QAbstractItemModelTester tester(&model);
    model.setSource(source.get());
    const QSignalSpy resets(&model, &QAbstractItemModel::modelReset);
    int announcedCount = 0;
    connect(&model, &ShownItemsModel::countChanged, this, [&] { announcedCount = model.rowCount(); });

    QRandomGenerator random(5);
    for (int step = 0; step < 500; ++step) {
        // The row may equal the count, where there is no item; the action is then 0, an insertion
        // at the end, which is also how the empty list gets its first item.
        const int row = random.bounded(source->count() + 1);
        const bool flag = random.bounded(2);
        Item *item = source->get(row);
        const int action = item ? random.bounded(8) : 0;
        // With an item at hand 0 and 1 insert, 2 deletes, 3 sets a switch of the model and 4 to 7
        // set a property of the item. Deleting the item itself leaves it to the list to notice.
        if (action < 2)
            source->insert(row, new Item);
        else if (action == 2)
            delete item;
        else if (action == 3)
            model.setProperty(random.bounded(2) ? "withHidden" : "withStopped", flag);
        else
            item->setProperty(action % 2 ? "hidden" : "isEnabled", flag);

        int shown = 0;
        for (Item *candidate : *source) {
            if ((!candidate->hidden || model.property("withHidden").toBool())
                && (candidate->isEnabled || model.property("withStopped").toBool()))
                QCOMPARE(model.get(shown++), candidate);
        }
        QCOMPARE(announcedCount, shown);
    }
    // The spy began after setSource(), so from there on each change has to arrive as rows and not
    // as a reset.
    QCOMPARE(resets.count(), 0);

    // With nothing shown at the end, the fall to zero below would prove nothing.
    QVERIFY(announcedCount > 0);
    source.reset();
    QCOMPARE(announcedCount, 0);
}

QTEST_GUILESS_MAIN(ShownItemsModelTest)
#include "shownitemsmodeltest.moc"
