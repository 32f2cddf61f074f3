import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/blocks" as Blocks
import "qrc:/basic/qml/blocks" as Basic

// A question at the bottom edge. The handler of the answer runs once it has closed; after a tap outside, `closeHandler`.
Blocks.Drawer {
    id: root

    property var noHandler: null
    property var yesHandler: null
    property var closeHandler: null
    readonly property alias question: question
    property color buttonColor
    property color buttonTextColor

    function dismiss() {
        confirmation.dismiss()
        closeAtOnce()
    }

    width: parent.width
    closeOnPressOutside: true

    contentItem: Item {
        implicitHeight: column.height

        Basic.Confirmation {
            id: confirmation
            popup: root
        }

        CentredColumn {
            id: column
            anchors.horizontalCenter: parent.horizontalCenter
            topPadding: 90 * Style.scaleFactor
            bottomPadding: 110 * Style.scaleFactor
            spacing: 70 * Style.scaleFactor

            Heading {
                id: question
                span: 960
            }

            Row {
                spacing: 100 * Style.scaleFactor

                Repeater {
                    model: 2

                    GlassButton {
                        objectName: index === 0 ? "noButton" : "yesButton"
                        text: index === 0 ? qsTr("No") : qsTr("Yes")
                        box: Qt.size(300, 80)
                        fontSize: 30
                        startColor: root.buttonColor
                        palette.button: root.buttonColor
                        palette.buttonText: root.buttonTextColor
                        onClicked: confirmation.answer(index === 0 ? root.noHandler : root.yesHandler)
                    }
                }
            }
        }
    }
}
