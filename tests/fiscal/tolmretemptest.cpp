/*
 * Checks the template engine TolmReTemp with a table of good templates and the text they must
 * give, a table of broken ones with their errors and what is still printed, and a long random run.
 * A template is parsed when the object is built; errors() and resolve() are then asked of the same
 * object. Both tables are resolved with the same args, so a changed value there can shift expected
 * results in either.
 */
#include "retemplate/tolmretemp.h"

#include <QLoggingCategory>
#include <QRandomGenerator>
#include <QTest>

// As a condition, the strings 42 and 0 and a filled QVariantList count as true, while an empty
// string, an empty list, the numbers 0 and 1.5 and the QStringList count as false. The QStringList
// is not repeated over either: its block gives a single <>.
static const QVariantMap args = {
    {"num", "42"},
    {"zero", "0"},
    {"empty", ""},
    {"null", QString()},
    {"yes", true},
    {"no", false},
    {"count", 0},
    {"ratio", 1.5},
    {"root1", "{{num}}"},
    {"none", QVariantList()},
    {"words", QVariantList{"a", "bb", 3}},
    {"slip", QStringList{"a", "b"}},
    {"pay", QVariantList{QVariantMap{{"name", "Card"}, {"sum", "5.00"}}, QVariantMap{{"name", "Points"}}}},
};

class TolmReTempTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void resolves_data();
    void resolves();
    void reportsErrors_data();
    void reportsErrors();
    void survivesRandomText();
};

void TolmReTempTest::initTestCase()
{
    QLoggingCategory::setFilterRules("default.warning=false\nmorvel.*=false");
}

void TolmReTempTest::resolves_data()
{
    QTest::addColumn<QString>("text");
    QTest::addColumn<QString>("result");

    const char *const rows[][2] = {
        {"", ""},
        {R"(a \{b\} \\ \c\)", R"(a {b} \ c)"},
        {R"(\{Чек {{num}}\}{{absent}}{{words}}.{{num}})", "{Чек 42}abb3.42"},
        {"{{root1}}", "{{num}}"},
        {"{{Num}}", ""},
        {"{{num}{<{}|{}>}}", "<42|42>"},
        {"{{num}{fixed}}{{num}{}}", "fixed"},
        {"{{absent}{<{}>}}{{null}{<{}>}}{{empty}{[{}]}}", "[]"},
        {"{ {num}\n{a:b;c?d!\t} }", "a:b;c?d!\t"},
        {R"({{num}{\\\{{}\\\} \\\\}})", R"({42} \)"},
        {R"({{words};{\}}})", "a}bb}3"},
        {"{{words};{1};{, }{<{}>}}", "<a>, <bb>, <3>"},
        {"{{pay}{{name}: {sum}.};{<br>}}", "Card: 5.00.<br>Points: ."},
        {"{{none}{x};{y}}{{slip}{<{}>}}", "<>"},
        {"{{yes}?{num}{A{}}:{num}{B{}}}", "A42"},
        {"{{no}?{num}{A{}}:{words};{-}}", "a-bb-3"},
        {"{{absent}?!{num}}{{yes}?!{zero}}", "42"},
        {"{{zero}?{num}}{{words}?{num}}", "4242"},
        {"{{empty}?{num}}{{none}?{num}}{{count}?{num}}{{ratio}?{num}}{{slip}?{num}}", ""},
        {"{{yes}{<{}>}?{num}}", "<42>"},
        {"{;{num}}", "42"},
        {"a{{yes}? }b{{no}?{num}: }c", "abc"},
    };
    // The quotes give even the empty template a visible row name.
    for (const auto &[text, result] : rows)
        QTest::addRow("'%s'", text) << text << result;
}

void TolmReTempTest::resolves()
{
    QFETCH(QString, text);
    QFETCH(QString, result);

    const TolmReTemp document(text);
    // A name that is missing from args is no parse error, it just prints nothing.
    QVERIFY(document.errors().empty());
    QCOMPARE(document.resolve(args), result);
}

void TolmReTempTest::reportsErrors_data()
{
    QTest::addColumn<QString>("text");
    QTest::addColumn<QString>("result");
    QTest::addColumn<QString>("errors");

    // Offsets count characters of the raw text, the backslash included, so the empty tag after the
    // Cyrillic letter is reported at 4, its closing brace. The bad name a_b is reported at 7,
    // where the block's content begins, not at the name. Messages are compared exactly, down to a
    // full stop at the end.
    const char *const rows[][3] = {
        {"a{{num}}b}c", "a42", "9 Unmatched closing curly brace"},
        {"a{{num}}b{{num}c", "a42b", "9 Template has uneven curly braces amount"},
        {"a{num}b", "a", "2 Found invalid symbol, 1 Invalid tag syntax"},
        {"a{x}b{y}c", "abc", "2 Found invalid symbol, 6 Found invalid symbol"},
        {"Я\\{{}{{num}}", "Я{42", "4 Got empty tag"},
        {"a{{num}\t{x}}b", "ab", "7 Found invalid symbol"},
        {"{{num}{x}{y}}", "", "9 Invalid tag format"},
        {"{{num}?}", "", "6 Wrong if statement syntax"},
        {"{?{num}}", "", "1 No args before '?' symbol"},
        {"{{yes}?{no}?{num}}", "", "11 Tag already has a condition statement"},
        {"{{yes}? !{num}}", "", "8 'Not' should be set after 'If'"},
        {"{!{num}}", "", "1 No condition to apply 'Not'"},
        {"{{num}:}", "", "6 Wrong else statement syntax"},
        {"{{num}:{a}:{b}}", "", "10 There is already one 'Else'"},
        {"{{num};}", "", "6 Wrong separator syntax"},
        {"{{}}", "", "2 Missing argument"},
        {"{{num\n}}", "", "2 An argument can consist only of letters and digits"},
        {"{{чек}}", "", "2 An argument can consist only of letters and digits"},
        {"{{1st}}", "", "2 An argument name must begin with a letter"},
        {"{{Root}}", "", "2 Using reserved keyword as an argument name is forbidden"},
        {"{{num};{}}", "", "8 Missing separator value"},
        {"{{pay}{x{a_b}}}", "", "7 An argument can consist only of letters and digits."},
        {"{{pay}{x{1}}}", "", "7 An argument name must begin with a letter"},
        {"{{pay}{x{PARENT}}}", "", "7 Using reserved keyword as an argument name is forbidden"},
        {"{{num}{x\\{}}", "", "7 Block has uneven curly braces amount"},
        {"{{num}{\\}}}", "", "7 Block has uneven curly braces amount"},
        {"ab{{pay}{{}{name}}}", "ab", "16 Mixin of named and nameless arguments"},
    };
    for (const auto &[text, result, errors] : rows)
        QTest::newRow(text) << text << result << errors;
}

void TolmReTempTest::reportsErrors()
{
    QFETCH(QString, text);
    QFETCH(QString, result);
    QFETCH(QString, errors);

    const TolmReTemp document(text);
    QStringList found;
    // The order of errors() is kept, not sorted: in a{num}b the error at 2 comes before the one at
    // 1.
    for (const auto &[message, offset] : document.errors())
        found << QString::number(offset) + ' ' + message;
    QCOMPARE(found.join(", "), errors);
    QCOMPARE(document.resolve(args), result);
}

void TolmReTempTest::survivesRandomText()
{
    const QStringList pieces
        = {"{", "{", "}", "}", "{}", "{num}", "{pay}", "{name}", "\\", "?", "!", ":", ";", " ", "я"};
    // The fixed seed gives the same texts on each run, so a failure can be repeated.
    QRandomGenerator random(15);
    int filled = 0;
    for (int round = 0; round < 30000; ++round) {
        QString text;
        for (int length = random.bounded(14); length > 0; --length)
            text += pieces[random.bounded(pieces.size())];
        // Wrapping every other text makes tags likelier: a lone {num} becomes {{num}}.
        if (round % 2)
            text = '{' + text + '}';

        const TolmReTemp document(text);
        // An offset has to point at a character of the text, so an empty text may have no errors.
        for (const tolmretemp::ErrorMessage &error : document.errors())
            QVERIFY2(int(error.offset) < text.size(), qPrintable(text));
        // Without arguments no tag has anything to say.
        QCOMPARE(document.resolve({}), document.text());
        filled += document.resolve(args) != document.text();
        QVERIFY(TTag(text, 0).resolve({}).isEmpty()); // alone, a tag also meets braces that do not pair
    }
    // Without this the loop could pass on broken texts alone, with no value ever filled in.
    QVERIFY(filled > 100);

    // A parser that called itself once per brace could run out of stack at this depth.
    const int depth = 200000;
    QCOMPARE(TolmReTemp(QString(depth, '{') + QString(depth, '}')).errors().size(), 1u);
}

QTEST_GUILESS_MAIN(TolmReTempTest)

#include "tolmretemptest.moc"
