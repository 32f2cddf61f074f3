import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../views"

// The one footer that stays while the guest moves between the start page and the menu.
CartPreviewFooter {
    id: root

    // The page that it stands on: "category", "promo", "menu" or "cart".
    property string page: "menu"
    property real radius: 40 * Style.scaleFactor

    property bool basketPreviewHiddenByUser: false
    property bool basketPreviewHiddenLogically: true
    readonly property bool basketPreviewVisible: !basketPreviewHiddenLogically && !basketPreviewHiddenByUser
    property alias basketPreviewView: preview

    property bool loyaltyIdentified: false
    property bool loyaltyAutorized: false
    property string loyaltyString
    property var balance: null
    property alias loyaltyButton: loyaltyButton

    readonly property bool leadsToPayment: page === "menu" || page === "cart"

    signal categoryBack()
    signal categoryNext()
    signal promoBack()
    signal promoNext()
    signal menuBack()
    signal menuNext()
    signal cartBack()
    signal cartNext()
    signal productRemoveClicked(var product)
    signal loyaltyAuthClick()
    signal loyaltyClick()

    function formatNumberString(s) {
        return Rules.hiddenPhone(s || "")
    }

    // Back to what the restaurant has chosen, whatever the last guest did.
    function applyPreviewMode() {
        basketPreviewHiddenByUser = settings.cartPreviewMode === "hide" || settings.cartPreviewMode === "alwaysHide"
    }

    implicitHeight: previewArea.height + bar.height
    padding: 0
    leftTopRadius: radius
    rightTopRadius: radius
    leftBottomRadius: radius
    rightBottomRadius: radius
    isExpanded: basketPreviewVisible
    isControlButtonVisible: settings.cartPreviewMode !== "alwaysShowIfCartNotEmpty"
    isInteractive: isControlButtonVisible && settings.cartPreviewMode !== "alwaysHide"
    onCartPreviewClicked: basketPreviewHiddenByUser = !basketPreviewHiddenByUser

    Item {
        id: previewArea

        readonly property real margin: 22.5 * Style.scaleFactor

        // Narrower than the footer, so that no tile passes over its round corners.
        x: margin / 2
        width: parent.width - margin
        height: root.basketPreviewVisible ? preview.height + 2 * margin : 0
        visible: height > 0
        clip: true

        Behavior on height {
            NumberAnimation { duration: 600; easing.type: Easing.OutExpo }
        }

        BasketPreviewView {
            id: preview
            x: previewArea.margin / 2
            y: previewArea.margin
            width: parent.width - previewArea.margin
            height: 240 * Style.scaleFactor
            onDishRemoveClicked: root.productRemoveClicked(storage.basket.get(index))
        }
    }

    Item {
        id: bar
        y: previewArea.height
        width: parent.width
        height: 120 * Style.scaleFactor

        Panel {
            anchors.fill: parent
            visible: previewArea.visible
            radius: root.radius
            color: root.color
        }

        RowLayout {
            anchors.fill: parent
            anchors.margins: 20 * Style.scaleFactor
            spacing: 20 * Style.scaleFactor

            FooterButton {
                objectName: "backButton"
                Layout.fillHeight: true
                implicitWidth: 250 * Style.scaleFactor
                radius: root.radius - 16 * Style.scaleFactor
                text: root.page === "menu" && settings.startPageType === "promo" ? qsTr("Catalog")
                    : root.page === "cart" && settings.showMenuPage ? qsTr("Main menu")
                    : qsTr("Cancel")
                onClicked: root[root.page + "Back"]()
            }

            IconLabel {
                id: loyaltyButton
                objectName: "loyaltyButton"
                icon.source: "qrc:/basic/img/loyaltyProfile.svg"
                onClicked: root.loyaltyAutorized ? root.loyaltyClick() : root.loyaltyAuthClick()

                Base.PlainText {
                    visible: text !== ""
                    text: root.loyaltyAutorized ? root.formatNumberString(root.loyaltyString) : qsTr("Sign in")
                    font.pixelSize: (root.loyaltyAutorized ? 12 : 24) * Style.fontScaleFactor
                    color: Style.surfaceOn
                }

                RowLayout {
                    visible: root.loyaltyAutorized && root.balance !== null
                    spacing: 6 * Style.scaleFactor

                    Base.PlainText {
                        text: Rules.priceText(root.balance || 0)
                        font.pixelSize: 24 * Style.fontScaleFactor
                        color: Style.surfaceOn
                    }

                    Base.ColoredImage {
                        Layout.preferredWidth: 18 * Style.scaleFactor
                        Layout.preferredHeight: 18 * Style.scaleFactor
                        source: "qrc:/basic/img/loyaltyPoint.svg"
                        color: Style.primary
                    }
                }
            }

            IconLabel {
                objectName: "basketSummaryButton"
                Layout.fillWidth: true
                layoutDirection: Qt.RightToLeft
                icon.source: "qrc:/basic/img/cartPreview.svg"
                enabled: storage.basket.count > 0
                onClicked: root.basketPreviewHiddenByUser = !root.basketPreviewHiddenByUser

                Caption {
                    text: Style.price(storage.basket.sum)
                    size: 25
                    horizontalAlignment: Text.AlignRight
                    wrapMode: Text.NoWrap
                    fontSizeMode: Text.HorizontalFit
                    color: Style.surfaceOn
                }

                Caption {
                    text: "%1: %2".arg(qsTr("Total products")).arg(storage.basket.totalAmount)
                    size: 12
                    horizontalAlignment: Text.AlignRight
                    color: Style.surfaceOn
                }
            }

            FooterButton {
                objectName: "nextButton"
                Layout.fillHeight: true
                implicitWidth: 250 * Style.scaleFactor
                radius: root.radius - 16 * Style.scaleFactor
                primary: true
                contentItemText.wrapMode: Text.NoWrap
                contentItemText.fontSizeMode: Text.HorizontalFit
                // The kiosk's mode has no change signal; `visible` has it read again for each guest.
                text: !root.leadsToPayment ? qsTr("Menu")
                    : visible && machine.getPreorder ? qsTr("Place order") : qsTr("Pay")
                enabled: !root.leadsToPayment
                         || ((storage.basket.sum > 0 || storage.basket.count > 0)
                             && (root.page !== "cart" || (storage.synchronized && !machine.AUTH_PROC)))
                onClicked: root[root.page + "Next"]()
            }
        }
    }

    Connections {
        target: storage.basket
        function onCountChanged() { root.basketPreviewHiddenLogically = storage.basket.count === 0 }
    }

    Connections {
        target: machine
        function onEnteredIdle() { root.applyPreviewMode() }
    }

    Component.onCompleted: applyPreviewMode()
}
