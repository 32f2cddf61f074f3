import QtQuick 2.15

// Shows the popups that stand for states of the chart: one at a time, and each only when the last has closed.
// They are opened and closed here alone.
QtObject {
    property Item wanted: null
    property Item shown: null
    readonly property bool isTaken: shown !== null

    // Null leaves the stage empty.
    function show(popup) {
        wanted = popup
        advance()
    }

    function dismiss() {
        wanted = null
        if (shown)
            shown.closeAtOnce()
        shown = null
    }

    // The chart may move on while a popup closes, so what comes next is only looked up afterwards.
    function advance() {
        if (shown && shown !== wanted && shown.visible) {
            shown.closeAndThen(advance)
            return
        }
        shown = wanted
        if (shown)
            shown.open()
    }
}
