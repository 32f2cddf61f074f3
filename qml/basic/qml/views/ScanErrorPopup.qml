import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// Its state is one of those that ScanErrors.stateOf() gives.
Dialogue {
    id: root

    state: "genericError"

    contentItem: DialogueContent {
        crossSize: 80
        footer.centred: true
        footer.nextButton.text: qsTr("Ok")
        onNext: root.close()
        onCloseClicked: root.close()

        ThemeImage { fallback: "error.svg" }

        Caption {
            visible: ScanErrors.hasTitle(root.state)
            text: qsTr("Scan error")
            size: 40
            font.bold: true
        }

        Caption {
            Layout.preferredHeight: 130 * Style.scaleFactor
            text: ScanErrors.text(root.state)
            size: 32
            fontSizeMode: Text.Fit
            minimumPixelSize: 20 * Style.fontScaleFactor
        }
    }
}
