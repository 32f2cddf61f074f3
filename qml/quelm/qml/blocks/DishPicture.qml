import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The picture of a good, or the theme's own sign where the back office has given none that can be read.
Base.RoundedImage {
    id: root

    property QtObject good

    source: good ? Style.mediaImage(good.imageId) : ""

    Loader {
        anchors.fill: parent
        active: !!root.good && (!root.good.imageId || root.image.status === Image.Error)
        sourceComponent: Base.RoundedImage {
            radius: root.radius
            bottomRadius: root.bottomRadius
            source: "qrc:/quelm/img/404.png"
        }
    }
}
