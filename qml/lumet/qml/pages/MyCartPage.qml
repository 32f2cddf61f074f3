import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base" as Base
import "qrc:/components/models" as Models
import "../blocks"
import "../cart"

T.Page {
    id: root

    property bool hasMenu: true
    readonly property alias currentOrderType: orderType.currentIndex
    readonly property QtObject promoDish: storage.promoDish
    readonly property string promoUuid: promoDish ? promoDish.sourceUuid : ""
    readonly property bool offersPromoDish: !!promoDish && promoDish.isEnabled && !promoDish.hidden && promoLines.count === 0

    signal removeProductTried(QtObject product)
    signal dishEditClicked(Item item, QtObject product)
    signal makePackageClicked(Item item, QtObject product)
    signal promoDishClicked(Item item, QtObject product)
    signal couponClicked()
    signal offersClicked()
    signal orderTypeChanged(bool inside)

    function lineFilter(uuid, isWanted) {
        return roles => (roles.sourceUuid === uuid) === isWanted
    }

    onVisibleChanged: if (visible) flickable.contentY = 0

    Rectangle {
        anchors.fill: flickable
        // The lines end below its round corners.
        anchors.topMargin: -6 * Style.scaleFactor
        anchors.bottomMargin: -radius
        radius: Glass.radius
        color: Style.lumet.backgroundColor
    }

    OrderTypeSelector {
        id: orderType

        objectName: "orderTypeSelector"
        x: 20 * Style.scaleFactor
        y: 33 * Style.scaleFactor
        inside: core.orderInside
        onChosen: root.orderTypeChanged(inside)
    }

    GlassButton {
        anchors.right: parent.right
        anchors.rightMargin: 20 * Style.scaleFactor
        y: orderType.y
        visible: Coupons.areOffered
        box: Qt.size(440, 60)
        radius: 20 * Style.scaleFactor
        fontSize: 22
        palette.button: Style.lumet.cartCouponButton
        palette.buttonText: Style.lumet.cartCouponButtonText
        startColor: Style.lumet.cartCouponButton
        text: qsTr("Use coupon")
        onClicked: root.couponClicked()
    }

    // Lets the lines fade into the ground towards its upper edge.
    component Fade: Rectangle {
        readonly property color ground: Style.lumet.backgroundColor

        height: 20 * Style.scaleFactor
        gradient: Gradient {
            GradientStop { position: 0; color: ground }
            GradientStop { position: 1; color: Qt.rgba(ground.r, ground.g, ground.b, 0) }
        }
    }

    Flickable {
        id: flickable

        anchors.fill: parent
        anchors.topMargin: 138 * Style.scaleFactor
        contentHeight: column.height
        interactive: contentHeight > height || contentY > 0
        clip: true

        CentredColumn {
            id: column

            padding: 20 * Style.scaleFactor
            topPadding: 14 * Style.scaleFactor
            bottomPadding: 134 * Style.scaleFactor
            spacing: 20 * Style.scaleFactor

            CentredColumn {
                visible: root.offersPromoDish
                spacing: 20 * Style.scaleFactor

                Heading {
                    text: qsTr("You may find this useful")
                    color: "#4E4E4E"
                    size: 30
                }

                PromoDishDelegate {
                    id: promoCard

                    width: root.width - 2 * column.padding
                    product: root.promoDish
                    onAddClicked: root.promoDishClicked(promoCard, product)
                }

                Rectangle {
                    width: root.width - 380 * Style.scaleFactor
                    height: 4 * Style.scaleFactor
                    radius: height / 2
                    color: "white"
                }
            }

            // The promoted dish comes first, where its offer stood.
            Repeater {
                id: promoLines

                model: Models.FilterModel {
                    model: storage.basket
                    delegate: line
                    filterAcceptsItem: root.lineFilter(root.promoUuid, true)
                }
            }

            Repeater {
                model: Models.FilterModel {
                    model: storage.basket
                    delegate: line
                    filterAcceptsItem: root.lineFilter(root.promoUuid, false)
                }
            }
        }
    }

    Base.ScanHint {
        anchors.centerIn: flickable
        visible: storage.basket.isEmpty && !root.hasMenu
        color: Style.lumet.textColor
    }

    Fade {
        anchors.top: flickable.top
        x: column.padding
        width: root.width - 2 * x
    }

    Fade {
        anchors.bottom: flickable.bottom
        x: column.padding
        width: root.width - 2 * x
        rotation: 180
    }

    Component {
        id: line

        MyCartProductCard {
            id: card

            required property var model

            width: root.width - 2 * column.padding
            product: model.qtObject || null
            onPlusClicked: product.increaseAmount()
            onMinusClicked: product.amount > 1 ? product.decreaseAmount() : root.removeProductTried(product)
            onRemoveClicked: root.removeProductTried(product)
            onDishEditClicked: root.dishEditClicked(card, product)
            onMakePackageClicked: root.makePackageClicked(card, product)
        }
    }
}
