import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// Asks before a line leaves the basket ("default"), or for the marking code of the piece that is to leave it
// ("permissiveMarking", then perhaps "markedNotFound").
ConfirmationPopup {
    id: root

    property string cancelText: qsTr("Cancel")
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

    state: "default"
    padding: 20 * Style.scaleFactor
    bottomPadding: (waitsForScan ? 20 : 48) * Style.scaleFactor
    noButton.text: waitsForScan ? cancelText : qsTr("No")
    yesButton.text: qsTr("Yes")
    canAgree: !waitsForScan
    onClosing: core.removingMarked = false

    Caption {
        padding: 20 * Style.scaleFactor
        topPadding: 48 * Style.scaleFactor
        markup: true
        lineHeight: 1.2
        color: Style.surfaceOn
        text: root.state === "markedNotFound"
              ? qsTr("Product with marking code that you have scanned was not found in basket")
              : (root.waitsForScan ? qsTr("Please scan marking code to remove<br><b>%1</b>")
                                   : qsTr("You really want to remove<br><b>%1</b>")).arg(Rules.escaped(root.productName))
    }
}
