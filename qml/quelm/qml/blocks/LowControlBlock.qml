import QtQuick 2.15
import "qrc:/components"

// For buttons that take the bar's full height.
ControlBlock {
    implicitHeight: 240 * Style.fontScaleFactor
    padding: 75 * Style.fontScaleFactor
    topPadding: 52.5 * Style.fontScaleFactor
}
