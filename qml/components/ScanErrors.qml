pragma Singleton
import QtQml 2.15
import kelvane.zet 1.0

// What the guest is told about a code that did not become a line of the basket.
QtObject {
    function stateOf(error) {
        switch (error) {
        case MarkedDishError.Busy: return "busy"
        case MarkedDishError.WrongBarcodeScanned: return "wrongBarcodeScanned"
        case MarkedDishError.NotAllowed: return "notAllowed"
        case MarkedDishError.ValidationFailed: return "validationFailed"
        case MarkedDishError.AlreadyInBasket: return "alreadyInBasket"
        case MarkedDishError.GenericMarkedError: return "genericMarkedError"
        default: return "genericError"
        }
    }

    function text(state) {
        switch (state) {
        case "busy": return qsTranslate("ScanErrorPopup", "busyText")
        case "wrongBarcodeScanned": return qsTranslate("ScanErrorPopup", "wrongBarcodeScannedText")
        case "notAllowed": return qsTranslate("ScanErrorPopup", "notAllowedText")
        case "validationFailed": return qsTranslate("ScanErrorPopup", "validationFailedText")
        case "alreadyInBasket": return qsTranslate("ScanErrorPopup", "alreadyInBasketText")
        case "genericMarkedError": return qsTranslate("ScanErrorPopup", "genericMarkedErrorText")
        default: return qsTranslate("ScanErrorPopup", "genericErrorText")
        }
    }

    // In the other two cases the scan itself was fine.
    function hasTitle(state) {
        return state !== "busy" && state !== "alreadyInBasket"
    }
}
