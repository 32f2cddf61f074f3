import QtQuick 2.15
import QtQuick.Controls 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"
import "../views"

// The basket, for a last look before the guest pays.
Page {
    id: root

    property bool isRetail: false
    property bool loyaltyIdentified: false

    readonly property real lineHeight: 200 * Style.scaleFactor

    signal back()
    signal next()
    signal loyaltyClicked()
    signal couponClicked()
    signal dishEditClicked(string dishUUID, rect sourceRect, rect destRect, var item)
    signal makePackageClicked(var product)
    signal relatedProductClicked(var product, rect sourceRect, rect destRect, var item)
    signal removeProductTried(var product)

    // Where a new line will appear.
    function nextDishItemGeometry() {
        return lines.mapToItem(root, 0, storage.basket.count > 0 ? lines.height + lines.spacing : 0, lines.width, lineHeight)
    }

    function nextPackageItemGeometry() {
        return lines.mapToItem(root, 0, 0, lines.width, lineHeight)
    }

    function showLastLine() {
        lines.forceLayout()
        scroller.contentY = Math.max(0, scroller.contentHeight - scroller.height)
    }

    background: Rectangle {
        color: Style.background
    }

    header: LoyaltyHeader {
        loyaltyIdentified: root.loyaltyIdentified
        onLoyaltyClicked: root.loyaltyClicked()
        onCouponClicked: root.couponClicked()
    }

    Flickable {
        id: scroller
        objectName: "cartList"
        anchors.fill: parent
        contentHeight: lines.y + lines.height + lines.spacing
        interactive: contentHeight > height
        clip: true

        Behavior on contentY {
            NumberAnimation { duration: 500; easing.type: Easing.OutQuad }
        }

        Caption {
            id: title
            y: 60 * Style.scaleFactor
            width: parent.width
            text: qsTr("Check your order")
        }

        Column {
            id: lines
            x: 64 * Style.scaleFactor
            y: title.y + title.height + 60 * Style.scaleFactor
            width: parent.width - 2 * x
            spacing: 24 * Style.scaleFactor

            Repeater {
                model: storage.basket
                // What was added in the menu does not move the list: the guest starts reading at its top.
                onItemAdded: if (root.visible) Qt.callLater(root.showLastLine)

                CartProductCard {
                    id: line
                    width: lines.width
                    product: model.qtObject || null
                    isPackageType: product instanceof CppPackage
                    onEditClicked: {
                        const place = line.mapToItem(root, 0, 0, width, height)
                        root.dishEditClicked(product.uuid, place, place, line)
                    }
                    onMakePackageClicked: root.makePackageClicked(product)
                    onMinusClicked: product.amount > 1 ? product.decreaseAmount() : root.removeProductTried(product)
                    onPlusClicked: product.increaseAmount()
                    onRemoveClicked: root.removeProductTried(product)
                }
            }
        }
    }

    Base.ScanHint {
        anchors.centerIn: parent
        visible: storage.basket.isEmpty && (root.isRetail || !settings.showMenuPage)
    }

    // Without it, a list that is cut between two lines would pass for the whole order.
    Rectangle {
        readonly property real track: scroller.height - 2 * lines.spacing

        objectName: "cartScrollBar"
        x: scroller.width - (lines.x + width) / 2
        y: lines.spacing + Math.max(0, Math.min(track - height, scroller.visibleArea.yPosition * track))
        width: 8 * Style.scaleFactor
        height: scroller.visibleArea.heightRatio * track
        visible: scroller.interactive
        radius: width / 2
        color: Style.primary
        opacity: 0.5
    }

    footer: Footer {
        implicitHeight: footerRows.height
        padding: 0
        color: Style.surfaceLow15

        Column {
            id: footerRows
            width: parent.width

            Column {
                id: recommendations
                visible: related.count > 0
                padding: 22.5 * Style.scaleFactor
                spacing: padding

                Caption {
                    text: qsTr("We recommend to try")
                    size: 24
                    color: Style.surfaceOn
                }

                RelatedProductView {
                    id: related
                    width: root.width - 2 * recommendations.padding
                    height: 260 * Style.scaleFactor
                    filterModel: storage.basket.relatedProducts
                    onRelatedProductClicked: root.relatedProductClicked(product, related.mapToItem(root, sourceRect),
                                                                        related.mapToItem(root, destRect), item)
                }
            }

            ButtonBar {
                width: parent.width
                shadowEnabled: recommendations.visible
                text: qsTr("Sum to pay: %1 %2").arg(Rules.priceText(storage.basket.sum)).arg(core.theme.currencySymbol)
                backButton.text: root.isRetail ? qsTr("Back") : settings.showMenuPage ? qsTr("Main menu") : qsTr("Cancel")
                // The kiosk's mode has no change signal; `visible` has it read again for each guest.
                nextButton.text: root.visible && machine.getPreorder ? qsTr("Place order") : qsTr("Pay")
                nextButton.busy: storage.basket.count > 0 && (!storage.synchronized || machine.AUTH_PROC)
                nextButton.enabled: storage.basket.count > 0 && !nextButton.busy
                onBack: root.back()
                onNext: root.next()
            }
        }
    }
}
