import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/blocks" as Blocks
import "../blocks"
import "../delegates"

Blocks.Drawer {
    id: root

    property alias framed: keyboard.framed
    property bool canContinue: true

    signal add(string text)
    signal removeClicked()
    signal continueClicked()

    objectName: "keyboardDrawer"
    width: parent ? parent.width : 0
    shadowEndOpacity: 0
    closeOnPressOutside: true

    background: Base.RoundedRectangle {
        color: Style.tavrin.surfaceLow
        leftTopRadius: 33 * Style.tavrin.scaleFactor
        rightTopRadius: 33 * Style.tavrin.scaleFactor
    }

    TavKeyboard {
        id: keyboard
        x: 12 * Style.tavrin.scaleFactor
        y: x
        width: parent.width - 2 * x
        height: bar.y - y
        onAdd: root.add(text)
        onRemoveClicked: root.removeClicked()
    }

    Rectangle {
        id: bar
        x: keyboard.x
        y: parent.height - height
        width: keyboard.width
        height: 140 * Style.tavrin.scaleFactor

        AnswerRow {
            height: parent.height
            backButton.text: qsTr("Cancelation")
            nextButton.text: qsTr("Continue")
            nextButton.secondary: true
            nextButton.enabled: root.canContinue
            onBack: root.close()
            onNext: root.continueClicked()
        }
    }
}
