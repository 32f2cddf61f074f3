import QtQuick 2.15
import "."

// What is wrong with an entry. It keeps its place while there is nothing wrong, so that the keys do not move.
Caption {
    property bool shown: false

    size: 20
    markup: true
    color: Glass.error
    opacity: shown ? 1 : 0

    Behavior on opacity {
        NumberAnimation { duration: 200 }
    }
}
