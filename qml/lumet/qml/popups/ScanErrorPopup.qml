import QtQuick 2.15
import "qrc:/components"
import "../blocks"

// Its states are those of ScanErrors.
Dialogue {
    id: root

    Gap { size: 60 }
    Picture { box: Qt.size(360, 300); builtIn: "qrc:/basic/img/error.svg" }
    Gap { size: 40 }

    Caption {
        visible: ScanErrors.hasTitle(root.state) && root.state !== "genericError"
        text: qsTr("Scan error")
        size: 40
        bottomPadding: 20 * Style.scaleFactor
    }

    Heading { text: ScanErrors.text(root.state); size: 38 }
    Gap { size: 50 }

    SmallButton {
        kind: GlassButton.StrongAccept
        text: qsTr("Ok")
        onClicked: root.close()
    }

    Gap { size: 60 }
}
