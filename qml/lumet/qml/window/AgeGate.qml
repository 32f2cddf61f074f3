import QtQuick 2.15
import kelvane.zet 1.0
import "../popups"

// Asks a guest once in a visit whether they are of age.
AgeVerificationPopup {
    id: root

    property var callback: null
    readonly property bool readsStaffCard: isOpen && needsStaff

    // True if the guest has first to be asked about that good, or the goods of that list. `repeat` then follows a yes.
    function ageVerification(goods, repeat) {
        if (!Rules.needsAgeCheck(goods, customer.isAdult))
            return false
        callback = repeat
        goodsInCart = goods === storage.basket ? Rules.ageRestrictedNames(goods) : []
        open()
        return true
    }

    function pass(goods, proceed) {
        if (!ageVerification(goods, proceed))
            proceed()
    }

    function dismiss() {
        callback = null
        closeAtOnce()
    }

    function updateScanMode() {
        if (readsStaffCard)
            eventSpy.startAdminCardReading()
        else
            eventSpy.stopAdminCardReading()
    }

    objectName: "ageVerificationPopup"

    onReadsStaffCardChanged: updateScanMode()
    onNo: close()
    onYes: {
        customer.isAdult = true
        close()
    }
    onClosed: {
        const repeat = callback
        callback = null
        if (repeat && customer.isAdult)
            repeat()
    }

    Connections {
        target: core
        enabled: root.readsStaffCard

        function onAdminCardVerified() { root.yes() }

        function onAdminCardVerificationFailed() {
            root.error = true
            root.animateError()
        }
    }

    // The kiosk sets the scanner to goods when a visit begins, which may be after a scan has raised the question.
    Connections {
        target: eventSpy
        enabled: root.readsStaffCard
        function onScanModeChanged() { Qt.callLater(root.updateScanMode) }
    }
}
