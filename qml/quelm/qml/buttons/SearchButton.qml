import QtQuick 2.15
import "qrc:/components"
import ".."
import "../blocks"

IconButton {
    id: root

    objectName: "searchButton"
    implicitWidth: 100 * Style.scaleFactor
    implicitHeight: 100 * Style.scaleFactor
    scale: down ? 0.95 : 1
    iconSize: 36
    icon.source: "qrc:/quelm/img/search.svg"
    icon.color: Look.dark

    background: CardGround {
        radius: height / 2
        color: root.down ? Look.pressed : "white"
    }
}
