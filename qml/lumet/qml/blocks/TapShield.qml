import QtQuick 2.15

// Takes the second half of a double tap, where the first has put something else under the finger.
MouseArea {
    readonly property alias moving: timer.running

    function raise() {
        timer.restart()
    }

    visible: timer.running

    Timer {
        id: timer
        interval: 400
    }
}
