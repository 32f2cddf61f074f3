import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../modifiers"
import "../selectors"

// The texts and the options of a dish, on glass that thickens downwards.
Item {
    id: root

    // The `ProductView` that it stands in
    required property Item view
    readonly property Item modifiersView: modifiers.item

    component DishText: CardLabel {
        span: 780
        width: span * Style.scaleFactor
        color: Style.lumet.cardProductText
        font.weight: Font.Bold
    }

    // The last 160 stay free for the bar with the add button.
    implicitHeight: column.y + column.height + 160 * Style.scaleFactor

    MateGlassRectangle {
        id: glass

        // On a long pane it thickens no slower, or the name would stand on the bare picture.
        readonly property real fade: Math.min(1, 400 * Style.scaleFactor / height)

        anchors.fill: parent
        sourceItem: root.view.stage
        color: Style.lumet.productViewGradient
        blurRadius: 64 * color.a
        maskGradient: Gradient {
            GradientStop { position: 0; color: "#00FFFFFF" }
            GradientStop { position: 0.2 * glass.fade; color: "#99FFFFFF" }
            GradientStop { position: 0.4 * glass.fade; color: "#CCFFFFFF" }
            GradientStop { position: 1; color: "#FFFFFFFF" }
        }
    }

    CentredColumn {
        id: column

        anchors.horizontalCenter: parent.horizontalCenter
        y: 100 * Style.scaleFactor
        spacing: 20 * Style.scaleFactor

        DishText {
            text: root.view.name
            size: 40
            leading: 48
        }

        DishText {
            visible: text !== ""
            text: root.view.description
            size: 24
        }

        WidgetSelector {
            visible: selector.itemCount > 0
            isSize: true
            model: settings.sizeSelectorOnTop ? root.view.sizesModel : null
            sourceItem: glass
            colorForBg: Style.lumet.sizeSelectorBackground
        }

        // Anew for each dish, so that no group stays unfolded.
        Loader {
            id: modifiers

            width: root.width - 40 * Style.scaleFactor
            active: root.view.modifierGroupsModel.count > 0
            visible: active
            sourceComponent: root.view.displayType === ModifiersDisplayType.Single ? oneAtATime : allAtOnce
        }
    }

    Component {
        id: oneAtATime

        ModifiersView_1 {
            modifierGroupsModel: root.view.modifierGroupsModel
            inPackage: root.view.openedFromCombo
        }
    }

    Component {
        id: allAtOnce

        ModifiersView_2 {
            modifierGroupsModel: root.view.modifierGroupsModel
            inPackage: root.view.openedFromCombo
        }
    }
}
