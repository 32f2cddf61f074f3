import QtQuick 2.15
import "../blocks"

ConfirmationDrawer {
    text: qsTr("Are you sure you want to cancel the order?")
    noText: qsTr("No")
    yesText: qsTr("Yes")
}
