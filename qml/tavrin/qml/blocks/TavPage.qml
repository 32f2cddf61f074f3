import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"

// A page of the stack. No touch gets through it.
T.Pane {
    property alias color: face.color

    background: Rectangle {
        id: face
        color: Style.tavrin.background
    }
}
