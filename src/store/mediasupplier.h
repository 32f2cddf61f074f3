#pragma once

#include <QLoggingCategory>
#include <QQuickImageProvider>

Q_DECLARE_LOGGING_CATEGORY(MEDIASUPPLIER)

/// Shows the screens the cached pictures: "image://media/" followed by the media id.
class MediaSupplier : public QObject, public QQuickImageProvider
{
    Q_OBJECT

public:
    explicit MediaSupplier(QObject *parent);

    QImage requestImage(const QString &id, QSize *size, const QSize &requestedSize) override;

private:
    static QImage loadImage(const QString &path, QSize *size, const QSize &requestedSize);
};
