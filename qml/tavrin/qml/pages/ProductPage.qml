import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// Where a dish gets its size and its options.
TavPage {
    id: root

    property QtObject product
    property var callback: null
    property bool withSizes: false
    // A line of the basket is being changed.
    property bool setupMode: false
    // The dish belongs to a combo.
    property bool packageMode: false
    property real borderWidth: 10 * Style.tavrin.scaleFactor
    readonly property bool hasTabs: options.tabs.length > 0

    signal back()
    signal next(var callback)
    signal infoClicked()

    function openProduct(product, withSizes, callback) {
        // By way of none, so that nothing of the last opening is left on the tabs.
        root.product = null
        root.product = product
        root.withSizes = withSizes
        root.callback = callback
    }

    function reset() {
        openProduct(null, false, null)
        setupMode = false
        packageMode = false
    }

    function proceed() {
        // "Next" turns into "Add" under the second half of a double tap.
        if (options.moving)
            return
        if (!options.isLastTab) {
            options.moveTo(options.currentIndex + 1)
        } else if (options.requireBefore(options.tabs.length)) {
            next(callback)
            back()
        }
    }

    Item {
        anchors.fill: frame
        anchors.margins: root.borderWidth

        Column {
            id: upper
            y: root.hasTabs ? 0 : (parent.height - height) / 2
            width: parent.width

            MenuPicture {
                width: parent.width
                height: 668 * Style.tavrin.scaleFactor
                radius: 50 * Style.tavrin.scaleFactor
                imageId: root.product ? root.product.imageId : ""
            }

            // It shrinks until it fits, which a largest number of lines would prevent.
            TavText {
                x: 32 * Style.tavrin.scaleFactor
                width: parent.width - 2 * x
                height: topPadding + 98 * Style.tavrin.scaleFactor
                topPadding: root.hasTabs ? 0 : 116 * Style.tavrin.scaleFactor
                text: root.product ? root.product.name : ""
                size: 48
                font.bold: true
                lineHeight: 0.85
                wrapMode: Text.WordWrap
                fontSizeMode: Text.Fit
                elide: Text.ElideRight
            }

            ChosenModifiers {
                width: parent.width
                height: (root.hasTabs ? 150 : 180) * Style.tavrin.scaleFactor
                product: root.product
            }

            SizeSelector {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: root.withSizes
                productScale: root.product ? root.product.scale : null
            }
        }

        ModifierGroupList {
            id: options
            anchors.top: upper.bottom
            anchors.topMargin: root.withSizes ? 29 * Style.tavrin.scaleFactor : 0
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 10 * Style.tavrin.scaleFactor
            width: parent.width
            visible: root.hasTabs
            product: root.product
        }
    }

    ProductFrame {
        id: frame
        anchors.fill: parent
        anchors.margins: 26 * Style.tavrin.scaleFactor
        anchors.bottomMargin: footer.height + 36 * Style.tavrin.scaleFactor
        border.width: root.borderWidth
        onCancelClicked: root.back()
        onInfoClicked: root.infoClicked()
    }

    TotalFooter {
        id: footer
        total: root.product ? root.product.sum : 0

        Pill {
            objectName: "backButton"
            width: 274 * Style.tavrin.scaleFactor
            visible: options.currentIndex > 0
            secondary: true
            size: 32
            text: qsTr("Back")
            onClicked: options.moveTo(options.currentIndex - 1)
        }

        Pill {
            objectName: "nextButton"
            width: 274 * Style.tavrin.scaleFactor
            enabled: root.product !== null
            secondary: !options.isLastTab
            text: !options.isLastTab ? qsTr("Next") : root.setupMode ? qsTr("Save") : qsTr("Add")
            onClicked: root.proceed()
        }
    }
}
