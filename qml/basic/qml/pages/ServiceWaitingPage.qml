import QtQuick 2.15
import "../blocks"

ColumnPage {
    header: Header {}

    Gap {}

    Caption {
        text: qsTr("PLEASE WAIT")
        size: 24
    }

    Gap { size: 60 }

    ThemeImage {
        themeFile: "service_waiting.png"
        fallback: "timer.png"
    }

    Gap {}
}
