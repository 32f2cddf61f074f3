import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../selectors"

// One group under its name, in the look that the menu asks for.
CentredColumn {
    id: root

    required property QtObject record
    readonly property QtObject modifiers: record ? record.modifiers : null
    property bool widgetFits: true

    function advise() {
        loader.item.advise()
    }

    function look() {
        if (!record || !record.data)
            return null
        if (record.addingType === AddingType.Remove)
            return removingView
        if (record.visualType === VisualType.Minimal)
            return minimalView
        const isWidget = record.visualType === VisualType.Widget && record.data.maximumAmount === 1
        return isWidget && widgetFits ? widgetView : defaultView
    }

    objectName: "modifierGroup"
    spacing: 20 * Style.scaleFactor

    Title {
        width: 0.75 * root.width
        text: root.record ? root.record.name : ""
    }

    Loader {
        id: loader

        width: root.width
        sourceComponent: root.look()
    }

    Component {
        id: removingView

        Base.Flow {
            function advise() {
                console.debug(LogCat.complog, "Advise from removingView")
            }

            horizontalSpacing: 10 * Style.scaleFactor
            verticalSpacing: 10 * Style.scaleFactor

            Repeater {
                model: root.modifiers

                RemovableChip {
                    required property var model
                    readonly property QtObject modifier: model.qtObject

                    width: Math.min(implicitWidth, root.width)
                    text: modifier ? modifier.name : ""
                    isRemoved: !!modifier && modifier.amount > 0
                    onClicked: isRemoved ? modifier.decreaseAmount() : modifier.increaseAmount()
                }
            }
        }
    }

    Component {
        id: minimalView

        Item {
            function advise() {
                console.debug(LogCat.complog, "Advise from minimalView")
                line.forceAdvise()
            }

            implicitHeight: line.height

            ChoiceSelector {
                id: line

                anchors.horizontalCenter: parent.horizontalCenter
                model: root.modifiers
                minItemWidth: 200 * Style.scaleFactor
                onDropWidget: forceLayoutForSize()
            }
        }
    }

    Component {
        id: widgetView

        Item {
            function advise() {
                widget.selector.forceAdvise()
            }

            implicitHeight: widget.height + 20 * Style.scaleFactor

            WidgetSelector {
                id: widget

                anchors.horizontalCenter: parent.horizontalCenter
                model: root.modifiers
                onDropWidget: {
                    console.debug(LogCat.complog, "Can not fit Widget to availible with, dropped to Default")
                    root.widgetFits = false
                }
            }
        }
    }

    Component {
        id: defaultView

        ModifiersGroupView { model: root.modifiers }
    }
}
