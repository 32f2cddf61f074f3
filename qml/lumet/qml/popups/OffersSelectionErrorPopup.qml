import QtQuick 2.15
import "qrc:/components"
import "../blocks"

Dialogue {
    id: root

    signal cancelClicked()

    Heading {
        topPadding: 60 * Style.scaleFactor
        bottomPadding: 40 * Style.scaleFactor
        text: qsTr("Offers are not selected correctly")
    }

    Picture { builtIn: "qrc:/basic/img/error.svg" }

    Gap { size: 40 }

    GlassButton {
        kind: GlassButton.Grey
        box: Qt.size(450, 100)
        text: qsTr("Cancel")
        onClicked: root.cancelClicked()
    }

    Gap { size: 50 }
}
