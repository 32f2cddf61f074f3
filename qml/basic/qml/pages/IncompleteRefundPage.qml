import QtQuick 2.15
import "qrc:/components"
import "../blocks"

ColumnPage {
    id: root

    signal next()

    header: Header {}

    Gap {}

    Caption {
        text: qsTr("No refund issued")
    }

    Gap { size: 24 }

    Caption {
        markup: true
        text: qsTr("Check the card you are using<br>or contact your administrator")
        size: 20
    }

    Gap { size: 80 }

    ThemeImage {
        themeFile: "refund_incompleted.png"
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
