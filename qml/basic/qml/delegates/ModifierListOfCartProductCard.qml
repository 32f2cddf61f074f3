import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// The options that were chosen for a dish, one a line.
Base.PlainText {
    id: root

    property alias dataModel: traits.good

    function lines() {
        return traits.chosenOptions().join("\n")
    }

    function update() {
        text = Qt.binding(lines)
    }

    visible: text !== ""
    text: lines()
    font.pixelSize: 16 * Style.fontScaleFactor
    color: Style.surfaceVariantOn
    wrapMode: Text.Wrap

    GoodTraits {
        id: traits
    }
}
