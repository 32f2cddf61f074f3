/*
 * Fetches the menu and the theme from the back office and replaces them only while the kiosk is
 * out of service. Both follow the same path: the machine asks for processing, a request goes out
 * unless one is pending, and the answer is dropped, asked for again or parsed. menuUpdated() and
 * themeUpdated() tell whether an update is still due, and their change signals pass this on to the
 * machine. Pictures and translations that come from local files are supplied here as well.
 */
#include "core.h"

#include "corelog.h"

#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>

static const QString themeTrouble = QStringLiteral("theme");

void Core::connectMenu()
{
    connect(model(), &TheDataModel::menuUpdateProcessingTrue, this, &Core::menuUpdate, Qt::QueuedConnection);
    // News that arrives while a request is under way means that its answer may already be old;
    // onRequestMenu() then asks again instead of parsing it.
    connect(&m_iiko, &IikoConnector::onMenuChanged, this, [this] { m_isMenuRequestOutdated = true; });
    connect(&m_iiko, &IikoConnector::onRpcRequestMenu, this, &Core::onRequestMenu, Qt::QueuedConnection);
    connect(&m_iiko, &IikoConnector::onRpcRequestMenuError, this, [this] {
        qCWarning(CORE, "Menu updating failed");
        // The machine is told whether an update is still due, not whether this one went well.
        // After a failed request the flag normally still stands, so the result is true.
        m_machine->setMenuUpdateResult(m_iiko.menuUpdated());
    });
    connect(&m_iiko, &IikoConnector::menuUpdatedChanged, this, [this](bool isPending) {
        m_machine->setMenuUpdateResult(isPending);
        m_machine->toNextFromIdle();
        // A new menu on its way lifts the block that onMenuRejected() put on for the previous one.
        if (isPending)
            m_machine->setEnabled(MenuParseError);
    });
    connect(&m_data, &Data::dataConsideredValid, this, [this] {
        qCInfo(CORE, "Menu parsed successfully");
        // The menu of the last run is no answer to the back office's news.
        if (m_valid)
            m_iiko.update_menuUpdated(false);
    });
    connect(&m_data, &Data::dataConsideredInvalid, this, &Core::onMenuRejected);
    connect(&m_data, &Data::storeTranslation, m_translationManager, &TranslationManager::addTranslation);
    connect(&m_data, &Data::forgetTranslations, m_translationManager, &TranslationManager::forgetMenuTexts);
    connect(&m_data, &Data::requestImage, &m_mediaManager,
            qOverload<const MediaInfo::MediaRoleData &>(&MediaManager::reserveMedia));
    // Everything has to be supplied anew: the pictures from local files, those of the languages,
    // and then those of the menu.
    connect(&m_mediaManager, &MediaManager::emptied, this, [this] {
        storeOwnPictures();
        reserveLanguagePictures();
        m_data.requestImages();
    });

    // The stop list does not change under a guest's fingers.
    connect(&m_iiko, &IikoConnector::onRpcRemainingAmountsChanged, &m_data, &Data::planProductChangeAvailability);
    // Outside idle the change stays planned; menuUpdate() applies it as well.
    connect(&m_data, &Data::productAvailabilityChangePending, this, [this] {
        if (m_machine->isActive("IDLE"))
            m_data.doProductChangeAvailability();
    });
}

void Core::connectTheme()
{
    connect(model(), &TheDataModel::themeUpdateProcessingTrue, this, &Core::themeUpdate, Qt::QueuedConnection);
    connect(&m_iiko, &IikoConnector::onThemeChanged, this, [this] { m_isThemeRequestOutdated = true; });
    connect(&m_iiko, &IikoConnector::onRpcRequestTheme, this, &Core::onRequestTheme);
    connect(&m_iiko, &IikoConnector::onRpcRequestThemeError, this, [this] {
        qCWarning(CORE, "Theme updating failed");
        m_machine->setThemeUpdateResult(m_iiko.themeUpdated());
    });
    connect(&m_iiko, &IikoConnector::themeUpdatedChanged, this, [this](bool isPending) {
        m_machine->setThemeUpdateResult(isPending);
        m_machine->toNextFromIdle();
    });
    // The default picture is chosen by the theme's image path and layout, so it has to be stored
    // again when the layout changes.
    connect(m_theme, &Theme::layoutChanged, this, &Core::updateDefaultImage);
    connect(m_translationManager, &TranslationManager::retranslate, this, &Core::languageSwitched);
    connect(m_translationManager, &TranslationManager::translationLoadSuccess, this, &Core::loadThemeTranslations);
}

/// Only then may the menu or the theme be replaced. An answer that comes later was asked for more than once.
bool Core::isOutOfService() const
{
    return m_machine->isActive("MAINTENANCE") || m_machine->isActive("CHECKS_DELAY") || m_machine->isActive("DISABLED");
}

void Core::menuUpdate()
{
    qCDebug(CORE) << "Core::menuUpdate: iiko.menuUpdated =" << m_iiko.menuUpdated();
    if (!m_iiko.menuUpdated())
        return m_machine->setMenuUpdateResult(false);

    m_data.doProductChangeAvailability();
    // The outdated mark is left as it is here, so news that came after the pending request still
    // causes a second one.
    if (m_iiko.isPending(RpcMethod::GetDirectory)) // the last maintenance was over before it had arrived
        return;
    // Cleared before sending: whatever is announced from now on may be missing from the answer.
    m_isMenuRequestOutdated = false;
    m_iiko.reqWrapper(RpcMethod::GetDirectory);
}

void Core::onRequestMenu(const QJsonObject &menu)
{
    // An answer that comes once the kiosk is back in service is dropped. The update stays due, and
    // the next processing asks for it again.
    if (!m_iiko.menuUpdated() || !isOutOfService())
        return;
    if (m_isMenuRequestOutdated)
        return menuUpdate();
    // The verdict comes back through dataConsideredValid or dataConsideredInvalid, and only these
    // end the update.
    m_data.fromIikoJson(menu);
}

void Core::onMenuRejected(const QString &reason)
{
    qCCritical(CORE, "Menu parsed unsuccessfully");
    if (!m_valid) // it was the menu of the last run, and the back office's is still to come
        return;
    m_machine->setDisabled(MenuParseError, reason);
    m_iiko.update_menuUpdated(false);
    // Must come last. Dropping the flag above makes its change signal hand false to the machine,
    // and this call replaces that with true.
    m_machine->setMenuUpdateResult(true);
}

void Core::themeUpdate()
{
    if (!m_iiko.themeUpdated())
        return m_machine->setThemeUpdateResult(false);

    if (m_iiko.isPending(RpcMethod::GetTheme))
        return;
    m_isThemeRequestOutdated = false;
    m_iiko.reqWrapper(RpcMethod::GetTheme);
}

void Core::onRequestTheme(const QJsonObject &themeJson)
{
    if (!m_iiko.themeUpdated() || !isOutOfService())
        return;
    if (m_isThemeRequestOutdated)
        return themeUpdate();

    const QVariantMap theme = themeJson.toVariantMap();
    // The whole theme is checked before anything is touched, so a refused one leaves translators,
    // pictures and look as they were. An empty string means that no fault was found.
    const QString fault = Theme::findFault(theme);
    if (!fault.isEmpty())
        return onThemeRefused(fault);
    m_toldTrouble.remove(themeTrouble);
    // The translators come first, since reserveLanguagePictures() walks through the list that they
    // fill.
    m_translationManager->loadTranslators(theme.value(QStringLiteral("language")).toMap());
    reserveLanguagePictures();
    m_theme->parseFromIiko(theme);
}

void Core::reserveLanguagePictures()
{
    for (const Translator *language : *m_translationManager->translations()) {
        if (!language->imageId().isEmpty())
            m_mediaManager.reserveMedia(MediaInfo::MediaRoleData{language->imageId()});
    }
}

/// The kiosk keeps its look, and sells. It is offered the same theme again with every connection. Without a look it
/// asks on: it would not even know the currency.
void Core::onThemeRefused(const QString &fault)
{
    const QString message = QStringLiteral("Theme not loaded. %1").arg(fault);
    // The same theme may be refused again and again, so the log gets an entry only when the
    // message differs from the last one told.
    if (m_toldTrouble.value(themeTrouble) != message)
        qCCritical(CORE, "%s", qUtf8Printable(message));
    reportTrouble(themeTrouble, message);
    // With a usable theme, dropping the flag tells the machine through themeUpdatedChanged that
    // nothing is due. Otherwise the flag stays set and the machine is told so directly.
    if (m_theme->valid())
        m_iiko.update_themeUpdated(false);
    else
        m_machine->setThemeUpdateResult(true);
}

void Core::themeIikoUpdate()
{
    qCInfo(CORE, "Theme loaded successfully");
    // The change signal of this flag hands false to the machine and lets it try to leave idle.
    m_iiko.update_themeUpdated(false);
}

void Core::loadThemeTranslations()
{
    QFile file(configFile(QStringLiteral("themeTranslations.json")));
    // The file is optional: without it, the translations stay as they are and nothing is logged.
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
        return;

    const QByteArray text = file.readAll();
    QJsonParseError error;
    const QJsonObject contexts = QJsonDocument::fromJson(text, &error).object();
    if (error.error != QJsonParseError::NoError) {
        // The line is found by counting the line breaks before the error: with two of them ahead
        // of the offset, it is 1 + 2 = 3.
        qCWarning(CORE) << "Core::loadThemeTranslations: Failed to parse translations JSON file :" << file.fileName()
                        << "Error:" << error.errorString() << "near line:" << 1 + text.left(error.offset).count('\n');
        return;
    }

    // The file nests three levels: context, source text, and an object with its translations. A
    // value that is not an object reads as an empty one, so such a context adds nothing.
    for (auto context = contexts.begin(); context != contexts.end(); ++context) {
        const QJsonObject sources = context->toObject();
        for (auto source = sources.begin(); source != sources.end(); ++source)
            m_translationManager->addTranslations(context.key(), source.key(), {}, source->toObject().toVariantHash());
    }
}

bool Core::checkFileExists(const QString &file) const
{
    // Cuts off the first five characters without looking at them, so the argument must start with
    // the prefix: "file:/a/b.png" is looked up as "/a/b.png".
    return QFileInfo::exists(file.mid(QLatin1String("file:").size()));
}

/// Those that nobody can be asked for.
void Core::storeOwnPictures()
{
    updateDefaultImage();
    if (m_settings.showAllMenuGroup())
        setUniversalGroupImage();
}

void Core::updateDefaultImage()
{
    const QString path = m_theme->imgPath() + QLatin1String("/defaultImage.png");
    // Falls back to the picture built into the resources for the current layout when the theme
    // brings none.
    storePicture(MediaInfo::defaultImageRole,
                 QFileInfo::exists(path) ? path : QStringLiteral(":/%1/img/404.png").arg(m_theme->layout()));
}

void Core::setUniversalGroupImage()
{
    const QString path = m_theme->imgPath() + QLatin1String("/allMenu.png");
    // There is no fallback here: without the theme's file, nothing is stored for the group and a
    // warning is logged.
    if (QFileInfo::exists(path))
        storePicture(GoodsGroup::universalGroupImage, path);
    else
        qCWarning(CORE) << path << "was not found";
}

void Core::storePicture(const QString &id, const QString &path)
{
    QFile file(path);
    // A file that cannot be opened is stored as empty data under the same id, so the entry is
    // still written.
    m_mediaManager.storeMedia({id}, file.open(QIODevice::ReadOnly) ? file.readAll().toBase64() : QByteArray());
}
