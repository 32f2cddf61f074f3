import QtQuick 2.15

NumberAnimation {
    id: root

    property real value: 0
    property int forwardDuration: 400
    property int backDuration: 200
    property bool isForward: true

    function restartForward() {
        stop()
        isForward = true
        start()
    }

    function restartBack() {
        stop()
        isForward = false
        start()
    }

    target: root
    property: "value"
    from: isForward ? 0 : 1
    to: isForward ? 1 : 0
    duration: isForward ? forwardDuration : backDuration
}
