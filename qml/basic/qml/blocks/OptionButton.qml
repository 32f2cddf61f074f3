import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// One of several ways to go on, which stand one under the other.
FooterButton {
    Layout.alignment: Qt.AlignHCenter
    implicitWidth: 480 * Style.scaleFactor
    implicitHeight: 80 * Style.scaleFactor
    palette.button: primary ? Style.primary : Style.surfaceLow
}
