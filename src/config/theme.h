#pragma once

#include "qmlproperty.h"

#include <QVariantMap>

class QScreen;

/// The look of the installation: which theme bundle is shown, with its palette, texts, currency words and scale.
/// It comes from the theme file, until the back office sends a newer one, which is kept in that file.
class Theme : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QString layout READ layout NOTIFY layoutChanged)
    Q_PROPERTY(int rotation READ rotation NOTIFY rotationChanged)
    Q_PROPERTY(QString currencyLabel READ currencyLabel NOTIFY currencyLabelChanged)
    Q_PROPERTY(QString currencySymbol READ currencySymbol NOTIFY currencySymbolChanged)
    Q_PROPERTY(QString currencyFullLabel READ currencyFullLabel NOTIFY currencyFullLabelChanged)
    Q_PROPERTY(QString kopeckLabel READ kopeckLabel NOTIFY kopeckLabelChanged)
    Q_PROPERTY(double scaleFactor READ scaleFactor NOTIFY scaleFactorChanged)
    Q_PROPERTY(double fontScaleFactor READ fontScaleFactor NOTIFY fontScaleFactorChanged)
    Q_PROPERTY(QString imgPath READ imgPath NOTIFY imgPathChanged)
    /// Its signal comes with every accepted theme, whether or not the palette is a new one.
    QML_READONLY_AUTO_PROPERTY(QVariantMap, colorPalette)
    QML_READONLY_AUTO_PROPERTY(QVariantMap, text)
    QML_READONLY_AUTO_PROPERTY(bool, valid)

public:
    explicit Theme(QObject *parent = nullptr);

    QString layout() const { return m_layout; }
    int rotation() const { return m_rotation; }
    QString currencyLabel() const { return m_currencyLabel; }
    QString currencySymbol() const { return m_currencySymbol; }
    QString currencyFullLabel() const { return m_currencyFullLabel; }
    QString kopeckLabel() const { return m_kopeckLabel; }
    double scaleFactor() const { return m_scaleFactor; }
    double fontScaleFactor() const { return m_fontScaleFactor; }
    QString imgPath() const { return m_imgPath; }

    /// `path` is given without its ending ".json".
    void parseFromFile(const QString &path);
    /// Takes a theme over, and keeps it in the file, unless it has a fault.
    void parseFromIiko(const QVariantMap &theme);
    /// Why the screens cannot be shown in a theme of the back office; empty when they can.
    static QString findFault(const QVariantMap &theme);

signals:
    void layoutChanged();
    void rotationChanged();
    void currencyLabelChanged();
    void currencySymbolChanged();
    void currencyFullLabelChanged();
    void kopeckLabelChanged();
    void scaleFactorChanged();
    void fontScaleFactorChanged();
    void imgPathChanged();

private:
    template <class T> void update(T &member, const T &value, void (Theme::*changed)());
    void fitScreen(const QScreen &screen);
    void keepNamedFactors(QVariantMap &theme);
    void apply(const QVariantMap &theme);

    QString m_filename;
    QString m_layout = QStringLiteral("basic");
    int m_rotation = 0;
    QString m_currencyLabel = QStringLiteral("Руб");
    QString m_currencySymbol = QStringLiteral("₽");
    QString m_currencyFullLabel = QStringLiteral("РУБЛЕЙ");
    QString m_kopeckLabel = QStringLiteral("КОПЕЕК");
    double m_scaleFactor = 1;
    double m_fontScaleFactor = 1;
    QVariantMap m_namedFactors; ///< by the file or the back office, by their keys
    QString m_imgPath;
};
