import QtQuick 2.15
import "qrc:/components"

// Lies over a row that scrolls sideways: a scroll bar, and a fading edge on each side that hides something.
Item {
    id: root

    property Flickable view
    // What the row lies on.
    property color color: Style.surface
    property real edgeWidth: 100 * Style.scaleFactor
    property bool withButtons: true
    property alias scrollBar: bar

    readonly property bool scrolls: view.contentWidth > view.width + 1
    readonly property real position: view.contentX - view.originX

    signal leftClicked()
    signal rightClicked()

    component Edge: Rectangle {
        id: edge

        property bool shown
        property color ground
        property bool hasButton
        property url iconSource

        signal clicked()

        height: parent.height
        opacity: shown ? 1 : 0
        visible: opacity > 0

        gradient: Gradient {
            orientation: Gradient.Horizontal

            GradientStop { position: 0; color: edge.ground }
            GradientStop { position: 1; color: Qt.rgba(edge.ground.r, edge.ground.g, edge.ground.b, 0) }
        }

        Behavior on opacity {
            NumberAnimation { duration: 250 }
        }

        RoundButton {
            objectName: edge.rotation === 0 ? "scrollLeftButton" : "scrollRightButton"
            anchors.centerIn: parent
            implicitWidth: 64 * Style.scaleFactor
            visible: edge.hasButton
            icon.source: edge.iconSource
            rotation: edge.rotation
            onClicked: edge.clicked()
        }
    }

    Edge {
        width: root.edgeWidth
        ground: root.color
        shown: root.scrolls && root.position > 1
        hasButton: root.withButtons
        iconSource: "qrc:/basic/img/chevron_left_48px.svg"
        onClicked: root.leftClicked()
    }

    Edge {
        anchors.right: parent.right
        width: root.edgeWidth
        rotation: 180
        ground: root.color
        shown: root.scrolls && root.position + root.view.width < root.view.contentWidth - 1
        hasButton: root.withButtons
        iconSource: "qrc:/basic/img/chevron_right_48px.svg"
        onClicked: root.rightClicked()
    }

    RowScrollBar {
        id: bar
        anchors.bottom: parent.bottom
        width: parent.width
        view: root.view
    }
}
