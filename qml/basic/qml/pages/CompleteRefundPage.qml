import QtQuick 2.15
import "qrc:/components"
import "../blocks"

ColumnPage {
    id: root

    signal next()

    header: Header {}

    Gap {}

    Caption {
        text: qsTr("Refund was successfully completed")
    }

    Gap { size: 150 }

    ThemeImage {
        themeFile: "refund.png"
        fallback: themeFile
    }

    Gap {}

    footer: ButtonBar {
        color: Style.surfaceLow
        centred: true
        nextButton.text: qsTr("Ok")
        nextButton.fontSize: 30
        onNext: root.next()
    }
}
