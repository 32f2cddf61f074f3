#include "screens.h"

#include "core.h"
#include "loyaltymachine.h"
#include "mediasupplier.h"
#include "qmltypes.h"
#include "secondtapfilter.h"
#include "uieventspy.h"

#include <QFont>
#include <QGuiApplication>
#include <QQmlContext>
#include <QQuickItem>
#include <QQuickWindow>

/// After an assignment to an object's property, the code of Qt 5.15's just-in-time compiler can leave a bare number
/// where the garbage collector expects a pointer, and a collection at that moment crashes. Any hot function can do so.
/// The choice is made before `main`, while no other thread reads the environment.
static void interpretScripts()
{
    qputenv("QV4_FORCE_INTERPRETER", "1");
}
Q_CONSTRUCTOR_FUNCTION(interpretScripts)

Screens::Screens(Core &core)
    : m_core(core)
{
    installEnglish();
    if (!core.isValid()) {
        load(QStringLiteral("qrc:/components/FatalError.qml"));
        return;
    }

    qInfo("%s loaded from prerendered BD", qUtf8Printable(core.getFontFamily()));
    QGuiApplication::setFont(QFont(core.getFontFamily()));
    registerQmlTypes();
    publishObjects();
    load(QStringLiteral("qrc:/components/Window.qml"));
    if (!m_window)
        return;
    new SecondTapFilter(m_window);

    // The theme was read before there was anybody to apply it.
    if (core.theme()->valid())
        emit core.theme()->colorPaletteChanged(core.theme()->colorPalette());

    updateScaleFactor();
    connect(m_window, &QWindow::widthChanged, this, &Screens::updateScaleFactor);
    connect(m_window, &QWindow::heightChanged, this, &Screens::updateScaleFactor);
    connect(&core, &Core::languageSwitched, this, &Screens::retranslate);
    QTimer::singleShot(chartStartDelay, this, [this] {
        m_core.machine()->start();
        m_core.loyaltyMachine()->start();
    });
}

Screens::~Screens()
{
    // The engine would delete its singletons while the window's bindings still read them.
    delete m_window;
}

/// English is the last resort for a text that the guest's language lacks. The translator that was installed last is
/// asked first, and `Core` may already have installed the language of the last run.
void Screens::installEnglish()
{
    m_english.load(QStringLiteral(":/components/english.qm"));
    QCoreApplication::installTranslator(&m_english);
    if (!m_core.isValid())
        return;
    for (Translator *language : *m_core.translationManager()->translations()) {
        if (language->isActive()) {
            QCoreApplication::removeTranslator(language);
            QCoreApplication::installTranslator(language);
        }
    }
}

void Screens::publishObjects()
{
    m_engine.addImageProvider(QStringLiteral("media"), m_core.mediaManager()->supplier());

    QQmlContext *context = m_engine.rootContext();
    context->setContextProperty(QStringLiteral("core"), &m_core);
    context->setContextProperty(QStringLiteral("storage"), m_core.storage());
    context->setContextProperty(QStringLiteral("customer"), m_core.customer());
    context->setContextProperty(QStringLiteral("machine"), m_core.machine());
    context->setContextProperty(QStringLiteral("loyaltyMachine"), m_core.loyaltyMachine());
    context->setContextProperty(QStringLiteral("theme"), m_core.theme()->layout());
    context->setContextProperty(QStringLiteral("eventSpy"), m_core.eventSpy());
    context->setContextProperty(QStringLiteral("settings"), m_core.settings());
    context->setContextProperty(QStringLiteral("translationManager"), m_core.translationManager());
}

void Screens::load(const QString &url)
{
    m_engine.load(QUrl(url));
    m_window = qobject_cast<QQuickWindow *>(m_engine.rootObjects().value(0));
    if (m_window)
        QQmlEngine::setObjectOwnership(m_window, QQmlEngine::CppOwnership);
}

/// A list or grid keeps the delegate of a removed row until the next frame.
static void dropRemovedDelegates(QQuickItem *item)
{
    if (item->inherits("QQuickItemView"))
        QMetaObject::invokeMethod(item, "forceLayout");
    for (QQuickItem *child : item->childItems())
        dropRemovedDelegates(child);
}

void Screens::retranslate()
{
    dropRemovedDelegates(m_window->contentItem()); // every binding is evaluated, and theirs would find no data
    m_engine.retranslate();
    qDebug("RETRANSLATED");
}

void Screens::updateScaleFactor()
{
    m_core.update_sf(qMax(m_window->height() / 1920.0, m_window->width() / 1080.0));
}
