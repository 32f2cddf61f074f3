import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// Asks before a line leaves the basket ("default"), or for the marking code of the piece that is to leave it
// ("permissiveMarking", then perhaps "markedNotFound").
Dialogue {
    id: root

    property string cancelText: qsTr("Cancel")
    property var noHandler: null
    property var yesHandler: null
    property var closeHandler: null
    // Null as soon as the line is gone, which the back office may bring about while the question stands.
    property QtObject product: null
    property string productName
    readonly property bool waitsForScan: state === "permissiveMarking" || state === "markedNotFound"

    function openProduct(product) {
        root.product = product
        productName = product.name
        yesHandler = () => {
            if (root.product)
                root.product.remove()
        }
        open()
    }

    function answer(handler) {
        closeHandler = handler
        close()
    }

    // Also drops an answer that waits for the popup to close.
    function dismiss() {
        closeHandler = null
        closeAtOnce()
    }

    component Answer: GlassButton {
        kind: GlassButton.DarkGrey
        box: Qt.size(300, 80)
        fontSize: 30
        palette.buttonText: Style.lumet.cardText
    }

    state: "default"
    closeOnPressOutside: true
    // Already here: a code that is scanned while the popup leaves must not remove anything.
    onClosing: core.removingMarked = false
    onClosed: {
        const handler = closeHandler
        noHandler = yesHandler = closeHandler = null
        if (handler)
            handler()
    }

    Heading {
        height: 216 * Style.scaleFactor
        topPadding: 80 * Style.scaleFactor
        size: 30
        markup: true
        maximumLineCount: 3
        elide: Text.ElideRight
        text: root.state === "markedNotFound"
              ? qsTr("Product with marking code that you have scanned was not found in basket")
              : (root.waitsForScan ? qsTr("Please scan marking code to remove<br><b>%1</b>")
                                   : qsTr("You really want to remove<br><b>%1</b>")).arg(Rules.escaped(root.productName))
    }

    Row {
        topPadding: 60 * Style.scaleFactor
        bottomPadding: 40 * Style.scaleFactor
        spacing: 78 * Style.scaleFactor

        Answer {
            objectName: "noButton"
            box: Qt.size(root.waitsForScan ? 678 : 300, 80)
            text: root.waitsForScan ? root.cancelText : qsTr("No")
            onClicked: root.answer(root.noHandler)
        }

        Answer {
            objectName: "yesButton"
            visible: !root.waitsForScan
            text: qsTr("Yes")
            onClicked: root.answer(root.yesHandler)
        }
    }
}
