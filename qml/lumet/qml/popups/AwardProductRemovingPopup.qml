import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Asks before a gift leaves the basket.
Dialogue {
    id: root

    property QtObject product: null

    signal yesClicked()

    function openProduct(product) {
        root.product = product
        open()
    }

    component Answer: GlassButton {
        kind: GlassButton.DarkGrey
        box: Qt.size(330, 80)
        fontSize: 30
        palette.buttonText: Style.lumet.cardText
    }

    // The back office may take the gift away while the question stands.
    onProductChanged: if (!product) close()

    Gap { size: 20 }

    Picture { builtIn: "qrc:/basic/img/loyalty-plant-warning.svg" }

    Heading {
        topPadding: 60 * Style.scaleFactor
        markup: true
        text: qsTr("Are you sure you want to remove<br>the gift from your order?")
        font.weight: Font.Bold
    }

    Caption {
        topPadding: 20 * Style.scaleFactor
        text: qsTr("It will return to the application within 24 hours")
    }

    Row {
        topPadding: 50 * Style.scaleFactor
        bottomPadding: 30 * Style.scaleFactor
        spacing: 80 * Style.scaleFactor

        Answer {
            objectName: "yesButton"
            text: qsTr("Remove from order")
            onClicked: root.yesClicked()
        }

        Answer {
            objectName: "noButton"
            text: qsTr("Save in order")
            onClicked: root.close()
        }
    }
}
