import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../buttons"

Item {
    id: root

    property real diagonal: 600 * Style.scaleFactor
    property real rowSpacing: 26 * Style.scaleFactor
    property real columnSpacing: 26 * Style.scaleFactor

    signal numClicked(string text)
    signal numRemoved()
    signal allNumRemoved()

    width: diagonal * 3 / 5
    height: diagonal * 4 / 5

    Base.KeyGrid {
        layout: ["1 2 3", "4 5 6", "7 8 9", "C 0 erase"]
        keyWidth: (root.width - 2 * columnSpacing) / 3
        keyHeight: (root.height - 3 * spacing) / 4
        spacing: root.rowSpacing
        columnSpacing: root.columnSpacing
        onKeyClicked: key === "C" ? root.allNumRemoved() : key === "erase" ? root.numRemoved() : root.numClicked(key)

        delegate: FlatButton {
            radius: key === "C" ? 8 : 8 * Style.scaleFactor
            color: key === "C" || key === "erase" ? Look.editKey : Look.faint
            text: key === "erase" ? "" : key
            textSize: Math.max(1, height / 2) / Style.fontScaleFactor
            textWeight: Font.Normal
            icon.source: key === "erase" ? "qrc:/quelm/img/remove.svg" : ""
            icon.width: width / 2
            icon.height: height * 0.3
        }
    }
}
