#include "theme.h"

#include "wholefile.h"

#include <QColor>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QScreen>

Q_LOGGING_CATEGORY(ZetTheme, "zet.theme")

/// Why there is no such layout; empty when there is one.
static QString findLayoutFault(const QString &name)
{
    if (name == QLatin1String("components"))
        return QStringLiteral("Components qrc is basic qrc and does not contain a layout.");
    if (!QDir(QStringLiteral(":/")).entryList(QDir::Dirs | QDir::NoDotAndDotDot).contains(name))
        return QStringLiteral("No layout found at :/%1.").arg(name);
    return {};
}

/// The first of those that the layout basic needs. The other layouts need none. What is no colour would be black.
static QString findMissingColor(const QVariantMap &palette)
{
    for (const char *name :
         {"background", "backgroundOn", "surfaceLowest", "surfaceLow", "surface", "surfaceHigh", "surfaceHighest",
          "surfaceOn", "surfaceVariant", "surfaceVariantOn", "primary", "primaryOn", "primaryContainer",
          "primaryContainerOn", "secondary", "secondaryOn", "secondaryContainer", "secondaryContainerOn"}) {
        if (!QColor::isValidColor(palette.value(QLatin1String(name)).toString()))
            return QLatin1String(name);
    }
    return {};
}

Theme::Theme(QObject *parent)
    : QObject(parent)
{
    if (const QScreen *screen = QGuiApplication::primaryScreen()) {
        fitScreen(*screen);
        // The monitor may be switched on after the kiosk.
        connect(screen, &QScreen::geometryChanged, this, [this, screen] { fitScreen(*screen); });
    }
}

template <class T> void Theme::update(T &member, const T &value, void (Theme::*changed)())
{
    if (member == value)
        return;
    member = value;
    (this->*changed)();
}

void Theme::fitScreen(const QScreen &screen)
{
    // The screens are drawn for 1080 x 1920 pixels at 96 dots per inch.
    const QSize size = screen.size();
    const double factor = qMax(qMin(size.width(), size.height()) / 1080.0, qMax(size.width(), size.height()) / 1920.0);
    const double fontFactor = factor * 96 / screen.logicalDotsPerInch();
    if (!m_namedFactors.contains(QStringLiteral("scaleFactor")))
        update(m_scaleFactor, factor, &Theme::scaleFactorChanged);
    if (!m_namedFactors.contains(QStringLiteral("fontScaleFactor")))
        update(m_fontScaleFactor, fontFactor, &Theme::fontScaleFactorChanged);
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
    if (theme.contains(QStringLiteral("imgPath"))) {
        // An earlier version has written the file, with the factors of whatever screen it then had.
        qCWarning(ZetTheme, "Left out scaleFactor %s and fontScaleFactor %s of an earlier version",
                  qUtf8Printable(theme.take(QStringLiteral("scaleFactor")).toString()),
                  qUtf8Printable(theme.take(QStringLiteral("fontScaleFactor")).toString()));
    }
    keepNamedFactors(theme);
    apply(theme);
    const QString fault = m_valid ? findFault(theme) : QString();
    if (!fault.isEmpty()) // a missing colour, for which the screens have one of their own
        qCCritical(ZetTheme, "%s", qUtf8Printable(fault));
}

QString Theme::findFault(const QVariantMap &theme)
{
    for (const char *key :
         {"layout", "rotation", "currencyLabel", "currencySymbol", "currencyFullLabel", "kopeckLabel"}) {
        if (!theme.contains(QLatin1String(key)))
            return QStringLiteral("%1 must be in visualConfig").arg(QLatin1String(key));
    }
    const QString layout = theme.value(QStringLiteral("layout")).toString();
    const QString fault = findLayoutFault(layout);
    if (!fault.isEmpty() || layout != QLatin1String("basic"))
        return fault;
    const QString color = findMissingColor(theme.value(QStringLiteral("colorPalette")).toMap());
    return color.isEmpty() ? QString() : QStringLiteral("color `%1` must be in color palette").arg(color);
}

void Theme::parseFromIiko(const QVariantMap &theme)
{
    const QString fault = findFault(theme);
    if (!fault.isEmpty()) {
        qCCritical(ZetTheme, "%s", qUtf8Printable(fault));
        return;
    }

    QVariantMap data;
    for (const char *name : {"layout", "rotation", "currencyLabel", "currencySymbol", "currencyFullLabel",
                             "kopeckLabel", "scaleFactor", "fontScaleFactor", "colorPalette", "text"}) {
        const QString key = QLatin1String(name);
        if (theme.contains(key))
            data.insert(key, theme.value(key));
    }
    keepNamedFactors(data);

    apply(data);
    if (!writeWholeFile(m_filename, QJsonDocument::fromVariant(data).toJson()))
        qCWarning(ZetTheme, "Could not write theme file %s", qUtf8Printable(m_filename));
}

/// A theme need not name the factors. Those of the screen stay out of the file, since the next start may see another.
void Theme::keepNamedFactors(QVariantMap &theme)
{
    for (const QString &key : {QStringLiteral("scaleFactor"), QStringLiteral("fontScaleFactor")}) {
        // An 8K screen needs 4. Drawing for a hundred, meant as a percentage, takes all time and memory there is, and
        // "NaN" passes for a number.
        const double factor = theme.take(key).toDouble();
        if (factor > 0 && factor <= 10)
            m_namedFactors.insert(key, factor);
    }
    theme.insert(m_namedFactors);
}

void Theme::apply(const QVariantMap &theme)
{
    const auto layout = theme.constFind(QStringLiteral("layout"));
    const QString fault = layout == theme.constEnd() ? QString() : findLayoutFault(layout->toString());
    if (!fault.isEmpty()) {
        qCCritical(ZetTheme, "%s", qUtf8Printable(fault));
        update_valid(false);
        return;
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
    update(m_scaleFactor, theme.value(QStringLiteral("scaleFactor"), m_scaleFactor).toDouble(),
           &Theme::scaleFactorChanged);
    update(m_fontScaleFactor, theme.value(QStringLiteral("fontScaleFactor"), m_fontScaleFactor).toDouble(),
           &Theme::fontScaleFactorChanged);
    if (!complete) {
        qCCritical(ZetTheme, "Theme not loaded. Not valid params in the in visualConfig.");
        update_valid(false);
        return;
    }

    m_colorPalette = theme.value(QStringLiteral("colorPalette")).toMap();
    update_text(theme.value(QStringLiteral("text")).toMap());
    update_valid(true);
    // The entry window confirms a theme on this signal, so an unchanged palette needs it too.
    emit colorPaletteChanged(m_colorPalette);
}
