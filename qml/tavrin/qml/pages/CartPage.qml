import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."
import "../blocks"
import "../views"

TavPage {
    id: root

    property bool hasMenu: true

    signal next()
    signal back()
    signal removeClicked(QtObject product)
    signal setupClicked(QtObject product)
    signal promoCodeClicked()
    signal clearClicked()
    signal promoDishClicked(QtObject product, bool quickAdd)

    HeaderLogo {
        id: header
        height: 262 * Style.tavrin.scaleFactor
    }

    Title {
        id: title
        x: 60 * Style.tavrin.scaleFactor
        y: header.height + 55 * Style.tavrin.scaleFactor
        height: 60 * Style.tavrin.scaleFactor
        text: qsTr("Your order")
        size: 48
    }

    OutlinedPill {
        x: parent.width - width - title.x
        y: title.y
        width: 300 * Style.tavrin.scaleFactor
        height: 60 * Style.tavrin.scaleFactor
        visible: settings.couponsEnabled
        text: qsTr("Promo code")
        size: 22
        ringColor: Style.tavrin.midGray
        palette.buttonText: Style.tavrin.midGray
        waveStartColor: "white"
        waveFinishColor: Style.tavrin.midGray
        onClicked: root.promoCodeClicked()
    }

    CartList {
        id: list
        anchors.top: title.bottom
        anchors.bottom: band.top
        x: title.x
        width: parent.width - 2 * x
        onRemoveClicked: root.removeClicked(product)
        onSetupClicked: root.setupClicked(product)
        onPromoDishClicked: root.promoDishClicked(product, product.isSufficient)
    }

    Base.ScanHint {
        anchors.centerIn: list
        visible: storage.basket.isEmpty && !root.hasMenu
        color: Style.tavrin.surfaceOn
        font.family: Fonts.body
    }

    ScrollMark {
        x: 25 * Style.tavrin.scaleFactor
        y: list.y + 40 * Style.tavrin.scaleFactor
        height: list.height - 80 * Style.tavrin.scaleFactor
        view: list
    }

    Fade {
        anchors.top: list.top
        width: parent.width
        height: 40 * Style.tavrin.scaleFactor
    }

    Fade {
        anchors.bottom: list.bottom
        width: parent.width
        height: 40 * Style.tavrin.scaleFactor
        reversed: true
    }

    Rectangle {
        id: band
        y: parent.height - height - 156 * Style.tavrin.scaleFactor
        width: parent.width
        height: 82 * Style.tavrin.scaleFactor
        color: Style.tavrin.primary

        PriceBlock {
            objectName: "total"
            anchors.fill: parent
            anchors.rightMargin: 64 * Style.tavrin.scaleFactor
            alignment: Qt.AlignRight
            value: storage.basket.sum
            fontSize: 36
            prefixText: (core.orderInside ? qsTr("Dine in") : qsTr("To go")) + " | " + qsTr("Sum to pay:")
            prefixSize: 32
        }
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: band.y + band.height + 35 * Style.tavrin.scaleFactor
        spacing: 27 * Style.tavrin.scaleFactor

        Pill {
            objectName: "backButton"
            width: 274 * Style.tavrin.scaleFactor
            secondary: true
            size: 32
            text: qsTr("Back")
            onClicked: root.back()
        }

        Pill {
            width: 404 * Style.tavrin.scaleFactor
            enabled: !storage.basket.isEmpty
            secondary: true
            size: 32
            text: qsTr("Clear basket")
            onClicked: root.clearClicked()
        }

        Pill {
            objectName: "nextButton"
            width: 274 * Style.tavrin.scaleFactor
            enabled: !storage.basket.isEmpty && !busy
            busy: !storage.basket.isEmpty && (!storage.synchronized || machine.AUTH_PROC || !root.enabled)
            secondary: storage.basket.isEmpty
            size: 32
            text: machine.getPreorder ? qsTr("Place order") : qsTr("Pay")
            onClicked: root.next()
        }
    }
}
