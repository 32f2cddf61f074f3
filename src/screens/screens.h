#pragma once

#include <QQmlApplicationEngine>
#include <QTranslator>

class Core;
class QQuickWindow;

/// All that the guest sees: hands the kiosk's objects to QML, shows the entry window and then starts the charts. For a
/// `Core` that is not valid it shows the fatal-error window instead, and starts nothing.
///
/// It must go before `Core` does.
class Screens : public QObject
{
    Q_OBJECT

public:
    /// How long the window has to come up before the charts start, in milliseconds.
    static inline int chartStartDelay = 2000;

    explicit Screens(Core &core);
    ~Screens() override;

    /// Null when it could not be loaded.
    QQuickWindow *window() const { return m_window; }
    QQmlEngine *engine() { return &m_engine; }

private:
    void installEnglish();
    void publishObjects();
    void load(const QString &url);
    void retranslate();
    void updateScaleFactor();

    Core &m_core;
    QTranslator m_english;
    QQmlApplicationEngine m_engine;
    QQuickWindow *m_window = nullptr;
};
