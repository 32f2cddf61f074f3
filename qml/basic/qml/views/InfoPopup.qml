import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../delegates"

// What the back office has to tell the guest: a text, a picture or a gift.
Dialogue {
    id: root

    // Copied from the action, which does not live as long as the popup is open.
    property string headerText
    property string footerText
    property string bodyText
    property url pictureSource
    property QtObject product: null
    property bool celebrates: false

    // Throws an "InvalidProductError" for a good that the menu does not have.
    function openInfo(action) {
        const type = action.actionDataType
        const data = action.actionData.toString()
        // The menu's good, since creating one would replace the dish that the guest may be configuring.
        const good = type === CppAction.Product ? storage.menuGood(data) : null
        if (type === CppAction.Product && !good)
            throw Object.defineProperty(new Error(qsTr("Gift dish was not found")), "name", { value: "InvalidProductError" })

        headerText = action.header
        footerText = action.footer
        bodyText = type === CppAction.Text ? data : ""
        pictureSource = type === CppAction.Raw ? data : ""
        product = good
        celebrates = action.formatType === CppAction.AwardProductPopup
        open()
    }

    function openMessage(message) {
        clear()
        headerText = message
        open()
    }

    function clear() {
        headerText = footerText = bodyText = ""
        pictureSource = ""
        product = null
        celebrates = false
    }

    radius: 24 * Style.scaleFactor
    closeOnPressOutside: true
    onClosing: celebrates = false
    onClosed: clear()

    shadowEndOpacity: 1
    backgroundShadow: Rectangle {
        color: "#80000000"

        Loader {
            objectName: "confetti"
            anchors.fill: parent
            active: root.celebrates
            sourceComponent: AwardProductParticlesBackground { emitRate: 1000 }
        }
    }

    // However long the back office's texts are, "Ok" stays on the screen.
    component Paragraph: Caption {
        visible: text !== ""
        size: 25
        maximumLineCount: 8
        elide: Text.ElideRight
        color: Style.surfaceOn
    }

    contentItem: DialogueContent {
        id: content
        spacing: 24 * Style.scaleFactor
        topPadding: 40 * Style.scaleFactor
        bottomPadding: spacing
        horizontalPadding: spacing

        Paragraph {
            text: root.headerText
            size: 30
            font.weight: Font.Medium
        }

        Paragraph {
            text: root.bodyText
            maximumLineCount: 32
        }

        Loader {
            Layout.alignment: Qt.AlignHCenter
            Layout.preferredWidth: 300 * Style.scaleFactor
            Layout.preferredHeight: Layout.preferredWidth * 7 / 5
            active: root.product !== null
            visible: active
            sourceComponent: ProductCard {
                product: root.product
                priceVisible: false // it is a gift
            }
        }

        ThemeImage {
            readonly property real fit: Math.min(1, (root.width - 2 * content.horizontalPadding) / (implicitWidth || 1))

            Layout.maximumHeight: Math.min(implicitHeight * fit, Style.calculatedWindowHeight / 2)
            visible: root.pictureSource.toString() !== ""
            source: root.pictureSource
        }

        Paragraph {
            text: root.footerText
        }

        FooterButton {
            Layout.alignment: Qt.AlignHCenter
            implicitWidth: 200 * Style.scaleFactor
            implicitHeight: 60 * Style.scaleFactor
            text: qsTr("Ok")
            palette.button: Style.surfaceLow
            shadowEnabled: false
            onClicked: root.close()
        }
    }
}
