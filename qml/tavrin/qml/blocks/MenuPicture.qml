import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A picture of the menu. One that cannot be read gives way to the theme's own.
Base.RoundedImage {
    id: root

    property string imageId
    readonly property string address: Style.mediaImage(imageId)
    property string failedAddress

    source: address !== "" && address === failedAddress ? "qrc:/tavrin/img/404.png" : address
    radius: 20 * Style.tavrin.scaleFactor
    fillMode: Image.PreserveAspectFit

    Connections {
        target: root.image
        function onStatusChanged() {
            if (root.image.status === Image.Error)
                root.failedAddress = root.address
        }
    }
}
