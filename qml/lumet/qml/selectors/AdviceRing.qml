import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// A light that runs once round what the guest has yet to choose.
RectangleImproved {
    id: root

    function advise() {
        leaving.stop()
        turn.restart()
    }

    function unadvise() {
        if (!turn.running)
            return
        turn.stop()
        leaving.start()
    }

    objectName: "advice"
    opacity: 0
    radius: height / 2
    color: "transparent"
    borderWidth: 3 * Style.scaleFactor
    borderGradient: ["#FFFFDBBB", "#10FFF7EF", "#05FFFFFF"]

    ParallelAnimation {
        id: turn

        onFinished: leaving.start()

        NumberAnimation { target: root; property: "opacity"; to: 1; duration: 500 }
        NumberAnimation { target: root; property: "borderGradientAngle"; from: -45; to: 315; duration: 5000 }
    }

    NumberAnimation {
        id: leaving

        target: root
        properties: "opacity,borderGradientAngle"
        to: 0
        duration: 500
    }
}
