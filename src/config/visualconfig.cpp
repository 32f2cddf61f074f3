/*
 * Fills the look from a JSON file or from a map sent by the back office. Both ways end in apply,
 * which checks the layout, updates the properties and sets `valid` to tell whether the data was
 * accepted. parseFromFile has to run first, since it sets the file name and the image folder that
 * parseFromIiko uses. A theme accepted from the back office is written to that same file, and so
 * is read at the next start.
 */
#include "visualconfig.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QSaveFile>
#include <QScreen>

Q_LOGGING_CATEGORY(ZetTheme, "zet.theme")

static bool isLayout(const QString &name)
{
    // The name has to equal a folder directly under the resource root, including upper and lower
    // case. An empty name or one with a slash in it therefore fails too.
    if (name == QLatin1String("components"))
        qCCritical(ZetTheme, "Components qrc is basic qrc and does not contain a layout.");
    else if (!QDir(QStringLiteral(":/")).entryList(QDir::Dirs | QDir::NoDotAndDotDot).contains(name))
        qCCritical(ZetTheme, "No layout found at :/%s.", qUtf8Printable(name));
    else
        return true;
    return false;
}

Theme::Theme(QObject *parent)
    : QObject(parent)
{
    m_layout = QStringLiteral("basic");
    m_currencyLabel = QStringLiteral("Руб");
    m_currencySymbol = QStringLiteral("₽");
    m_currencyFullLabel = QStringLiteral("РУБЛЕЙ");
    m_kopeckLabel = QStringLiteral("КОПЕЕК");
    m_scaleFactor = 1;
    m_fontScaleFactor = 1;

    if (const QScreen *screen = QGuiApplication::primaryScreen()) {
        // The screens are drawn for 1080 x 1920 pixels at 96 dots per inch.
        const QSize size = screen->size();
        // The shorter side is set against 1080 and the longer against 1920, so turning the screen
        // makes no difference: 2160 x 3840 and 3840 x 2160 both give 2.
        m_scaleFactor = qMax(qMin(size.width(), size.height()) / 1080.0, qMax(size.width(), size.height()) / 1920.0);
        // A higher logical resolution lowers the font factor: at scale 2 and 192 dots per inch it
        // is 2 * 96 / 192 = 1.
        m_fontScaleFactor = m_scaleFactor * 96 / screen->logicalDotsPerInch();
    }
}

void Theme::parseFromFile(const QString &path)
{
    m_filename = path + QLatin1String(".json");
    update_imgPath(QFileInfo(m_filename).absoluteDir().filePath(QStringLiteral("img")));

    QFile file(m_filename);
    const QJsonDocument document
        = file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()) : QJsonDocument();
    // A file that is missing, malformed or holds an array ends here as well. The file name and
    // image folder are set by then, so a theme of the back office can still be applied and saved.
    if (!document.isObject()) {
        qCCritical(ZetTheme, "Could not read theme file %s", qUtf8Printable(m_filename));
        update_valid(false);
        return;
    }
    QVariantMap theme = document.object().toVariantMap();
    // Replaces an "imgPath" from the file, where parseFromIiko writes one, so the folder beside
    // the file counts even after the files have been moved.
    theme.insert(QStringLiteral("imgPath"), m_imgPath);
    apply(theme);
}

void Theme::parseFromIiko(const QVariantMap &theme)
{
    QVariantMap data;
    // Other keys are dropped and reach neither the properties nor the file. A listed key that is
    // missing stays missing, so that apply can report it.
    for (const char *name : {"layout", "rotation", "currencyLabel", "currencySymbol", "currencyFullLabel",
                             "kopeckLabel", "scaleFactor", "fontScaleFactor", "colorPalette", "text"}) {
        const QString key = QLatin1String(name);
        if (theme.contains(key))
            data.insert(key, theme.value(key));
    }
    // The back office need not know this kiosk's screen, and cannot know its folders.
    if (data.value(QStringLiteral("scaleFactor")).toDouble() <= 0)
        data.insert(QStringLiteral("scaleFactor"), m_scaleFactor);
    if (data.value(QStringLiteral("fontScaleFactor")).toDouble() <= 0)
        data.insert(QStringLiteral("fontScaleFactor"), m_fontScaleFactor);
    data.insert(QStringLiteral("imgPath"), m_imgPath);

    if (!apply(data))
        return;
    // QSaveFile replaces the old file only on commit(), so a failed write leaves the former theme
    // readable. The new one stays in use for this run either way.
    QSaveFile file(m_filename);
    if (!file.open(QIODevice::WriteOnly) || file.write(QJsonDocument::fromVariant(data).toJson()) < 0 || !file.commit())
        qCWarning(ZetTheme, "Could not write theme file %s", qUtf8Printable(m_filename));
}

bool Theme::apply(const QVariantMap &theme)
{
    // Checked before any property changes, so an unknown layout leaves the present look in place.
    // A missing one passes here and is reported by take below.
    if (theme.contains(QStringLiteral("layout")) && !isLayout(theme.value(QStringLiteral("layout")).toString())) {
        update_valid(false);
        return false;
    }

    bool complete = true;
    // T comes from the update method, and the value is converted to it: a rotation sent as the
    // text "90" becomes 90. A missing key does not stop the run, so the log names all that are
    // missing, not just the first.
    const auto take = [&]<class T>(const char *key, bool (Theme::*update)(T)) {
        const auto value = theme.constFind(QLatin1String(key));
        if (value == theme.constEnd()) {
            qCCritical(ZetTheme, "%s must be in visualConfig", key);
            complete = false;
        } else {
            (this->*update)(value->value<T>());
        }
    };
    take("layout", &Theme::update_layout);
    take("rotation", &Theme::update_rotation);
    take("currencyLabel", &Theme::update_currencyLabel);
    take("currencySymbol", &Theme::update_currencySymbol);
    take("currencyFullLabel", &Theme::update_currencyFullLabel);
    take("kopeckLabel", &Theme::update_kopeckLabel);
    take("scaleFactor", &Theme::update_scaleFactor);
    take("fontScaleFactor", &Theme::update_fontScaleFactor);
    take("imgPath", &Theme::update_imgPath);
    if (!complete) {
        qCCritical(ZetTheme, "Theme not loaded. Not valid params in the in visualConfig.");
        update_valid(false);
        return false;
    }

    // Palette and texts may be missing and are then empty. The palette is set directly because its
    // signal is sent by hand at the end, when the texts and `valid` are already up to date for
    // whoever listens.
    m_colorPalette = theme.value(QStringLiteral("colorPalette")).toMap();
    update_text(theme.value(QStringLiteral("text")).toMap());
    update_valid(true);
    // The entry window confirms a theme on this signal, so an unchanged palette needs it too.
    emit colorPaletteChanged(m_colorPalette);
    return true;
}
