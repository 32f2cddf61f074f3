#define QT_STATICPLUGIN // it is part of the program

#include <QBuffer>
#include <QImageIOPlugin>
#include <QImageReader>

/// A picture's file on its way to Qt's own reader.
class PngContent : public QBuffer
{
};

/// Reads a PNG with transparency whole. Qt's own reader makes it small line by line, and so mixes the black of the
/// transparent pixels into the edge of what is shown.
class TransparentPng : public QImageIOHandler
{
public:
    explicit TransparentPng(QIODevice *device)
    {
        m_content.setData(device->readAll());
        m_content.open(QIODevice::ReadOnly);
        m_reader.setDevice(&m_content);
    }

    // Qt asks this while it holds the lock under which it looks for a reader, so `m_reader` would wait for ever.
    bool canRead() const override { return !m_content.atEnd(); }

    bool read(QImage *image) override
    {
        if (!m_reader.read(image))
            return false;
        // Here transparent pixels have no colour that could be mixed in. In place, or a large picture would be held
        // twice.
        image->convertTo(QImage::Format_ARGB32_Premultiplied);
        return true;
    }

    // Without `ScaledSize`, so `QImageReader` makes small what has been read.
    bool supportsOption(ImageOption option) const override { return option == Size; }
    QVariant option(ImageOption option) const override { return option == Size ? m_reader.size() : QVariant(); }

private:
    PngContent m_content;
    QImageReader m_reader;
};

/// Qt asks it before its own reader, for the menu's pictures as for those of the themes.
class TransparentPngPlugin : public QImageIOPlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QImageIOHandlerFactoryInterface_iid FILE "transparentpng.json")

public:
    // Under the same lock, so it looks at the file's first bytes itself.
    Capabilities capabilities(QIODevice *device, const QByteArray &) const override
    {
        if (!device || !device->isReadable() || dynamic_cast<PngContent *>(device))
            return {};
        const QByteArray start = device->peek(26);
        const bool hasAlpha = start.size() == 26 && start[25] & 4; // in the colour type
        return hasAlpha && start.startsWith("\x89PNG\r\n") ? CanRead : Capabilities();
    }

    QImageIOHandler *create(QIODevice *device, const QByteArray &) const override { return new TransparentPng(device); }
};

#include "transparentpng.moc"
