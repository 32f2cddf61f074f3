import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../../blocks"

// The card is read by the scanner, so there is nothing to confirm here.
CentredColumn {
    id: root

    property bool isError: false
    property bool busy: false

    signal manualClicked()

    onIsErrorChanged: if (isError) pop.restart()

    Gap { size: 140 }
    Caption { text: qsTr("Scan the QR-code or loyalty card"); span: 500; font.weight: Font.Bold }
    Gap { size: 50 }

    Picture {
        box: Qt.size(300, 282)
        themeFile: "loyalty_qr.png"
        builtIn: "qrc:/basic/img/loyaltyChoice.svg"

        Base.BusyIndicator {
            anchors.centerIn: parent
            width: 120 * Style.scaleFactor
            height: width
            lineWidth: 10 * Style.scaleFactor
            visible: root.busy
            running: visible
            color: Style.lumet.acceptButton
        }
    }

    Gap { size: 30 }

    Complaint {
        id: complaint
        shown: root.isError
        text: qsTr("User not found")
        size: 54
    }

    Link {
        visible: (customer.identifierTypes & Style.manual) !== 0
        text: qsTr("Enter manually")
        onClicked: root.manualClicked()
    }

    Gap { size: 60 }

    SequentialAnimation {
        id: pop

        NumberAnimation { target: complaint; property: "scale"; to: 1.3; duration: 200 }
        NumberAnimation { target: complaint; property: "scale"; to: 1; duration: 200 }
    }
}
