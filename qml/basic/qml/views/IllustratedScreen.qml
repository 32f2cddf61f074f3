import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// One screen of a dialogue: a text, a picture, and under them its children.
ColumnLayout {
    default property alias rows: column.data
    property alias title: title
    property alias picture: picture

    spacing: 0

    Gap {}

    Caption {
        id: title
        padding: 20 * Style.scaleFactor
        markup: true
        color: Style.surfaceOn
    }

    Gap { size: 32 }
    ThemeImage { id: picture }
    Gap { size: 40 }

    OptionColumn { id: column }

    Gap {}
}
