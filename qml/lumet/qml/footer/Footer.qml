import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// Floats over the menu and the cart: the way back, the loyalty account, and the way on with the basket's sum.
Item {
    id: root

    property alias nextEnabled: cartButton.enabled
    readonly property alias cartNextButton: cartButton
    property bool loyaltyVisible: customer.loyaltyProvider !== LoyaltyProvider.None && settings.authEnabled
    property string loyaltyString
    property int balance: 0
    readonly property int cartCount: storage.basket.count
    readonly property bool isGoToCartEnabled: cartCount > 0
    property bool insideCart: false
    property bool relatedPopupShownOnCartEntry: false
    property Item backgroundEffectSource
    property color bgBlurColor: "#804E4E4E"
    readonly property bool hasBackPill: state === "notIdentified" || state === "identified"
    readonly property real padding: 5 * Style.scaleFactor

    signal loyaltySignIn()
    signal loyaltySignOut()
    signal back()
    signal next()

    function numberText(value) {
        return value.toLocaleString(Qt.locale("ru_RU"), "f", 2)
    }

    function cartText() {
        if (!isGoToCartEnabled)
            return qsTr("Cart is empty")
        const sum = numberText(storage.basket.sum) + " " + core.theme.currencySymbol
        return insideCart ? sum + " | " + qsTr("Pay") : sum
    }

    component Pill: GlassPanel {
        height: parent.height
        radius: height / 2

        // A touch beside a button must not reach the card that lies under the footer.
        MouseArea { anchors.fill: parent }
    }

    implicitWidth: 780 * Style.scaleFactor
    implicitHeight: 80 * Style.scaleFactor
    opacity: visible ? 1 : 0
    state: !loyaltyVisible ? "noLoyalty"
         : !customer.isLoggedIn ? "notIdentified"
         : customer.loyaltyProvider === LoyaltyProvider.LoyaltyPlant ? "plantIdentified" : "identified"
    onCartCountChanged: if (cartCount === 0) insideCart = false

    Behavior on opacity {
        NumberAnimation { duration: 300; easing.type: Easing.InOutQuad }
    }

    Behavior on y {
        enabled: root.visible
        NumberAnimation { duration: 400; easing.type: Easing.OutCubic }
    }

    Pill {
        id: backPill

        width: height
        visible: root.hasBackPill
        sourceItem: root.backgroundEffectSource
        color: root.bgBlurColor
    }

    Pill {
        id: mainPill

        x: root.hasBackPill ? backPill.width + 20 * Style.scaleFactor : 0
        width: root.width - x
        sourceItem: root.backgroundEffectSource
        color: root.bgBlurColor
    }

    // In a pill of its own, or at the start of the main one: the place is the same.
    FooterBackButton {
        x: root.padding
        y: root.padding
        showsArrow: root.loyaltyVisible || root.insideCart
        onClicked: root.back()
    }

    FooterAccount {
        x: mainPill.x + root.padding
        y: root.padding
        visible: root.state === "identified"
        phone: root.loyaltyString
        balanceText: root.numberText(root.balance)
        onSignOutClicked: root.loyaltySignOut()
    }

    Row {
        x: mainPill.x + root.padding
        y: root.padding
        visible: root.state === "notIdentified"
        spacing: 10 * Style.scaleFactor

        FooterButton {
            id: signInButton

            objectName: "signInButton"
            palette.button: Style.lumet.acceptButtonLowOpacity
            startColor: Style.lumet.acceptButtonHighOpacity
            icon.source: Style.themeImage("loyaltyLogin.svg", "qrc:/lumet/icons/loyaltyLogin_24px.svg")
            icon.width: 33 * Style.scaleFactor
            icon.height: 45 * Style.scaleFactor
            onClicked: root.loyaltySignIn()
        }

        Base.PlainText {
            height: signInButton.height
            visible: cartButton.width < 350 * Style.scaleFactor
            text: qsTr("Get bonuses")
            color: "white"
            font.pixelSize: 24 * Style.fontScaleFactor
            font.weight: Font.Medium
            verticalAlignment: Text.AlignVCenter

            MouseArea {
                anchors.fill: parent
                onClicked: root.loyaltySignIn()
            }
        }
    }

    FooterButton {
        id: cartButton

        objectName: "nextButton"
        anchors.right: parent.right
        anchors.rightMargin: root.padding
        y: root.padding
        width: implicitWidth
        horizontalPadding: (root.insideCart ? 20 : 40) * Style.scaleFactor
        spacing: 10 * Style.scaleFactor
        opacity: enabled ? 1 : 0.5
        // An empty cart waits for nothing, and may stand for long.
        animate: !enabled && root.isGoToCartEnabled
        animationDuration: 3000
        borderWidth: enabled ? Style.borderWidthValue : 3 * Style.scaleFactor
        palette.button: root.isGoToCartEnabled ? Style.lumet.acceptButtonLowOpacity : "#4DECECEC"
        palette.buttonText: root.isGoToCartEnabled ? "white" : "#4E4E4E"
        startColor: root.isGoToCartEnabled ? Style.lumet.acceptButtonHighOpacity : "#CCECECEC"
        icon.source: Style.themeImage("cartImage.svg", "qrc:/lumet/icons/cart_26x24px.svg")
        icon.width: 32 * Style.scaleFactor
        icon.height: 32 * Style.scaleFactor
        font.pixelSize: 24 * Style.fontScaleFactor
        font.weight: Font.Medium
        // The width follows the words a moment later, and uncovers them.
        clip: true
        contentItemText.wrapMode: Text.NoWrap
        contentItemText.elide: Text.ElideNone
        contentItemText.horizontalAlignment: Text.AlignLeft
        text: root.cartText()
        onClicked: if (root.isGoToCartEnabled) root.next()

        Behavior on width {
            NumberAnimation { duration: 50 }
        }
    }
}
