import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base

// The header with the guest's bonuses under it, and the ways to sign in and to use a coupon.
Item {
    id: root

    property bool loyaltyVisible: hasProvider && (settings.authEnabled || settings.couponsEnabled)
    property bool loyaltyIdentified: false
    // Off on a page that takes no coupon.
    property bool couponsOffered: true

    readonly property bool hasProvider: customer.loyaltyProvider !== LoyaltyProvider.None
    readonly property bool scansApp: customer.loyaltyProvider === LoyaltyProvider.LoyaltyPlant
    readonly property bool offersCoupon: couponsOffered && Coupons.areOffered
    readonly property bool offersLoyalty: hasProvider && settings.authEnabled && !loyaltyIdentified
    readonly property bool showsRow: loyaltyVisible && (loyaltyIdentified || offersCoupon || offersLoyalty)
    readonly property real margin: 20 * Style.scaleFactor

    signal loyaltyClicked()
    signal couponClicked()

    // An account may have no name, and then the text must not begin with the comma after it.
    function addressed(text) {
        return customer.name ? text.arg(Rules.escaped(customer.name)) : text.replace(/%1(<\/b>)?,? ?/, "$1")
    }

    component RowButton: FooterButton {
        id: button

        readonly property real neededWidth: metrics.advanceWidth + 64 * Style.scaleFactor

        implicitHeight: 60 * Style.scaleFactor
        fontSize: 22

        TextMetrics {
            id: metrics
            font: button.font
            text: button.text
        }
    }

    implicitHeight: header.height + (showsRow ? row.height + 2 * margin : 0)

    // Its upper corners lie beyond the edge of the screen.
    Panel {
        anchors.fill: parent
        anchors.topMargin: -radius
        color: Style.surface
    }

    Header {
        id: header
        width: parent.width

        // A restaurant without a picture of its own does not get an empty panel.
        Base.ColoredImage {
            anchors.fill: parent
            source: header.hasPicture ? "" : "qrc:/basic/img/headerPattern.svg"
            color: Style.primary
            opacity: 0.25
        }
    }

    RowLayout {
        id: row

        readonly property real buttonWidth: Math.max(couponButton.neededWidth, loyaltyButton.neededWidth)

        anchors { left: parent.left; right: parent.right; top: header.bottom; margins: root.margin }
        height: 60 * Style.scaleFactor
        visible: root.showsRow
        spacing: root.margin

        Caption {
            Layout.fillHeight: true
            Layout.leftMargin: root.margin
            size: 22
            markup: true
            horizontalAlignment: Text.AlignLeft
            fontSizeMode: Text.Fit
            elide: Text.ElideRight
            color: Style.surfaceOn
            text: !root.loyaltyIdentified ? "" : root.addressed(root.scansApp
                ? qsTr("<b>%1, QR-code was scanned successfully</b><br>Bonuses will be awarded after payment for the order")
                : qsTr("<b>%1</b>, <b>%2 bonuses</b> on the account").replace("%2", Rules.priceText(customer.balance)))
        }

        RowButton {
            id: couponButton
            objectName: "couponButton"
            implicitWidth: row.buttonWidth
            visible: root.offersCoupon
            text: qsTr("Use coupon")
            onClicked: root.couponClicked()
        }

        RowButton {
            id: loyaltyButton
            objectName: "loyaltyButton"
            implicitWidth: row.buttonWidth
            visible: root.offersLoyalty
            primary: true
            text: root.scansApp ? qsTr("Redeem Reward") : qsTr("Get bonuses")
            onClicked: root.loyaltyClicked()
        }
    }
}
