import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Covers the cart while the order is settled and the payment has no popup to show.
MouseArea {
    anchors.fill: parent

    Base.BusyIndicator {
        anchors.centerIn: parent
        width: 120 * Style.scaleFactor
        height: width
        lineWidth: 10 * Style.scaleFactor
        running: true
        color: Style.lumet.acceptButton
    }
}
