import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// The options of one tab, and how many of them may be taken.
Item {
    id: root

    // Null for the dish's own options
    property QtObject group
    property var modifiers: []
    property bool isError: false
    readonly property bool isDeleteGroup: group !== null && group.addingType === AddingType.Remove
    readonly property int currentAmount: group ? group.currentAmount : 0
    readonly property int minimumAmount: group ? group.minimumAmount : 0
    readonly property int maximumAmount: group ? group.maximumAmount : 0
    readonly property bool isOneAmountMode: maximumAmount === 1
    readonly property bool isSufficient: !group || group.isSufficient
    readonly property bool isDense: modifiers.length > 3
    readonly property alias isScrolled: grid.isScrolled

    signal modifierUpdated()

    function errorSignalize() {
        isError = true
        pulse.restart()
    }

    function endError() {
        isError = false
        pulse.stop()
        limits.scale = 1
    }

    function change(modifier, index, increases) {
        grid.moveToIndex(index)
        if (increases)
            modifier.increaseAmount()
        else
            modifier.decreaseAmount()
        modifierUpdated()
    }

    onGroupChanged: endError()

    TavGrid {
        id: grid
        anchors.fill: parent
        anchors.topMargin: 16 * Style.tavrin.scaleFactor
        model: root.modifiers
        columns: 4
        horizontalSpacing: 16 * Style.tavrin.scaleFactor
        verticalSpacing: 50 * Style.tavrin.scaleFactor
        bottomMargin: strip.visible ? strip.height : 0
        scrollBar.x: 24 * Style.tavrin.scaleFactor
        scrollBar.height: Math.min(540 * Style.tavrin.scaleFactor, height)
        scrollBar.visible: root.modifiers.length > 8

        delegate: ProductCardWithCounter {
            width: (root.isDense ? 208 : 280) * Style.tavrin.scaleFactor
            height: (root.isDense ? 263 : 376) * Style.tavrin.scaleFactor
            product: entry
            nameText.rowSize: rowNameSize
            imageId: product ? product.imageId : ""
            deleteMode: root.isDeleteGroup
            fontSize: root.isDense ? 24 : 20
            isOneAmountMode: root.isOneAmountMode || product !== null && product.maximumAmount === 1
            minusEnabled: product !== null && amount > product.minimumAmount
            plusEnabled: !isMax
            radius: 8 * Style.tavrin.scaleFactor
            borderColor: !selected ? Style.tavrin.background : isMax ? Style.tavrin.error : Style.tavrin.primary
            onMinusClicked: root.change(product, entryIndex, false)
            onPlusClicked: root.change(product, entryIndex, true)
            // Or the second of two quick taps is lost, on a touch screen that acts as a mouse.
            onDoubleClicked: if (!isOneAmountMode) clicked()
            onClicked: {
                if (isOneAmountMode)
                    root.change(product, entryIndex, !selected)
                else if (amount > product.minimumAmount && !isNewlySelected)
                    select()
                else
                    root.change(product, entryIndex, true)
            }
        }
    }

    Fade {
        id: strip
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        width: parent.width * 0.7
        height: 40 * Style.tavrin.scaleFactor
        reversed: true
        solid: 0.7
        visible: root.currentAmount > 0 || root.minimumAmount > 0 || root.maximumAmount > 0

        TavText {
            id: limits
            objectName: "limits"
            anchors.centerIn: parent
            text: (root.isDeleteGroup ? qsTr("You can leave out %1/%2") : qsTr("You can add %1/%3")).arg(root.currentAmount).arg(root.maximumAmount)
                  + (root.minimumAmount > 0 ? " (%1: %2)".arg(qsTr("Minimum")).arg(root.minimumAmount) : "")
            size: 18
            font.bold: true
            color: root.isError ? "red" : pulse.hasRun ? Style.tavrin.text : Style.tavrin.lightGray
        }
    }

    SequentialAnimation {
        id: pulse

        property bool hasRun: false

        onStarted: hasRun = true

        NumberAnimation { target: limits; property: "scale"; to: 1.2; duration: 500 }
        NumberAnimation { target: limits; property: "scale"; to: 1; duration: 500 }
    }

    Connections {
        target: root.group
        function onCurrentAmountChanged() { root.group.isFilled ? root.errorSignalize() : root.endError() }
    }
}
