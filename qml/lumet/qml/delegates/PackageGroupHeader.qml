import QtQuick 2.15
import QtQuick.Layouts 1.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// Asks for a choice in a group of a combo, or shows the one that was made.
T.AbstractButton {
    id: root

    property int number
    property string groupName
    property QtObject dish
    property bool expanded: false
    readonly property alias picture: picture

    signal setupClicked()

    implicitHeight: expanded && !dish ? request.implicitHeight + 40 * Style.scaleFactor : 120 * Style.scaleFactor
    focusPolicy: Qt.NoFocus

    Caption {
        id: request

        anchors.verticalCenter: parent.verticalCenter
        x: root.expanded ? root.width - numberPill.x + 20 * Style.scaleFactor : 30 * Style.scaleFactor
        width: numberPill.x - x - 20 * Style.scaleFactor
        visible: !root.dish
        text: qsTr("Select %1").arg(root.groupName) + (root.expanded ? ":" : "")
        color: "white"
        size: root.expanded ? 26 : 20
        font.weight: root.expanded ? Font.Bold : Font.Medium
        horizontalAlignment: root.expanded ? Text.AlignHCenter : Text.AlignLeft
        maximumLineCount: 2
        elide: Text.ElideRight
    }

    RowLayout {
        x: 20 * Style.scaleFactor
        width: numberPill.x - 2 * x
        height: root.height
        visible: !!root.dish
        spacing: 20 * Style.scaleFactor

        Tile {
            id: picture

            readonly property alias image: image

            objectName: "chosenPicture"
            implicitWidth: 100 * Style.scaleFactor
            implicitHeight: implicitWidth
            onClicked: root.setupClicked()

            Basic.CardPicture {
                id: image

                anchors.fill: parent
                radius: 20 * Style.scaleFactor
                source: root.dish ? Style.mediaImage(root.dish.imageId) : ""
            }
        }

        Base.PlainText {
            Layout.fillWidth: true
            text: root.dish ? root.dish.name : ""
            color: "white"
            font.pixelSize: 25 * Style.fontScaleFactor
            wrapMode: Text.Wrap
            maximumLineCount: 3
            elide: Text.ElideRight
        }

        Base.WaveButton {
            implicitWidth: 180 * Style.scaleFactor
            implicitHeight: 50 * Style.scaleFactor
            visible: !!root.dish && root.dish.hasModifiers
            palette.button: "transparent"
            palette.buttonText: "white"
            font.pixelSize: 20 * Style.fontScaleFactor
            text: qsTr("Configure")
            onClicked: root.setupClicked()
        }
    }

    Rectangle {
        id: numberPill

        anchors.verticalCenter: parent.verticalCenter
        x: root.width - width - 20 * Style.scaleFactor
        width: 100 * Style.scaleFactor
        height: 30 * Style.scaleFactor
        radius: height / 2
        color: "white"

        Caption {
            anchors.fill: parent
            text: root.number
            color: "black"
            size: 20
            font.weight: Font.Bold
        }
    }
}
