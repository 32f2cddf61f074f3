/*
 * Checks the wordings of the user interface against the texts that lupdate collects from the QML:
 * each needs a Russian one, keys need an English one, and placeholders have to agree in number.
 * Further tests look for one key with two wordings across the sets and for the language file that
 * a locale leads to. The output of lupdate and the stored sets both go through textsIn(), which
 * flattens them into context, source and wording. initTestCase() sets the language folder before
 * the first Translator is made.
 */
#include "translator.h"

#include <QtTest>

struct SourceText {
    QByteArray context;
    QByteArray source;
    QString wording;
};

static QVector<SourceText> textsIn(const QString &fileName)
{
    QFile file(fileName);
    file.open(QIODevice::ReadOnly);

    QVector<SourceText> texts;
    QByteArray context;
    for (QXmlStreamReader xml(&file); !xml.atEnd(); xml.readNext()) {
        // A context's name comes before its messages and a message's source before its
        // translation. So one remembered context is enough, and the last text in the list is the
        // one that a translation belongs to.
        if (xml.isStartElement() && xml.name() == "name")
            context = xml.readElementText().toUtf8();
        else if (xml.isStartElement() && xml.name() == "source")
            texts.append({context, xml.readElementText().toUtf8(), {}});
        else if (xml.isStartElement() && xml.name() == "translation")
            texts.last().wording = xml.readElementText();
    }
    return texts;
}

/// All that the QML of all themes has translated.
static QVector<SourceText> sourceTexts()
{
    // The folder is deleted when the function returns; the file is read into the list before that.
    const QTemporaryDir folder;
    const QString file = folder.filePath("all.ts");
    QProcess::execute(LUPDATE, {"-silent", QML_FOLDER, "-ts", file});
    return textsIn(file);
}

class TextsTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void wordsEveryText();
    void wordsNoTextTwice_data();
    void wordsNoTextTwice();
    void findsTheFileOfALocale_data();
    void findsTheFileOfALocale();
};

void TextsTest::initTestCase()
{
    Translator::folder = QStringLiteral(LANGUAGES_FOLDER);
}

void TextsTest::wordsEveryText()
{
    const Translator russian("ru", {{"locale", "ru_RU"}});
    QTranslator english;
    QVERIFY(english.load(":/components/english.qm"));
    // Matches a key such as payByCard but not ready words such as To Go. Without an English
    // wording the guest would see the source itself, which is fine for words but not for a key.
    const QRegularExpression key("^[a-z]+([A-Z][a-z]*)+$");
    // Counts markers only, so "%1 of %2" gives 2 and a wording may put them in another order.
    const auto places = [](const QString &text) { return text.count(QRegularExpression("%\\d")); };

    QVector<SourceText> texts = sourceTexts();
    // If lupdate yielded nothing, the loop below would have nothing to find fault with and the
    // test would pass.
    QVERIFY(!texts.isEmpty());
    // English is the last resort, so what it words is to be worded by all.
    for (const QFileInfo &set : QDir(TRANSLATIONS_FOLDER).entryInfoList({"*_en_US.ts"}))
        texts += textsIn(set.filePath());
    QStringList faults;
    for (const auto &[context, source, wording] : texts) {
        const QString inRussian = russian.translate(context, source);
        const QString inEnglish = english.translate(context, source);
        if (inRussian.isEmpty() || places(inRussian) != places(source))
            faults.append("Russian of " + context + "::" + source);
        if (inEnglish.isEmpty() ? key.match(source).hasMatch() : places(inEnglish) != places(source))
            faults.append("English of " + context + "::" + source);
    }
    QVERIFY2(faults.isEmpty(), qUtf8Printable(faults.join('\n')));
}

void TextsTest::wordsNoTextTwice_data()
{
    QTest::addColumn<QString>("locale");

    QTest::newRow("Russian") << "ru_RU";
    QTest::newRow("English") << "en_US";
}

/// A context is the name of a file, which several themes may have, and of two wordings all themes would show one.
void TextsTest::wordsNoTextTwice()
{
    QFETCH(QString, locale);
    const QFileInfoList sets = QDir(TRANSLATIONS_FOLDER).entryInfoList({"*_" + locale + ".ts"});
    QVERIFY(!sets.isEmpty());

    QHash<QByteArray, QString> wordings;
    QStringList faults;
    for (const QFileInfo &set : sets) {
        for (const SourceText &text : textsIn(set.filePath())) {
            const QByteArray key = text.context + "::" + text.source;
            // A key met for the first time is compared with its own wording and passes. Afterwards
            // the latest wording is the measure: A, B, A in three sets gives two faults.
            if (wordings.value(key, text.wording) != text.wording)
                faults.append(set.fileName() + ": " + key);
            wordings.insert(key, text.wording);
        }
    }
    QVERIFY2(faults.isEmpty(), qUtf8Printable(faults.join('\n')));
}

void TextsTest::findsTheFileOfALocale_data()
{
    QTest::addColumn<QString>("text");

    // The tag of a row is the locale itself, which the test reads back with currentDataTag(). A
    // hyphen, a bare language and another country have to lead to the same Russian wording.
    QTest::newRow("ru-RU") << "С собой";
    QTest::newRow("ru") << "С собой";
    QTest::newRow("ru_KZ") << "С собой";
    QTest::newRow("r") << "";
    QTest::newRow("../languages/ZET-Core_ru_RU") << "";
}

void TextsTest::findsTheFileOfALocale()
{
    const Translator language("id", {{"locale", QTest::currentDataTag()}});
    QTEST(language.translate("IdleScreen", "To Go"), "text");
}

QTEST_GUILESS_MAIN(TextsTest)
#include "textstest.moc"
