import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// The footer that floats over the start page and the menu.
FloatingFooter {
    property bool shown: false
    readonly property bool hasAccount: customer.loyaltyProvider !== LoyaltyProvider.LoyaltyPlant

    objectName: "floatingFooter"
    anchors.left: parent.left
    anchors.right: parent.right
    anchors.bottom: parent.bottom
    anchors.margins: 22.5 * Style.scaleFactor
    enabled: shown
    opacity: shown ? 1 : 0
    visible: opacity > 0
    // Once identified, a guest has an account to look at here, or nothing more to do.
    loyaltyButton.visible: customer.loyaltyProvider !== LoyaltyProvider.None && settings.authEnabled
                           && (hasAccount || !loyaltyIdentified)
    loyaltyAutorized: loyaltyIdentified && hasAccount
    balance: loyaltyAutorized ? customer.balance : null
    loyaltyString: loyaltyAutorized && customer.selectedType === Style.phoneNumber ? customer.identifier : ""

    Behavior on opacity { NumberAnimation { duration: 200 } }
}
