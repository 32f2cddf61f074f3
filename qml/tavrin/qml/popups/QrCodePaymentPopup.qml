import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

BlurPopup {
    id: root

    width: 800 * Style.tavrin.scaleFactor
    height: 1100 * Style.tavrin.scaleFactor
    radius: 32 * Style.tavrin.scaleFactor
    borderWidth: 5 * Style.tavrin.scaleFactor

    TavText {
        id: title
        x: 20 * Style.tavrin.scaleFactor
        y: 60 * Style.tavrin.scaleFactor
        width: parent.width - 2 * x
        height: 150 * Style.tavrin.scaleFactor
        text: qsTr("Pay new scan the QR CODE")
        size: 48
        font.bold: true
        maximumLineCount: 3
        fontSizeMode: Text.Fit
    }

    Base.PaymentCode {
        id: code
        objectName: "qrCode"
        anchors.horizontalCenter: parent.horizontalCenter
        y: title.y + title.height + 75 * Style.tavrin.scaleFactor
        width: 500 * Style.tavrin.scaleFactor
        smooth: false
    }

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: code.y + code.height + 40 * Style.tavrin.scaleFactor
        width: 500 * Style.tavrin.scaleFactor
        height: 215 * Style.tavrin.scaleFactor
        source: "qrc:/tavrin/img/qr_code_footer.svg"
    }
}
