import QtQuick 2.15
import ".."

// A picture whose own size is taken for design pixels.
Image {
    width: implicitWidth * Style.scaleFactor
    height: implicitHeight * Style.scaleFactor
    mipmap: Style.scaleFactor < 1
}
