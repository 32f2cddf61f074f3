import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/basic/qml/views" as Basic
import "../blocks"
import "../delegates"

// What the back office has to tell the guest: a text, a picture or a gift.
Dialogue {
    id: root

    readonly property alias info: messages.shown
    readonly property alias messages: messages

    // However long the back office's texts are, "Ok" stays on the screen.
    component Paragraph: Caption {
        visible: text !== ""
        size: 25
        bottomPadding: 30 * Style.scaleFactor
        maximumLineCount: 8
        elide: Text.ElideRight
    }

    // Throws an "InvalidProductError" for a good that the menu does not have.
    function openInfo(action) {
        const type = action.actionDataType
        const data = action.actionData.toString()
        // The menu's good, since creating one would replace the dish that the guest may be configuring.
        const gift = type === CppAction.Product ? storage.menuGood(data) : null
        if (type === CppAction.Product && !gift)
            throw Object.defineProperty(new Error(qsTr("Gift dish was not found")), "name", { value: "InvalidProductError" })

        // Copied from the action, which does not live as long as the popup is open.
        messages.add({
            header: action.header,
            footer: action.footer,
            text: type === CppAction.Text ? data : "",
            picture: type === CppAction.Raw ? data : "",
            giftName: gift ? gift.name : "",
            giftImageId: gift ? gift.defaultImageId : "",
            celebrates: action.formatType === CppAction.AwardProductPopup
        })
    }

    function openMessage(message) {
        messages.add({ header: message })
    }

    closeOnPressOutside: true
    frame.color: Glass.darkened
    frame.animate: true
    frame.animationDuration: 10000

    backgroundShadow: PopupBackground {
        popup: root

        Loader {
            objectName: "confetti"
            anchors.fill: parent
            active: root.isOpen && root.info.celebrates
            sourceComponent: Basic.AwardProductParticlesBackground { emitRate: 1000 }
        }
    }

    Base.MessageQueue {
        id: messages
        popup: root
        nothing: ({ header: "", footer: "", text: "", picture: "", giftName: "", giftImageId: "", celebrates: false })
    }

    Gap { size: 60 }
    Paragraph { text: root.info.header; size: 30 }
    Paragraph { text: root.info.text; maximumLineCount: 28 }

    Loader {
        width: 300 * Style.scaleFactor
        height: width * 7 / 5
        active: root.info.giftName !== ""
        visible: active
        sourceComponent: ProductCard2 {
            name: root.info.giftName
            imageSource: Style.mediaImage(root.info.giftImageId)
        }
    }

    Image {
        width: 720 * Style.scaleFactor
        height: Math.min(implicitHeight * Style.scaleFactor, Style.calculatedWindowHeight / 2)
        visible: root.info.picture !== ""
        source: root.info.picture
        fillMode: Image.PreserveAspectFit
        asynchronous: true
    }

    Gap { size: 30 }
    Paragraph { text: root.info.footer }

    SmallButton {
        kind: GlassButton.Skip
        text: qsTr("Ok")
        onClicked: root.close()
    }

    Gap { size: 60 }
}
