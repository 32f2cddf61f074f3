import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../buttons"

// Why a scanned code did not become a line of the basket, or why the basket has lost some.
Base.Popup {
    id: root

    property string message

    function show(error) {
        message = ""
        state = ScanErrors.stateOf(error)
        open()
    }

    function tell(text) {
        message = text
        open()
    }

    implicitWidth: 787.5 * Style.scaleFactor
    padding: 45 * Style.scaleFactor
    topPadding: 97.5 * Style.scaleFactor
    bottomPadding: topPadding

    background: Rectangle {
        radius: 28 * Style.scaleFactor
        color: "white"
    }

    contentItem: Column {
        Picture { source: "qrc:/basic/img/error.svg" }
        Gap { size: 50 }

        Caption {
            text: root.message || (root.state ? ScanErrors.text(root.state) : qsTr("Ошибка сканирования"))
            size: 32
            font.weight: Font.ExtraBold
        }

        Gap { size: 100 }

        FlatButton {
            width: parent.width
            height: 150 * Style.scaleFactor
            color: "#EEEEEE"
            textColor: "black"
            textSize: 37.5
            text: qsTr("Ок")
            onClicked: root.close()
        }
    }
}
