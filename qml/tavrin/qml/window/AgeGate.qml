import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components/base" as Base
import "../pages"

// Asks a guest once in a visit whether they are of age.
Base.VisitFlow {
    id: root

    readonly property bool isAsking: stack.currentItem === ageVerificationPage

    // Calls `proceed` if the guest may have that good, or all goods of that list.
    function pass(goods, proceed) {
        if (!Rules.needsAgeCheck(goods, customer.isAdult))
            return proceed()
        ageVerificationPage.yesHandler = proceed
        stack.moveTo(ageVerificationPage)
    }

    function answer(isAdult) {
        const proceed = ageVerificationPage.yesHandler
        dismiss()
        stack.leave(ageVerificationPage)
        if (isAdult && proceed) {
            customer.isAdult = true
            proceed()
        }
    }

    function dismiss() {
        ageVerificationPage.yesHandler = null
    }

    Base.PageShelf {
        AgeVerificationPage {
            id: ageVerificationPage
            objectName: "ageVerificationPage"
            onCancelClicked: root.answer(false)
            onContinueClicked: root.answer(true)
        }
    }
}
