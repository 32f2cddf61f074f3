import QtQuick 2.15

// An orange oval that fills the item and fades away beyond it. It is a picture, since a blur would be paid for in each
// frame.
Item {
    Image {
        anchors.centerIn: parent
        width: parent.width * 1.6
        height: parent.height * 1.6
        source: "qrc:/quelm/img/glow.png"
    }
}
