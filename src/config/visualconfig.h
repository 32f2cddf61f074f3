#pragma once

#include "qmlproperty.h"

#include <QVariantMap>

/// The look of the installation: which theme bundle is shown, with its palette, texts, currency words and scale.
/// It comes from the theme file, until the back office sends a newer one, which is kept in that file.
class Theme : public QObject
{
    Q_OBJECT
    QML_READONLY_AUTO_PROPERTY(QString, layout)
    QML_READONLY_AUTO_PROPERTY(int, rotation)
    QML_READONLY_AUTO_PROPERTY(QString, currencyLabel)
    QML_READONLY_AUTO_PROPERTY(QString, currencySymbol)
    QML_READONLY_AUTO_PROPERTY(QString, currencyFullLabel)
    QML_READONLY_AUTO_PROPERTY(QString, kopeckLabel)
    QML_READONLY_AUTO_PROPERTY(double, scaleFactor)
    QML_READONLY_AUTO_PROPERTY(double, fontScaleFactor)
    QML_READONLY_AUTO_PROPERTY(QString, imgPath)
    /// Its signal comes with every accepted theme, whether or not the palette is a new one.
    QML_READONLY_AUTO_PROPERTY(QVariantMap, colorPalette)
    QML_READONLY_AUTO_PROPERTY(QVariantMap, text)
    QML_READONLY_AUTO_PROPERTY(bool, valid)

public:
    explicit Theme(QObject *parent = nullptr);

    /// `path` is given without its ending ".json".
    void parseFromFile(const QString &path);
    void parseFromIiko(const QVariantMap &theme);

private:
    /// Whether the data was accepted.
    bool apply(const QVariantMap &theme);

    QString m_filename;
};
