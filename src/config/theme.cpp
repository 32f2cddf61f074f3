#include "theme.h"

#include "wholefile.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QScreen>

Q_LOGGING_CATEGORY(ZetTheme, "zet.theme")

static bool isLayout(const QString &name)
{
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
    if (const QScreen *screen = QGuiApplication::primaryScreen()) {
        // The screens are drawn for 1080 x 1920 pixels at 96 dots per inch.
        const QSize size = screen->size();
        m_scaleFactor = qMax(qMin(size.width(), size.height()) / 1080.0, qMax(size.width(), size.height()) / 1920.0);
        m_fontScaleFactor = m_scaleFactor * 96 / screen->logicalDotsPerInch();
    }
}

template <class T> void Theme::update(T &member, const T &value, void (Theme::*changed)())
{
    if (member == value)
        return;
    member = value;
    (this->*changed)();
}

void Theme::parseFromFile(const QString &path)
{
    m_filename = path + QLatin1String(".json");
    update(m_imgPath, QFileInfo(m_filename).absoluteDir().filePath(QStringLiteral("img")), &Theme::imgPathChanged);

    QFile file(m_filename);
    const QJsonDocument document
        = file.open(QIODevice::ReadOnly) ? QJsonDocument::fromJson(file.readAll()) : QJsonDocument();
    if (!document.isObject()) {
        qCCritical(ZetTheme, "Could not read theme file %s", qUtf8Printable(m_filename));
        update_valid(false);
        return;
    }
    QVariantMap theme = document.object().toVariantMap();
    addWhatTheKioskKnows(theme);
    apply(theme);
}

void Theme::parseFromIiko(const QVariantMap &theme)
{
    QVariantMap data;
    for (const char *name : {"layout", "rotation", "currencyLabel", "currencySymbol", "currencyFullLabel",
                             "kopeckLabel", "scaleFactor", "fontScaleFactor", "colorPalette", "text"}) {
        const QString key = QLatin1String(name);
        if (theme.contains(key))
            data.insert(key, theme.value(key));
    }
    addWhatTheKioskKnows(data);

    if (!apply(data))
        return;
    if (!writeWholeFile(m_filename, QJsonDocument::fromVariant(data).toJson()))
        qCWarning(ZetTheme, "Could not write theme file %s", qUtf8Printable(m_filename));
}

/// Whoever writes a theme need not know this kiosk's screen, and cannot know its folders.
void Theme::addWhatTheKioskKnows(QVariantMap &theme) const
{
    const auto replaceUnlessUsable = [&theme](const QString &key, double known) {
        // An 8K screen needs 4. Drawing for a hundred, meant as a percentage, takes all time and memory there is, and
        // "NaN" passes for a number.
        const double factor = theme.value(key).toDouble();
        if (!(factor > 0 && factor <= 10))
            theme.insert(key, known);
    };
    replaceUnlessUsable(QStringLiteral("scaleFactor"), m_scaleFactor);
    replaceUnlessUsable(QStringLiteral("fontScaleFactor"), m_fontScaleFactor);
    theme.insert(QStringLiteral("imgPath"), m_imgPath);
}

bool Theme::apply(const QVariantMap &theme)
{
    if (theme.contains(QStringLiteral("layout")) && !isLayout(theme.value(QStringLiteral("layout")).toString())) {
        update_valid(false);
        return false;
    }

    bool complete = true;
    const auto take = [&]<class T>(const char *key, T &member, void (Theme::*changed)()) {
        const auto value = theme.constFind(QLatin1String(key));
        if (value == theme.constEnd()) {
            qCCritical(ZetTheme, "%s must be in visualConfig", key);
            complete = false;
        } else {
            update(member, value->value<T>(), changed);
        }
    };
    take("layout", m_layout, &Theme::layoutChanged);
    take("rotation", m_rotation, &Theme::rotationChanged);
    take("currencyLabel", m_currencyLabel, &Theme::currencyLabelChanged);
    take("currencySymbol", m_currencySymbol, &Theme::currencySymbolChanged);
    take("currencyFullLabel", m_currencyFullLabel, &Theme::currencyFullLabelChanged);
    take("kopeckLabel", m_kopeckLabel, &Theme::kopeckLabelChanged);
    take("scaleFactor", m_scaleFactor, &Theme::scaleFactorChanged);
    take("fontScaleFactor", m_fontScaleFactor, &Theme::fontScaleFactorChanged);
    take("imgPath", m_imgPath, &Theme::imgPathChanged);
    if (!complete) {
        qCCritical(ZetTheme, "Theme not loaded. Not valid params in the in visualConfig.");
        update_valid(false);
        return false;
    }

    m_colorPalette = theme.value(QStringLiteral("colorPalette")).toMap();
    update_text(theme.value(QStringLiteral("text")).toMap());
    update_valid(true);
    // The entry window confirms a theme on this signal, so an unchanged palette needs it too.
    emit colorPaletteChanged(m_colorPalette);
    return true;
}
