import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base

// The amount of a basket line. Its left half takes one away, its right half adds one.
Item {
    id: root

    property QtObject line
    property real circleSize: 40 * Style.tavrin.scaleFactor
    property color circleColor: "white"
    readonly property bool isDish: line instanceof Dish
    // Each piece is a line of its own.
    readonly property bool isPiece: isDish && settings.forceCloneProductWhenMarked && marking !== MarkingType.None
    readonly property int marking: line instanceof Dish ? line.marked : MarkingType.None

    signal removeClicked()

    function increase() {
        if (isDish && !isPiece)
            line.increaseAmount()
        else
            storage.cloneBasketGood(line.uuid)
    }

    function decrease() {
        if (isPiece)
            line.remove()
        else if (isDish && line.amount > 1)
            line.decreaseAmount()
        else
            removeClicked()
    }

    component Half: T.AbstractButton {
        id: half

        property Item counter: parent

        width: counter.width / 2
        height: counter.height
        focusPolicy: Qt.NoFocus
        onDoubleClicked: clicked()

        Rectangle {
            anchors.verticalCenter: parent.verticalCenter
            x: half.x > 0 ? half.width - width : 0
            width: half.counter.circleSize
            height: width
            radius: width / 2
            color: half.counter.circleColor
            border.width: 2 * Style.tavrin.scaleFactor
            border.color: Style.tavrin.primary
            scale: half.pressed ? 0.9 : 1

            Base.ColoredImage {
                anchors.centerIn: parent
                width: parent.width / 2
                height: width
                source: half.icon.source
                color: Style.tavrin.primary
            }
        }
    }

    implicitHeight: circleSize
    visible: settings.counterForDishInCartPreviewAvailable && line !== null && !line.addedRemotely
             && (line instanceof Dish && !line.hasModifiers || settings.showCounterForDishWithModifiers)

    Half {
        objectName: "minusButton"
        icon.source: "qrc:/tavrin/img/minus.svg"
        onClicked: root.decrease()
    }

    TavText {
        anchors.centerIn: parent
        width: root.width - 2 * root.circleSize
        text: root.line ? root.line.amount : ""
        size: 32
        wrapMode: Text.NoWrap
        fontSizeMode: Text.HorizontalFit
    }

    Half {
        objectName: "plusButton"
        x: width
        // A second piece needs a code of its own, or the receipt fails after the payment.
        visible: root.marking !== MarkingType.Permissive
        icon.source: "qrc:/tavrin/img/plus.svg"
        onClicked: root.increase()
    }
}
