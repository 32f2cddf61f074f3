import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// The guest's choice among the offers of the loyalty account. It is made anew each time.
GlassPopup {
    id: root

    readonly property QtObject program: customer.offerProgram
    readonly property bool hasOneGroup: !!program && program.offerGroups.count === 1
    // The group whose offers are shown
    property QtObject group: hasOneGroup ? program.offerGroups.getFirst() : null
    property bool isBusy: false

    signal submit()

    function send() {
        isBusy = true
        submit()
        program.selectOffers()
    }

    anchors.centerIn: parent
    width: 880 * Style.scaleFactor
    state: hasOneGroup ? "oneOffer" : "default"
    frame.visible: false
    // The guest was logged out, or has been given other offers than those on the screen.
    onProgramChanged: close()
    onClosed: destroy()

    contentItem: StackView {
        id: pages

        implicitHeight: currentItem ? currentItem.implicitHeight : 0
        clip: busy

        Behavior on implicitHeight {
            enabled: root.isOpen && !root.moving
            NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
        }

        OfferGroupsView {
            id: groupsView

            visible: false
            model: root.program ? root.program.offerGroups : null
            headerText: root.program ? root.program.name : ""
            offersCurrentAmount: root.program ? root.program.amount : 0
            offersMinimumAmount: root.program ? root.program.minimumAmount : 0
            offersMaximumAmount: root.program ? root.program.maximumAmount : 0
            offersIsSufficient: !!root.program && root.program.isSufficient
            confirmButtonBusy: root.isBusy
            onButtonClicked: root.send()
            onGroupClicked: {
                root.group = offerGroup
                pages.moveTo(offersView)
            }
        }

        OffersView {
            id: offersView

            visible: false
            originalGroup: root.group
            confirmButtonBusy: root.isBusy
            onButtonClicked: root.hasOneGroup ? root.send() : pages.moveTo(groupsView)
        }
    }

    Component.onCompleted: pages.restartWith(hasOneGroup ? offersView : groupsView)
}
