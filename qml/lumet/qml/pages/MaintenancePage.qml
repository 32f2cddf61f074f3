import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/pages" as CompPages
import "../blocks"

// The shared page, with its words on glass.
CompPages.MaintenancePage {
    id: root

    color: Style.lumet.backgroundColor
    panel.visible: false

    onVisibleChanged: visible ? play() : reset()

    GlassPanel {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 20 * Style.scaleFactor }
        height: words.height
        sourceItem: root.mediaComponent

        CentredColumn {
            id: words
            anchors.horizontalCenter: parent.horizontalCenter
            padding: 40 * Style.scaleFactor
            spacing: 40 * Style.scaleFactor

            Caption {
                text: qsTr("Terminal temporary unavailable")
                span: 960
                size: 72
                color: Style.lumet.cardText
            }

            Caption {
                visible: text !== ""
                text: root.errorsList[core.maintenanceReason] || ""
                span: 960
                size: 50
                color: Style.lumet.cardText
            }
        }
    }

    MouseArea { anchors.fill: parent }

    Component.onCompleted: if (!visible) reset()
}
