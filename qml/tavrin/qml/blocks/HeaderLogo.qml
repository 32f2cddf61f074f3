import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// The restaurant's header picture, and over it the first banner of the promotional page.
Rectangle {
    id: root

    property bool actionEnabled: false
    readonly property QtObject cells: storage.contentManager.categoryManager.items
    readonly property var banners: cells.count > 0 && cells.getFirst().sources || []

    signal categoryClickedByUid(string uid)

    width: parent.width
    height: 250 * Style.tavrin.scaleFactor
    z: 1
    color: Style.tavrin.surface

    Base.Shadow {
        blur: 6 * Style.tavrin.scaleFactor
        verticalOffset: 3 * Style.tavrin.scaleFactor
        color: "#29000000"
    }

    Image {
        anchors.fill: parent
        source: Style.themeImage("headerLogo.png")
        fillMode: Image.PreserveAspectCrop
        autoTransform: true
        mipmap: true
        asynchronous: true
    }

    Base.Banner {
        anchors.fill: parent
        visible: root.banners.length > 0
        model: root.banners
        radius: 0
        color: "transparent"
        autoPlay: true
        pathView.interactive: false
        indexIndicators.visible: false
        // It would say so of a page that takes no touches for the moment.
        stockCover.visible: false
        onBannerClicked: if (root.actionEnabled && action === "openCategory") root.categoryClickedByUid(data)
    }
}
