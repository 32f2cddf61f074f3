import QtQuick 2.15
import "qrc:/components/base" as Base

// A picture of the menu on its ground. One that cannot be read gives way to the theme's own.
// It is loaded when it is first seen, and kept while its page is hidden.
Rectangle {
    id: root

    property url source
    readonly property bool isReady: picture.image.status === Image.Ready

    color: "transparent"

    Base.RoundedImage {
        id: picture

        function load() {
            if (root.visible)
                source = root.source
        }

        anchors.fill: parent
        radius: root.radius

        Component.onCompleted: load()
    }

    Connections {
        target: root
        function onSourceChanged() { picture.load() }
        function onVisibleChanged() { picture.load() }
    }

    Connections {
        target: picture.image
        function onStatusChanged() {
            if (picture.image.status === Image.Error)
                picture.source = "qrc:/basic/img/404.png"
        }
    }
}
