#include "vesksettings.h"

#include "argument.h"
#include "wholefile.h"

#include <QFile>
#include <QRegularExpression>
#include <QSettings>
#include <QTemporaryFile>

#include <utility>

static bool isEmpty(const QVariant &value)
{
    return value.type() == QVariant::StringList ? value.toStringList().isEmpty() : value.toString().isEmpty();
}

static void insertNested(QVariantMap &map, const QString &path, const QVariant &value)
{
    const int slash = path.indexOf('/');
    if (slash < 0) {
        map.insert(path, value);
        return;
    }
    QVariantMap inner = map.value(path.left(slash)).toMap();
    insertNested(inner, path.mid(slash + 1), value);
    map.insert(path.left(slash), inner);
}

static QString iniText(QString text)
{
    static const QRegularExpression special(QStringLiteral("[\\s,;=\"\\\\]"));
    if (text.startsWith('@')) // QSettings takes a single one for the begin of a binary value
        text.prepend('@');
    if (!text.contains(special))
        return text;
    text.replace('\\', QLatin1String("\\\\")).replace('"', QLatin1String("\\\"")).replace('\n', QLatin1String("\\n"));
    return '"' + text + '"';
}

static QByteArray iniLine(const QString &key, const QVariant &value)
{
    QStringList texts = value.type() == QVariant::StringList ? value.toStringList() : QStringList(value.toString());
    for (QString &text : texts)
        text = iniText(text);
    return (key + '=' + texts.join(QLatin1String(", "))).toUtf8();
}

/// Some editors put this mark in front of the first line.
static QByteArray withoutByteOrderMark(const QByteArray &text)
{
    return text.startsWith("\xEF\xBB\xBF") ? text.mid(3) : text;
}

/// The name in a header "[name]", empty for every other line.
static QByteArray headerName(const QByteArray &line)
{
    const QByteArray text = line.trimmed();
    return text.startsWith('[') ? text.mid(1, text.indexOf(']') - 1).trimmed() : QByteArray();
}

/// The indexes of all lines that give the key a value, the last one first.
static QList<int> linesOfKey(const QList<QByteArray> &lines, const QByteArray &group, const QByteArray &key)
{
    QList<int> found;
    QByteArray current = "General"; // also holds what stands above the first header
    for (int i = 0; i < lines.size(); ++i) {
        const QByteArray &line = lines.at(i);
        if (const QByteArray name = headerName(line); !name.isEmpty())
            current = name;
        if (current == group && line.left(qMax(0, line.indexOf('='))).trimmed() == key)
            found.prepend(i);
    }
    return found;
}

/// The index of the line below the group's header, which is added when it is missing.
static int beginOfGroup(QList<QByteArray> &lines, const QByteArray &group)
{
    for (int i = 0; i < lines.size(); ++i) {
        if (headerName(lines.at(i)) == group)
            return i + 1;
    }
    if (!lines.isEmpty())
        lines.append(QByteArray());
    lines.append('[' + group + ']');
    return lines.size();
}

/// Whether a quote is open at the end of the line.
static bool endsInQuote(const QByteArray &line, bool inQuote)
{
    for (int i = 0; i < line.size() && (inQuote || line[i] != ';'); ++i) {
        if (line[i] == '\\')
            ++i;
        else if (line[i] == '"')
            inQuote = !inQuote;
    }
    return inQuote;
}

/// QSettings knows no "#" comments and lets a quote run to the end of the file. Empties those comments, and closes
/// each quote that would take in a comment, header or key. Returns the number of the first line with such a quote, or
/// 0.
static int makeSafeToRead(QList<QByteArray> &lines)
{
    static const QRegularExpression lineOfItsOwn(QStringLiteral("^\\s*([#;]|\\[.*\\]\\s*(;|$)|[\\w.*%/\\\\-]+\\s*=)"));
    int firstFault = 0;
    int opened = -1; // the line in which the open quote began
    for (int i = 0; i <= lines.size(); ++i) {
        if (opened >= 0 && (i == lines.size() || QString::fromUtf8(lines.at(i)).contains(lineOfItsOwn))) {
            i = std::exchange(opened, -1); // what follows it is looked at again
            lines[i] = lines.at(i).trimmed() + '"';
            if (endsInQuote(lines.at(i), false)) // a backslash stood at its end
                lines[i] += '"';
            firstFault = firstFault ? firstFault : i + 1;
        } else if (i == lines.size()) {
            break;
        } else if (opened < 0 && lines.at(i).trimmed().startsWith('#')) {
            lines[i].clear();
        } else if (!endsInQuote(lines.at(i), opened >= 0)) {
            opened = -1;
        } else if (opened < 0) {
            opened = i;
        }
    }
    return firstFault;
}

VeskSettings::VeskSettings(const QString &fileName)
    : m_fileName(fileName)
{
    hideFromOthers(fileName); // it may hold the passwords of devices
    QFile file(fileName);
    m_readable = !file.exists() || file.open(QIODevice::ReadOnly);
    const QList<QByteArray> typed = (file.isOpen() ? withoutByteOrderMark(file.readAll()) : QByteArray()).split('\n');
    QList<QByteArray> lines = typed;
    if (const int line = makeSafeToRead(lines))
        m_syntaxError = QStringLiteral("%1: the quote in line %2 is not closed").arg(fileName, QString::number(line));

    // QSettings reads only files. This one lies in memory, as the disk may be full.
    QTemporaryFile copy(QStringLiteral("/dev/shm/zet-settings"));
    const bool copied = lines != typed && copy.open() && copy.write(lines.join('\n')) >= 0 && copy.flush();
    read(copied ? copy.fileName() : fileName);
}

void VeskSettings::read(const QString &fileName)
{
    QSettings file(fileName, QSettings::IniFormat);
    file.setIniCodec("UTF-8");
    const QStringList paths = file.allKeys();
    for (const QString &path : paths) {
        if (path.isEmpty()) // a line "=x"
            continue;
        // QSettings gives the keys of [General] without a group, and calls [%General] "General". Older files may have
        // keys there; the plain section counts first.
        const int slash = path.indexOf('/');
        if (slash < 0)
            m_groups[QStringLiteral("General")].insert(path, file.value(path));
        else if (!contains(path.left(slash), path.mid(slash + 1)))
            m_groups[path.left(slash)].insert(path.mid(slash + 1), file.value(path));
    }
}

QVariant VeskSettings::value(const QString &group, const QString &key, const QVariant &defaultValue)
{
    if (!contains(group, key)) {
        if (!isEmpty(defaultValue) && m_syntaxError.isEmpty())
            m_unwritten[group].insert(key, defaultValue);
        return defaultValue;
    }
    QVariant value = m_groups.value(group).value(key);
    if (defaultValue.type() == QVariant::StringList)
        return isEmpty(value) ? QStringList() : value.toStringList();
    return value;
}

QVariantMap VeskSettings::group(const QString &name) const
{
    QVariantMap result;
    const QVariantMap values = m_groups.value(name);
    for (auto value = values.begin(); value != values.end(); ++value)
        insertNested(result, value.key(), value.value());
    return result;
}

bool VeskSettings::setValue(const QString &group, const QString &key, const QVariant &value)
{
    m_groups[group].insert(key, value);
    m_unwritten[group].insert(key, value);
    return write() && VeskSettings(m_fileName).contains(group, key); // the line before it may take it in
}

void VeskSettings::complete()
{
    if (!m_syntaxError.isEmpty())
        qCWarning(VeskArgumentLogCat, "%s", qUtf8Printable(m_syntaxError));
    if (!m_unwritten.isEmpty() && !write())
        qCWarning(VeskArgumentLogCat, "Could not write the defaults into %s", qUtf8Printable(m_fileName));
}

// QSettings only reads here. As a writer it drops comments and some characters, and turns the rule "*.debug" into
// "%2A.debug".
bool VeskSettings::write()
{
    const Groups values = std::exchange(m_unwritten, {});
    QByteArray oldText;
    if (QFile old(m_fileName); old.exists()) {
        if (!old.open(QIODevice::ReadOnly))
            return false;
        oldText = withoutByteOrderMark(old.readAll());
        if (old.error() != QFile::NoError)
            return false;
    }
    QByteArray text = withValues(oldText, values);
    if (text == oldText)
        return true;
    if (text.size() == oldText.size()) // QSettings would take it for the file that it has read a moment ago
        text += '\n';

    return writeWholeFile(m_fileName, text, Readers::OwnerOnly);
}

QByteArray VeskSettings::withValues(QByteArray text, const Groups &groups) const
{
    if (text.endsWith('\n'))
        text.chop(1);
    QList<QByteArray> lines = text.isEmpty() ? QList<QByteArray>() : text.split('\n');
    for (auto group = groups.begin(); group != groups.end(); ++group) {
        const QByteArray name = group.key().toUtf8();
        QList<QByteArray> added;
        for (auto value = group->begin(); value != group->end(); ++value) {
            const QList<int> old = linesOfKey(lines, name, value.key().toUtf8());
            if (!old.isEmpty() && !contains(group.key(), value.key())) { // a default, although the line is there
                qCWarning(VeskArgumentLogCat, "%s: %s in [%s] is not read, it is taken for a part of the line above it",
                          qUtf8Printable(m_fileName), qUtf8Printable(value.key()), name.constData());
                continue;
            }
            for (int line : old)
                lines.removeAt(line);
            added.append(iniLine(value.key(), value.value()));
        }
        if (!added.isEmpty()) {
            const int begin = beginOfGroup(lines, name);
            lines = lines.mid(0, begin) + added + lines.mid(begin);
        }
    }
    return lines.join('\n') + '\n';
}

int VeskSettings::durationToMs(const QString &text, bool *ok)
{
    static const QRegularExpression format(QRegularExpression::anchoredPattern(
        QStringLiteral("(?:(\\d{1,2})h)?(?:(\\d{1,2})m)?(?:(\\d{1,2})s)?(\\d{1,3})?")));
    const QRegularExpressionMatch match = format.match(text);
    if (!match.hasMatch())
        qCCritical(VeskArgumentLogCat, "Invalid time format detected %ls", qUtf16Printable(text));

    const int hours = match.captured(1).toInt();
    const int minutes = match.captured(2).toInt();
    const int seconds = match.captured(3).toInt();
    const bool valid = match.hasMatch() && !text.isEmpty() && hours < 24 && minutes < 60 && seconds < 60;
    if (ok)
        *ok = valid;
    return valid ? ((hours * 60 + minutes) * 60 + seconds) * 1000 + match.captured(4).toInt() : 0;
}
