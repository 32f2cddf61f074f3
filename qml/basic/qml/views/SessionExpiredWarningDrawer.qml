import QtQuick 2.15
import "../blocks"

ConfirmationDrawer {
    text: qsTr("Do you still want to proceed with the order?")
    noText: qsTr("No")
    yesText: qsTr("Yes")
}
