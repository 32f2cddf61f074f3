import QtQuick 2.15

// Takes the second half of a double tap, where the first has put something else under the finger. One without
// a size covers nothing, and only tells when that is to be disabled.
MouseArea {
    readonly property alias isRaised: timer.running
    // Like whatever else takes no touch for a moment
    readonly property bool moving: isRaised

    function raise() {
        timer.restart()
    }

    visible: isRaised

    Timer {
        id: timer
        interval: 400
    }
}
