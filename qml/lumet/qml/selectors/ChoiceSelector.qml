import QtQuick 2.15
import "qrc:/components"

// A line of the sizes of a dish, or of the options of a group.
LineSelector {
    id: root

    property bool isSize: false

    function choose(choice) {
        if (isSize)
            choice.select()
        else if (choice.amount > 0)
            choice.decreaseAmount()
        else
            choice.increaseAmount()
        forceUnadvise()
    }

    selectFirst: false
    currentIndex: items.findIndex(item => item.isChosen)
    minItemWidth: 66 * Style.scaleFactor
    leftItemPadding: 23 * Style.scaleFactor
    rightItemPadding: 23 * Style.scaleFactor

    delegate: LineSelector.DefaultDelegate {
        id: entry

        required property var model
        readonly property QtObject choice: model.qtObject
        readonly property bool isChosen: !!choice && (root.isSize ? choice.isSelected : choice.amount > 0)

        objectName: "choice"
        context: root
        text: choice ? choice.name : ""
        onClicked: root.choose(choice)

        // The sliding light lies under the first that is chosen; a group may allow more.
        ChoiceLight {
            anchors.fill: parent
            z: -1
            visible: entry.isChosen && root.currentItem !== entry
        }
    }
}
