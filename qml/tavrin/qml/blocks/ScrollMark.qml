import QtQuick 2.15
import "qrc:/components"

// Shows how far a view is scrolled.
Rectangle {
    id: root

    property Flickable view

    width: 10 * Style.tavrin.scaleFactor
    visible: view.contentHeight > view.height
    radius: width / 2
    color: "#CACACA"

    Rectangle {
        x: 0.5 * Style.tavrin.scaleFactor
        y: Math.max(0, Math.min(root.height - height, root.view.visibleArea.yPosition * root.height))
        width: root.width - 2 * x
        height: Math.min(1, root.view.visibleArea.heightRatio) * root.height
        radius: width / 2
        color: Style.tavrin.midGray
    }
}
