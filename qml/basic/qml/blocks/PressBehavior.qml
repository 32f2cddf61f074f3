import QtQuick 2.15

Behavior {
    NumberAnimation { duration: 150; easing.type: Easing.OutQuad }
}
