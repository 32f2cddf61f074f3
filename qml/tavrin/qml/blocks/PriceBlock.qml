import QtQuick 2.15
import kelvane.zet 1.0
import ".."

// A price with its currency sign. Where it has too little room it gets smaller, and is never cut.
Item {
    id: root

    property real value: 0
    property string priceValue: Rules.priceText(value)
    property alias prefixText: prefix.text
    property alias prefixSize: prefix.size
    property bool prefixBold: false
    property real fontSize: 24
    property color fontColor: "#000000"
    property int alignment: Qt.AlignHCenter

    implicitWidth: row.width
    implicitHeight: digits.height

    Row {
        id: row

        readonly property real spare: root.width - width * scale

        anchors.verticalCenter: parent.verticalCenter
        x: root.alignment === Qt.AlignLeft ? 0 : root.alignment === Qt.AlignRight ? spare : spare / 2
        height: digits.height
        spacing: 5
        scale: width > root.width ? root.width / width : 1
        transformOrigin: Item.Left

        TavText {
            id: prefix
            y: digits.baselineOffset - baselineOffset
            visible: text !== ""
            color: root.fontColor
            font.bold: root.prefixBold
        }

        TavText {
            id: digits
            text: root.priceValue
            size: root.fontSize
            color: root.fontColor
            font.family: Fonts.digits
            font.weight: Font.Black
        }

        Title {
            y: digits.baselineOffset - baselineOffset
            text: core.theme.currencySymbol
            size: root.fontSize
            color: root.fontColor
        }
    }
}
