import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/base/impl" as Impl
import "../blocks"

Base.WaveButton {
    id: root

    enum Type { OrderIn, OrderOut }

    required property int type
    readonly property string picture: ["orderIn.png", "orderOut.png"][type] || ""

    implicitWidth: 300 * Style.scaleFactor
    implicitHeight: 300 * Style.scaleFactor
    padding: 0
    horizontalPadding: 0
    topInset: 60 * Style.scaleFactor
    visible: enabled || settings.alwaysShowOrderTypeChoice
    opacity: enabled ? 1 : 0.5
    text: [qsTr("Here"), qsTr("To Go")][type] || ""
    palette.button: "#33000000"

    background: Impl.Background {
        color: root.palette.button
        radius: Glass.radius
        shadowEnabled: false
    }

    contentItem: Item {
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.picture !== ""
            box: Qt.size(240, 192)
            themeFile: root.picture
            builtIn: "qrc:/lumet/img/" + root.picture
        }

        Caption {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 210 * Style.scaleFactor
            height: 72 * Style.scaleFactor
            span: 270
            size: 28
            text: root.text
            color: "white"
            font.weight: Font.Medium
            maximumLineCount: 2
            elide: Text.ElideRight
        }
    }

    Component.onCompleted: if (!picture) console.warn("Incorrect order type")
}
