import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// An illustration: the restaurant's own from the theme folder, else the one that is built in.
Item {
    id: root

    property string themeFile
    property string fallback
    // In design pixels. The picture is fitted into this box; without one it has its own size.
    property size box: Qt.size(0, 0)
    property alias source: image.source
    property alias cache: image.cache

    // Depends on `visible`, so that the folder is looked at again each time the picture is shown.
    readonly property string resolvedSource: {
        void visible
        const builtIn = fallback ? "qrc:/basic/img/" + fallback : ""
        return themeFile ? Style.themeImage(themeFile, builtIn) : builtIn
    }
    readonly property bool isEmpty: source.toString() === ""

    implicitWidth: isEmpty ? 0 : (box.width || image.sourceSize.width) * Style.scaleFactor
    implicitHeight: isEmpty ? 0 : (box.height || image.sourceSize.height) * Style.scaleFactor
    Layout.alignment: Qt.AlignHCenter
    // Smaller than its size where there is no room, never larger.
    Layout.fillWidth: true
    Layout.fillHeight: true
    Layout.maximumWidth: implicitWidth
    Layout.maximumHeight: implicitHeight

    Image {
        id: image
        anchors.fill: parent
        source: root.resolvedSource
        sourceSize: root.box.width > 0 ? Qt.size(root.box.width * Style.scaleFactor, root.box.height * Style.scaleFactor)
                                       : undefined
        fillMode: Image.PreserveAspectFit
        autoTransform: true
        asynchronous: true
        mipmap: true
    }
}
