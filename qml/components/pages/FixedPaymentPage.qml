import QtQuick 2.15
import ".."
import "../base" as Base
import "../blocks" as Blocks
import "impl"

BaseErrorPage {
    id: root

    property bool isProcess: false
    property bool isFailed: false
    property alias vis: footer.visible

    textError: qsTr("Payment was not successful")
    path: "qrc:/%1/img/usdOff.svg".arg(theme)

    Item {
        y: root.height - 300 * Style.scaleFactor - height
        width: parent.width
        height: 100 * Style.scaleFactor

        PageText {
            text: root.isProcess ? qsTr("TRYING TO FIX") : root.isFailed ? qsTr("CANNOT FIX") : ""
            color: Style.text
        }

        Base.BusyIndicator {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            running: root.isProcess
        }
    }

    Blocks.FooterBlock {
        id: footer
        anchors.bottom: parent.bottom
        visible: !root.isProcess && !root.isFailed
        redButtonText: qsTr("CANCEL")
        grenButtontext: qsTr("RETRY")
        onLeftButtonPressed: machine.paymentRefuse()
        onRightButtonPressed: machine.paymentRetry()
    }
}
