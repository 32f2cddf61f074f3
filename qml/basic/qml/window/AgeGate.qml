import QtQuick 2.15
import kelvane.zet 1.0
import "../views"

// Asks a guest once in a visit whether they are of age.
AgeVerificationPopup {
    // Calls `proceed` if the guest may have that good, or all goods of that list.
    function pass(goods, proceed) {
        if (Rules.needsAgeCheck(goods, customer.isAdult))
            ask(proceed)
        else
            proceed()
    }

    function ask(proceed) {
        open()
        yesHandler = () => {
            customer.isAdult = true
            proceed()
        }
    }

    objectName: "ageVerificationPopup"
    anchors.centerIn: parent
    width: parent.width * 0.8
}
