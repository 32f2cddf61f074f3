import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Cards under a header, with a button that hangs below their panel.
Item {
    id: root

    property string headerText
    property string limitsText
    property bool confirmButtonBusy: false
    property bool canConfirm: true
    property alias buttonText: button.text
    readonly property alias grid: grid

    signal buttonClicked()

    function limits(minimum, maximum) {
        return qsTr("Minimum amount : ") + minimum + " | " + qsTr("Maximum amount : ") + maximum
    }

    implicitHeight: button.y + button.height

    GlassPanel {
        id: panel

        width: root.width
        height: column.height

        CentredColumn {
            id: column

            anchors.horizontalCenter: parent.horizontalCenter
            topPadding: 33 * Style.scaleFactor
            bottomPadding: 23 * Style.scaleFactor

            Caption {
                span: 818
                text: root.headerText
                color: "white"
                size: 28
                font.weight: Font.Bold
                maximumLineCount: 4
                elide: Text.ElideRight
            }

            Caption {
                span: 818
                topPadding: 8 * Style.scaleFactor
                bottomPadding: 40 * Style.scaleFactor
                text: root.limitsText
                color: "white"
                size: 16
                font.weight: Font.Bold
            }

            CardGrid {
                id: grid

                enabled: !root.confirmButtonBusy
                onVisibleChanged: if (visible) positionViewAtBeginning()
            }
        }
    }

    GlassButton {
        id: button

        objectName: "confirmButton"
        anchors.horizontalCenter: parent.horizontalCenter
        y: panel.height + 62 * Style.scaleFactor
        box: Qt.size(250, 80)
        fontSize: 25
        palette.button: Style.lumet.skipButtonLowOpacity
        palette.buttonText: "white"
        startColor: Style.lumet.acceptButton
        busy: root.confirmButtonBusy
        enabled: root.canConfirm && !busy
        onClicked: root.buttonClicked()
    }
}
