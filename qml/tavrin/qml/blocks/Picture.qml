import QtQuick 2.15

// One of the theme's own pictures, drawn at the size it is shown in.
Image {
    sourceSize: Qt.size(width, height)
    fillMode: Image.PreserveAspectFit
    autoTransform: true
    asynchronous: true
}
