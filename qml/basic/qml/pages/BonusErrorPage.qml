import QtQuick 2.15
import "../blocks"

// The three ways on after a payment with bonuses has failed. Each page that is made from it has its own texts.
ColumnPage {
    id: root

    property alias errorText: error.text
    property alias promptText: prompt.text
    property alias payButton: payButton
    property alias retryButton: retryButton
    property alias toIdleButton: toIdleButton

    signal payClicked()
    signal retryClicked()
    signal toIdleClicked()

    header: Header {}
    footer: Footer {}

    Gap {}
    ThemeImage { fallback: "error.svg" }
    Gap { size: 64 }

    Caption {
        id: error
        markup: true
    }

    Gap { size: 100 }
    Caption { id: prompt }
    Gap { size: 50 }

    OptionColumn {
        OptionButton {
            id: payButton
            primary: true
            onClicked: root.payClicked()
        }

        OptionButton {
            id: retryButton
            onClicked: root.retryClicked()
        }

        OptionButton {
            id: toIdleButton
            onClicked: root.toIdleClicked()
        }
    }

    Gap {}
}
