#pragma once

#include <QLoggingCategory>
#include <QQuickImageProvider>

#include <optional>

Q_DECLARE_LOGGING_CATEGORY(MEDIASUPPLIER)

/// Shows the screens the cached pictures: "image://media/" followed by the media id.
class MediaSupplier : public QObject, public QQuickImageProvider
{
    Q_OBJECT

public:
    explicit MediaSupplier(QObject *parent);

    QImage requestImage(const QString &id, QSize *size, const QSize &requestedSize) override;

private:
    /// Nothing when there is no such file; a null image when it holds no picture.
    std::optional<QImage> loadImage(const QString &id) const;
};
