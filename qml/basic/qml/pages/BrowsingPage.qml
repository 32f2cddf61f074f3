import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components"
import "../blocks"
import "../delegates"

// What the start pages and the menu have in common: the header, the tag bar, and their content above a footer.
Rectangle {
    id: root

    default property alias content: area.data
    property alias loyaltyIdentified: header.loyaltyIdentified
    // The names of the tag bar. Without any there is no bar.
    property alias tags: chips.model
    property Item footer

    readonly property bool hasOwnFooter: settings.menuFooterMode === "separateFooterForAllPages"

    signal back()
    signal loyaltyClicked()
    signal couponClicked()

    // Where the menu opens: at its first category with something to buy. The very first may be sold out.
    function firstCategoryUid() {
        const all = storage.mainMenu.toVarArray()
        const first = all.find(group => group.isEnabled && !group.hidden) || all[0]
        return first ? first.uuid : ""
    }

    // At rest the window's own colour shows through, which spares each frame of a scroll a whole screen of pixels.
    color: StackView.status === StackView.Active ? "transparent" : Style.background

    Item {
        anchors.fill: parent
        anchors.topMargin: header.height
        clip: true

        Item {
            id: area
            anchors.fill: parent
            anchors.topMargin: tagBar.visible ? tagBar.height : 30 * Style.scaleFactor
            anchors.bottomMargin: root.hasOwnFooter && root.footer ? root.footer.height : 0
        }

        Rectangle {
            id: tagBar
            width: parent.width
            height: 80 * Style.scaleFactor
            visible: settings.showMenuTags && chips.count > 0
            color: "#CCFFFFFF"

            ListView {
                id: chips
                anchors.fill: parent
                anchors.margins: 20 * Style.scaleFactor
                orientation: ListView.Horizontal
                spacing: 12 * Style.scaleFactor

                delegate: Chip {
                    text: modelData
                    onClicked: selected = !selected
                }
            }
        }
    }

    LoyaltyHeader {
        id: header
        width: parent.width
        onLoyaltyClicked: root.loyaltyClicked()
        onCouponClicked: root.couponClicked()
    }

    Item {
        anchors.bottom: parent.bottom
        width: parent.width
        height: root.footer ? root.footer.height : 0
        visible: root.hasOwnFooter
        children: root.footer ? [root.footer] : []
    }
}
