#pragma once

#include <QFileSystemWatcher>
#include <QTimer>
#include <QUrl>

/// Which pictures of the menu are there. The menu is shown before they are downloaded, and an image that has once
/// failed would not try again. QML knows it as the singleton `MediaFiles`.
class MediaFiles : public QObject
{
    Q_OBJECT
    /// The id of the picture that stands in for a missing one. Its signal comes whenever more have arrived, so a
    /// binding that has fallen back on it looks again.
    Q_PROPERTY(QString substitute READ substitute NOTIFY arrived)

public:
    explicit MediaFiles(QObject *parent = nullptr);

    Q_INVOKABLE static bool has(const QString &id);
    /// For a video, which no image provider can serve.
    Q_INVOKABLE static QUrl url(const QString &id);
    static QString substitute();

signals:
    void arrived();

private:
    QFileSystemWatcher m_watcher{this};
    QTimer m_gathering{this};
};
