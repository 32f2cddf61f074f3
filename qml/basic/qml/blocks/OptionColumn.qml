import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// Holds OptionButtons.
ColumnLayout {
    Layout.alignment: Qt.AlignHCenter
    Layout.fillHeight: false
    spacing: 20 * Style.scaleFactor
}
