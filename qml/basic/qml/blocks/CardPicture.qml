import QtQuick 2.15
import "qrc:/components/base" as Base

// A picture of the menu on its ground. One that cannot be read gives way to the theme's own.
Rectangle {
    id: root

    property url source
    property bool isMissing: false
    readonly property bool isReady: picture.image.status === Image.Ready

    color: "transparent"
    onSourceChanged: isMissing = false

    Base.RoundedImage {
        id: picture
        anchors.fill: parent
        radius: root.radius
        source: root.isMissing ? "qrc:/basic/img/404.png" : root.source
    }

    Connections {
        target: picture.image
        function onStatusChanged() {
            if (picture.image.status === Image.Error)
                root.isMissing = true
        }
    }
}
