import QtQml 2.15

// The time that is left to pay by a QR code. The chart (diemaschine_payment.cpp) ends the wait half a minute later.
QtObject {
    id: root

    property int total: 179
    // In seconds
    property int remaining: total
    readonly property string text: "%1:%2".arg(twoDigits(Math.floor(remaining / 60))).arg(twoDigits(remaining % 60))
    readonly property bool running: timer.running

    readonly property Timer timer: Timer {
        property real startedAt: 0

        interval: 1000
        repeat: true
        // By the clock, since ticks come late on a busy machine.
        onTriggered: {
            root.remaining = Math.max(0, Math.round(root.total - (Date.now() - startedAt) / 1000))
            if (root.remaining === 0) {
                stop()
                root.expired()
            }
        }
    }

    signal expired()

    function start() {
        reset()
        timer.startedAt = Date.now()
        timer.start()
    }

    function reset() {
        timer.stop()
        remaining = total
    }

    function twoDigits(number) {
        return String(number).padStart(2, "0")
    }
}
