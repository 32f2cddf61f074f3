/*
 * Loads, switches and drops languages on a TranslationManager and checks what
 * QCoreApplication::translate() then answers. That lookup is application-wide, so the tests see a
 * language only through what the manager has made active, and they get the source text back when
 * nothing answers. init() points the static cache path at a new folder before each test; without
 * it a manager would start with the languages that an earlier test left behind. Texts shipped with
 * a language, such as "Zum Mitnehmen", and texts added at run time compete for the same keys, and
 * the tests fix which of them wins.
 */
#include "translationmanager.h"

#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>

// Only German has an imageId, and it comes last with order 2. English and French share order 1, so
// the list expected in switchesLanguages() also fixes how a tie comes out: English before
// Français.
static const QVariantMap german{{"name", "Deutsch"}, {"locale", "de"}, {"imageId", "flag"}, {"order", 2}};
static const QVariantMap english{{"name", "English"}, {"locale", "en"}, {"order", 1}};
static const QVariantMap french{{"name", "Français"}, {"locale", "fr"}, {"order", 1}};
static const QVariantMap languages{{"id-de", german}, {"id-en", english}, {"id-fr", french}};

// Gives "To Go" both when no language answers and when English is active without an added text, so
// that result alone does not tell the two apart.
static QString toGo()
{
    return QCoreApplication::translate("IdleScreen", "To Go");
}

class TranslationManagerTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void switchesLanguages();
    void prefersTextsOfTheBackOffice();
    void keepsTextsWhenLanguagesChange();
    void forgetsOnlyTextsOfMenu();
    void givesTextsToLanguagesThatComeLater();
    void startsWithTheLanguagesOfTheLastRun();
    void leavesOutBadLanguages();
    void answersOtherThreadsWhileTextsArrive();

private:
    // Assigning a new folder in init() deletes the former one from the disk, so no cache outlives
    // the next test's start.
    std::unique_ptr<QTemporaryDir> m_dir;
};

void TranslationManagerTest::init()
{
    m_dir = std::make_unique<QTemporaryDir>();
    // Has to be set before a manager is constructed, because the constructor is where the
    // languages of the last run come from. The "cache" subfolder does not exist yet at this point.
    TranslationManager::cacheFile = m_dir->filePath("cache/translations.json");
}

void TranslationManagerTest::switchesLanguages()
{
    TranslationManager manager(nullptr);
    QCOMPARE(toGo(), "To Go");
    manager.loadTranslators(languages);

    QStringList names;
    for (const Translator *language : *manager.translations())
        names += language->name();
    QCOMPARE(names, QStringList({"English", "Français", "Deutsch"}));
    // Nobody has chosen a language so far: the first in order becomes active by loading alone.
    QVERIFY(manager.translations()->getFirst()->isActive());
    QCOMPARE(toGo(), "To Go");

    // The spy starts after loading, so it counts only the switches. Choosing the active language a
    // second time must emit nothing, hence 1 and not 2.
    QSignalSpy retranslated(&manager, &TranslationManager::retranslate);
    manager.setTranslation("id-de");
    manager.setTranslation("id-de");
    QCOMPARE(retranslated.count(), 1);
    QCOMPARE(toGo(), "Zum Mitnehmen");
    QVERIFY(manager.translations()->get("id-de")->isActive());
    QVERIFY(!manager.translations()->getFirst()->isActive());

    // The expected warning must be announced before the call that causes it, and the test fails if
    // it does not come. An unknown id leaves the active language as it was.
    QTest::ignoreMessage(QtWarningMsg, "Could not find Translator with id: id-it; Will not retranslate");
    manager.setTranslation("id-it");
    QCOMPARE(toGo(), "Zum Mitnehmen");

    manager.setDefaultTranslator();
    QCOMPARE(toGo(), "To Go");
    // One signal for German and one for the return to the default; the attempt with id-it has
    // added none.
    QCOMPARE(retranslated.count(), 2);
}

void TranslationManagerTest::prefersTextsOfTheBackOffice()
{
    TranslationManager manager(nullptr);
    manager.loadTranslators(languages);
    manager.setTranslation("id-de");
    // German already has a shipped text for this key. The added one must win over it.
    manager.addTranslations("IdleScreen", "To Go", "", {{"id-de", "Zum Fliegen"}, {"id-en", "Take away"}});
    manager.addTranslation("IdleScreen", "Here", "", "", "id-de");
    manager.addTranslation("Product", "p1", "name", "Suppe", "id-de");
    QTest::ignoreMessage(QtWarningMsg, "Could not find Translator with id: id-it; Will not add translation");
    manager.addTranslation("Product", "p1", "name", "Zuppa", "id-it");

    QCOMPARE(toGo(), "Zum Fliegen");
    QCOMPARE(QCoreApplication::translate("IdleScreen", "Here"), "Hier essen"); // an empty text says nothing
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "Suppe");
    // The third argument is part of the key: the text was added for "name", so "description" finds
    // nothing and gives back "p1".
    QCOMPARE(QCoreApplication::translate("Product", "p1", "description"), "p1");

    manager.setDefaultTranslator();
    QCOMPARE(toGo(), "Take away");
    // Only German has a text for p1. English does not borrow it but gives the key.
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "p1");
}

void TranslationManagerTest::keepsTextsWhenLanguagesChange()
{
    TranslationManager manager(nullptr);
    manager.loadTranslators(languages);
    manager.addTranslation("Product", "p1", "name", "Suppe", "id-de");
    manager.addTranslation("Product", "p1", "name", "Soup", "id-en");

    QStringList signalOrder;
    connect(&manager, &TranslationManager::translationsChanged, this, [&] { signalOrder += "list"; });
    connect(&manager, &TranslationManager::translationLoadSuccess, this, [&] { signalOrder += "loaded"; });
    connect(&manager, &TranslationManager::retranslate, this, [&] { signalOrder += "retranslate"; });
    // The same languages again must cause no signal at all, or every repeated answer would redraw
    // the screens.
    manager.loadTranslators(languages);
    QCOMPARE(signalOrder, QStringList());

    // Takes out the active English, so German has to step in. The new list is announced before
    // retranslate, so whoever reacts to the latter already finds it in place.
    manager.loadTranslators({{"id-de", german}});
    QCOMPARE(signalOrder, QStringList({"list", "loaded", "retranslate"}));
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "Suppe");

    // An empty map is valid and removes every language; German stops answering as well, and the
    // key comes back.
    manager.loadTranslators({});
    QVERIFY(manager.translations()->isEmpty());
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "p1");

    // Languages that were taken out know what they did, and what came meanwhile.
    manager.addTranslation("Product", "p2", "name", "Tee", "id-de");
    manager.loadTranslators(languages);
    // Each language is chosen explicitly, so the checks do not rest on which one is active after
    // the reload.
    manager.setTranslation("id-en");
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "Soup");
    manager.setTranslation("id-de");
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "Suppe");
    QCOMPARE(QCoreApplication::translate("Product", "p2", "name"), "Tee");

    // But nothing of a former menu.
    manager.loadTranslators({});
    // Called while no language is loaded: the texts kept for languages that were taken out must go
    // as well, not just those of the loaded ones.
    manager.forgetMenuTexts();
    manager.loadTranslators({{"id-de", german}});
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "p1");
}

void TranslationManagerTest::forgetsOnlyTextsOfMenu()
{
    TranslationManager manager(nullptr);
    manager.loadTranslators({{"id-de", german}});
    manager.addTranslations("IdleScreen", "To Go", "", {{"id-de", "Zum Fliegen"}});
    manager.addTranslation("Product", "p1", "name", "Suppe", "id-de");
    // Both texts belong to the same language and differ in context: the one for Product goes, the
    // one for IdleScreen stays and does not fall back to the shipped text.
    manager.forgetMenuTexts();
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "p1");
    QCOMPARE(toGo(), "Zum Fliegen");
}

void TranslationManagerTest::givesTextsToLanguagesThatComeLater()
{
    TranslationManager manager(nullptr);
    manager.addTranslation("Product", "p1", "name", "Suppe", "id-de");
    // The same key twice before the language exists: the later text must win once it is loaded.
    manager.addTranslation("Product", "p1", "name", "Eintopf", "id-de");
    manager.loadTranslators({{"id-de", german}});
    QCOMPARE(QCoreApplication::translate("Product", "p1", "name"), "Eintopf");
}

void TranslationManagerTest::startsWithTheLanguagesOfTheLastRun()
{
    // This manager is destroyed at the end of the statement, so the cache must be written by then,
    // and the two managers do not exist side by side.
    TranslationManager(nullptr).loadTranslators(languages);

    TranslationManager restarted(nullptr);
    // What the screens get.
    QCOMPARE(restarted.property("translations").value<QObject *>()->property("count"), 3);
    QCOMPARE(restarted.translations()->get("id-de")->imageId(), "flag");
    QVERIFY(restarted.translations()->getFirst()->isActive());

    // Languages equal to the cached ones count as no change, even though this manager has never
    // loaded any itself.
    QSignalSpy loaded(&restarted, &TranslationManager::translationLoadSuccess);
    restarted.loadTranslators(languages);
    QCOMPARE(loaded.count(), 0);
}

void TranslationManagerTest::leavesOutBadLanguages()
{
    TranslationManager manager(nullptr);
    QTest::ignoreMessage(QtWarningMsg, "Bad language data for id-1");
    QTest::ignoreMessage(QtWarningMsg, "Bad language data for id-2");
    // id-1 is a plain text instead of a map, and id-2 is a map with nothing but a locale. Each
    // costs only itself: id-de is still loaded and becomes active.
    manager.loadTranslators({{"id-1", "Deutsch"}, {"id-2", QVariantMap{{"locale", "de"}}}, {"id-de", german}});
    QCOMPARE(manager.translations()->count(), 1);
    QCOMPARE(toGo(), "Zum Mitnehmen");
}

void TranslationManagerTest::answersOtherThreadsWhileTextsArrive()
{
    TranslationManager manager(nullptr);
    manager.loadTranslators({{"id-de", german}});
    manager.addTranslation("IdleScreen", "To Go", "", "Zum Fliegen", "id-de");
    std::atomic<int> answers = 0;
    // A plain int is enough, since only the other thread writes it and it is read after wait().
    // The counter of answers is atomic because both threads use it at the same time.
    int wrongAnswers = 0;
    const std::unique_ptr<QThread> network(QThread::create([&] {
        for (; !QThread::currentThread()->isInterruptionRequested(); ++answers)
            wrongAnswers += toGo() != "Zum Fliegen";
    }));
    network->start();
    // Goes on for at least 50000 rounds and until the other thread has had 10000 answers, so a
    // slow start of that thread cannot empty the test. The modulo keeps the number of different
    // products at 50000.
    for (int i = 0; i < 50000 || answers < 10000; ++i) {
        manager.addTranslation("Product", QString::number(i % 50000), "name", "Suppe", "id-de");
        // Writes the text that is already there, so only one answer is ever right. Anything else
        // means that the reader saw a state halfway through the change.
        manager.addTranslation("IdleScreen", "To Go", "", "Zum Fliegen", "id-de");
    }
    network->requestInterruption();
    network->wait();
    QCOMPARE(wrongAnswers, 0);
}

QTEST_GUILESS_MAIN(TranslationManagerTest)
#include "translationmanagertest.moc"
