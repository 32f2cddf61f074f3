/*
 * Reads the C++ and QML sources as plain text, finds the places where a chart's state or event is
 * named, and looks each name up in the two SCXML charts. initTestCase() loads the sources and the
 * charts' names once. Each data row then brings a regular expression for one kind of place and
 * tells whether its names are states or events.
 */
#include <QtTest>

/// A misspelt state or event is no error to a chart: the button that submits it just does nothing.
class ChartNamesTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase();
    void areInCharts_data();
    void areInCharts();

private:
    QSet<QString> m_states;
    QSet<QString> m_events{"*", "entered"}; // every event, and every one that begins so
    QMap<QString, QString> m_sources;
};

void ChartNamesTest::initTestCase()
{
    const QDir root(SOURCE_FOLDER);
    // An unreadable file gives an empty text. For a chart that is an XML error, which the check
    // after reading catches.
    const auto textOf = [&root](const QString &name) {
        QFile file(root.filePath(name));
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    };
    for (const char *folder : {"src", "qml"}) {
        QDirIterator files(root.filePath(folder), {"*.cpp", "*.h", "*.qml"}, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            const QString name = root.relativeFilePath(files.next());
            // The dot stops at the end of the line, so the line breaks stay and the reported line
            // numbers are right.
            m_sources.insert(name, textOf(name).remove(QRegularExpression("//.*")));
        }
    }
    for (const char *chart : {"src/flow/statemachine.scxml", "src/guest/loyaltystatemachine.scxml"}) {
        QXmlStreamReader xml(textOf(chart));
        while (!xml.atEnd()) {
            xml.readNext();
            m_states += xml.attributes().value("id").toString();
            // One event attribute may hold several events, parted by spaces.
            for (const QString &event : xml.attributes().value("event").toString().split(' ', Qt::SkipEmptyParts))
                m_events += event;
        }
        QVERIFY2(!xml.hasError(), chart);
    }
}

void ChartNamesTest::areInCharts_data()
{
    QTest::addColumn<QString>("place");
    QTest::addColumn<bool>("isState");

    // The match stops before the first closing bracket: of isActive("IDLE") it takes
    // isActive("IDLE", from which the name IDLE is then read.
    QTest::newRow("question") << R"(\b(isActive|connectToState|showQuestionOf|states\.contains)\([^)]*)" << true;
    QTest::newRow("reaction to a state") << R"(\{"[A-Z_]+", &DieMaschine::)" << true;
    QTest::newRow("property") << R"(\bmachine\.[A-Z]\w+)" << true;
    QTest::newRow("command") << R"(\b(submit|submitEvent|submitResult|connectToEvent|leavePointsError)\([^)]*)"
                             << false;
    QTest::newRow("list of events") << R"(\bevents: \[[^\]]*)" << false;
    QTest::newRow("reaction to an event")
        << R"(event\.name === "[^"]*"|"(entered|exited|transition|loyalty)\.[^"]*"(?=: \(|, &))" << false;
}

void ChartNamesTest::areInCharts()
{
    QFETCH(QString, place);
    QFETCH(bool, isState);
    const QRegularExpression places(place);
    // A quoted name is caught by the group. A property matches without the group, so the last
    // captured text is the bare name in both cases.
    const QRegularExpression names(R"re("([^"]*)"|(?<=^machine\.)\w+)re");
    // A pattern that no longer finds a name would otherwise pass unnoticed.
    bool isInUse = false;
    QStringList unknown;
    for (auto source = m_sources.cbegin(); source != m_sources.cend(); ++source) {
        for (auto found = places.globalMatch(*source); found.hasNext();) {
            const QRegularExpressionMatch match = found.next();
            for (auto name = names.globalMatch(match.captured()); name.hasNext();) {
                isInUse = true;
                const QString text = name.next().capturedTexts().last();
                if (!(isState ? m_states : m_events).contains(text))
                    unknown += QString("%1:%2: %3")
                                   .arg(source.key(),
                                        QString::number(source->leftRef(match.capturedStart()).count('\n') + 1), text);
            }
        }
    }
    QVERIFY(isInUse);
    QVERIFY2(unknown.isEmpty(), qUtf8Printable(unknown.join('\n')));
}

QTEST_GUILESS_MAIN(ChartNamesTest)

#include "chartnamestest.moc"
