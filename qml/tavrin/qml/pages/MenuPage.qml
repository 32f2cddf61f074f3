import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../views"

TavPage {
    id: root

    readonly property string previewMode: settings.cartPreviewMode
    readonly property bool previewStartsHidden: previewMode === "hide" || previewMode === "alwaysHide"
    property bool basketPreviewHiddenByUser: false
    readonly property bool basketPreviewHiddenLogically: storage.basket.isEmpty
    readonly property bool basketPreviewVisible: !basketPreviewHiddenByUser && !basketPreviewHiddenLogically

    signal back()
    signal next()
    signal disabledMode()
    signal changeOrderType()
    signal languageChange()
    signal promoCodeClicked()
    signal dishClicked(QtObject product)
    signal packageClicked(QtObject product)
    signal productRemoveClicked(QtObject product)

    function setSelectedCategoryUid(uid) {
        if (!products.currentCategory || products.currentCategory.uuid !== uid)
            products.setUuid(uid)
    }

    // As the next guest is to find it
    function reset() {
        basketPreviewHiddenByUser = previewStartsHidden
        products.rewind()
    }

    component BarButton: Pill {
        width: 205 * Style.tavrin.scaleFactor
        horizontalPadding: 12 * Style.tavrin.scaleFactor
        size: 26
    }

    clip: true

    HeaderLogo {
        id: header
        actionEnabled: true
        onCategoryClickedByUid: root.setSelectedCategoryUid(uid)
    }

    CategoryView {
        anchors.top: logoPanel.bottom
        anchors.topMargin: -60 * Style.tavrin.scaleFactor
        anchors.bottom: preview.top
        anchors.bottomMargin: 5 * Style.tavrin.scaleFactor
        x: 16 * Style.tavrin.scaleFactor
        width: logoPanel.width - 2 * x
        selectedCategory: products.currentCategory
        onCategoryClicked: products.setUuid(category.uuid)
        onPromoCodeClicked: root.promoCodeClicked()
    }

    LogoPanel {
        id: logoPanel
        y: header.height + 10 * Style.tavrin.scaleFactor
        width: 376 * Style.tavrin.scaleFactor
        onLanguageClicked: root.languageChange()
    }

    AllProductView {
        id: products
        anchors.left: logoPanel.right
        anchors.right: parent.right
        anchors.rightMargin: -12 * Style.tavrin.scaleFactor
        anchors.top: header.bottom
        anchors.bottom: preview.top
        headroom: 126 * Style.tavrin.scaleFactor
        onGoodClicked: {
            if (good instanceof CppPackage)
                root.packageClicked(good)
            else if (good instanceof Dish)
                root.dishClicked(good)
            else // a category within another one
                products.setUuid(good.uuid)
        }
    }

    Fade {
        x: products.x
        y: products.y
        width: products.width
        height: products.headroom
        solid: 0.3
    }

    CartPreviewFooter {
        id: preview
        anchors.bottom: bar.top
        height: (root.basketPreviewVisible ? 285 : 10) * Style.tavrin.scaleFactor
        isExpanded: root.basketPreviewVisible
        isInteractive: root.previewMode !== "alwaysShowIfCartNotEmpty" && root.previewMode !== "alwaysHide"
        isControlButtonVisible: root.previewMode !== "alwaysShowIfCartNotEmpty"
        onCartPreviewClicked: root.basketPreviewHiddenByUser = !root.basketPreviewHiddenByUser

        BasketPreviewView {
            x: 22.5 * Style.tavrin.scaleFactor
            y: x
            width: parent.width - 2 * x
            height: 240 * Style.tavrin.scaleFactor
            visible: preview.height > y
            onProductRemoveClicked: root.productRemoveClicked(product)
        }

        Behavior on height { NumberAnimation { duration: 600; easing.type: Easing.OutExpo } }
    }

    TotalFooter {
        id: bar
        height: 140 * Style.tavrin.scaleFactor
        horizontalPadding: 32 * Style.tavrin.scaleFactor
        buttonSpacing: 10 * Style.tavrin.scaleFactor
        total: storage.basket.sum

        details: [
            Pressable {
                objectName: "orderTypeButton"
                width: 100 * Style.tavrin.scaleFactor
                height: 56 * Style.tavrin.scaleFactor
                onClicked: root.changeOrderType()

                contentItem: TavText {
                    rightPadding: 8 * Style.tavrin.scaleFactor
                    text: core.orderInside ? qsTr("Here") : qsTr("To Go")
                    color: "#6D6D6D"
                    wrapMode: Text.NoWrap
                    fontSizeMode: Text.HorizontalFit
                }
            },
            Rectangle {
                width: 1
                height: 56 * Style.tavrin.scaleFactor
                color: "#1E000000"
            }
        ]

        BarButton {
            secondary: true
            text: qsTr("Mini screen")
            onClicked: root.disabledMode()
        }

        BarButton {
            objectName: "backButton"
            secondary: true
            text: qsTr("Cancel")
            onClicked: root.back()
        }

        BarButton {
            objectName: "nextButton"
            text: machine.getPreorder ? qsTr("Place order") : qsTr("To cart")
            onClicked: root.next()
        }
    }

    Component.onCompleted: basketPreviewHiddenByUser = previewStartsHidden
}
