#include "translator.h"

#include <QtTest>

struct SourceText {
    QByteArray context;
    QByteArray source;
};

/// All that the QML of all themes has translated.
static QVector<SourceText> sourceTexts()
{
    const QTemporaryDir folder;
    QFile file(folder.filePath("all.ts"));
    QProcess::execute(LUPDATE, {"-silent", QML_FOLDER, "-ts", file.fileName()});
    file.open(QIODevice::ReadOnly);

    QVector<SourceText> texts;
    QByteArray context;
    for (QXmlStreamReader xml(&file); !xml.atEnd(); xml.readNext()) {
        if (xml.isStartElement() && xml.name() == "name")
            context = xml.readElementText().toUtf8();
        else if (xml.isStartElement() && xml.name() == "source")
            texts.append({context, xml.readElementText().toUtf8()});
    }
    return texts;
}

class TextsTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void wordsEveryText();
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
    const QRegularExpression key("^[a-z]+([A-Z][a-z]*)+$");
    const auto places = [](const QString &text) { return text.count(QRegularExpression("%\\d")); };

    const QVector<SourceText> texts = sourceTexts();
    QVERIFY(!texts.isEmpty());
    QStringList faults;
    for (const auto &[context, source] : texts) {
        const QString inRussian = russian.translate(context, source);
        const QString inEnglish = english.translate(context, source);
        if (inRussian.isEmpty() || places(inRussian) != places(source))
            faults.append("Russian of " + context + "::" + source);
        if (inEnglish.isEmpty() ? key.match(source).hasMatch() : places(inEnglish) != places(source))
            faults.append("English of " + context + "::" + source);
    }
    QVERIFY2(faults.isEmpty(), qUtf8Printable(faults.join('\n')));
}

void TextsTest::findsTheFileOfALocale_data()
{
    QTest::addColumn<QString>("text");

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
