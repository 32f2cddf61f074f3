import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"

// What the back office has to tell the guest: a text, a picture or a gift.
Dialogue {
    id: root

    readonly property alias info: messages.shown
    readonly property alias messages: messages

    // Throws an "InvalidProductError" for a good that the menu does not have.
    function openInfo(action) {
        const type = action.actionDataType
        const data = action.actionData.toString()
        // The menu's good, since creating one would replace the dish that the guest may be configuring.
        const good = type === CppAction.Product ? storage.menuGood(data) : null
        if (type === CppAction.Product && !good)
            throw Object.defineProperty(new Error(qsTr("Gift dish was not found")), "name", { value: "InvalidProductError" })

        // Copied from the action, which does not live as long as the popup is open.
        messages.add({
            header: action.header,
            footer: action.footer,
            text: type === CppAction.Text ? data : "",
            picture: type === CppAction.Raw ? data : "",
            gift: good,
            celebrates: action.formatType === CppAction.AwardProductPopup
        })
    }

    function openMessage(message) {
        messages.add({ header: message })
    }

    radius: 24 * Style.scaleFactor
    closeOnPressOutside: true

    shadowEndOpacity: 1
    backgroundShadow: Rectangle {
        color: "#80000000"

        Loader {
            objectName: "confetti"
            anchors.fill: parent
            active: root.isOpen && root.info.celebrates
            sourceComponent: AwardProductParticlesBackground { emitRate: 1000 }
        }
    }

    Base.MessageQueue {
        id: messages
        popup: root
        nothing: ({ header: "", footer: "", text: "", picture: "", gift: null, celebrates: false })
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
            text: root.info.header
            size: 30
            font.weight: Font.Medium
        }

        Paragraph {
            text: root.info.text
            maximumLineCount: 32
        }

        Loader {
            Layout.alignment: Qt.AlignHCenter
            Layout.preferredWidth: 300 * Style.scaleFactor
            Layout.preferredHeight: Layout.preferredWidth * 7 / 5
            active: root.info.gift !== null
            visible: active
            sourceComponent: ProductCard {
                product: root.info.gift
                priceVisible: false // it is a gift
            }
        }

        ThemeImage {
            readonly property real fit: Math.min(1, (root.width - 2 * content.horizontalPadding) / (implicitWidth || 1))

            Layout.maximumHeight: Math.min(implicitHeight * fit, Style.calculatedWindowHeight / 2)
            visible: root.info.picture !== ""
            source: root.info.picture
        }

        Paragraph {
            text: root.info.footer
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
