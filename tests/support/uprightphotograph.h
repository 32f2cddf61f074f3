#pragma once

#include <QBuffer>
#include <QPainter>

/// A photograph of 500 x 1000, red above and blue below. As cameras do, it is stored lying, with a note.
inline QByteArray uprightPhotograph()
{
    QImage lying(1000, 500, QImage::Format_RGB32);
    lying.fill(Qt::blue);
    QPainter(&lying).fillRect(0, 0, 500, 500, Qt::red);
    QBuffer file;
    lying.save(&file, "jpg");
    // An Exif block whose only entry, the orientation, is 6: the left edge belongs at the top.
    const char *note = "ffe1 0022 457869660000 4d4d002a00000008 0001 0112 0003 00000001 00060000 00000000";
    return file.buffer().insert(2, QByteArray::fromHex(note));
}
