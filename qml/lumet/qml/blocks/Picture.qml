import QtQuick 2.15
import "qrc:/components"

// An illustration, fitted into a box: the restaurant's own from the theme folder, else the one that is built in.
Image {
    property string themeFile
    property string builtIn
    // In design pixels
    property size box: Qt.size(300, 300)

    width: box.width * Style.scaleFactor
    height: box.height * Style.scaleFactor
    // Only while shown, and so the folder is looked at anew each time.
    source: !visible ? "" : themeFile ? Style.themeImage(themeFile, builtIn) : builtIn
    sourceSize: Qt.size(width, height)
    fillMode: Image.PreserveAspectFit
    autoTransform: true
    asynchronous: true
}
