import QtQuick 2.15
import QtGraphicalEffects 1.15
import ".."
import "../depricated" as Depricated

// A carousel of pictures from the theme's folder.
Rectangle {
    id: root

    // Maps with "source", "action", "data" and perhaps "displayDuration" in seconds
    property var model: []
    property int waveAnimationDuration: 400
    property bool autoPlay: false
    property int autoPlayInterval: 5000
    property var displayDurations: Array.from(model || [], entry => entry.displayDuration || 5)
    readonly property alias pathView: pathView
    readonly property alias indexIndicators: indicators
    readonly property alias stockCover: stockCover

    signal bannerClicked(var action, var data)

    implicitWidth: 600 * Style.scaleFactor
    implicitHeight: 200 * Style.scaleFactor
    radius: 20 * Style.scaleFactor
    color: Style.surfaceLow

    PathView {
        id: pathView

        anchors.fill: parent
        model: root.model
        interactive: count > 1
        pathItemCount: 2
        snapMode: PathView.SnapOneItem
        movementDirection: PathView.Positive
        highlightMoveDuration: 600
        preferredHighlightBegin: 0.5
        preferredHighlightEnd: 0.5
        // The layer hides what lies beside the banner, but would not keep touches from it.
        clip: true
        layer.enabled: visible
        layer.effect: OpacityMask {
            maskSource: Rectangle {
                width: root.width
                height: root.height
                radius: root.radius
            }
        }

        onCountChanged: if (count > 1) positionViewAtIndex(0, PathView.Center)
        onCurrentIndexChanged: if (autoPlayTimer.running) autoPlayTimer.restart()

        path: Path {
            startX: -root.width / 2
            startY: root.height / 2
            PathLine { x: root.width * 1.5; y: root.height / 2 }
        }

        delegate: WaveButton {
            id: entry

            objectName: "bannerEntry"
            width: root.width
            height: root.height
            waveItem: waves
            waveStartColor: Qt.rgba(palette.button.r, palette.button.g, palette.button.b, 0.5)
            waveAnimationDuration: root.waveAnimationDuration
            onClicked: root.bannerClicked(modelData.action, modelData.data)

            background: RoundedImage {
                radius: 0
                source: Style.themeImage(modelData.source)

                Depricated.WaveItem {
                    id: waves
                    anchors.fill: parent
                }
            }
        }
    }

    Rectangle {
        id: stockCover

        anchors.fill: parent
        visible: !root.enabled
        radius: root.radius
        color: "#80000000"

        PlainText {
            anchors.centerIn: parent
            text: qsTr("Out of stock")
            color: "white" // the cover is dark in every palette
            font.pixelSize: 22 * Style.fontScaleFactor
            font.weight: Font.Medium
        }
    }

    Row {
        id: indicators

        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.rightMargin: 20 * Style.scaleFactor
        anchors.bottomMargin: 10 * Style.scaleFactor
        spacing: 8 * Style.scaleFactor
        visible: pathView.count > 1

        Repeater {
            model: pathView.count

            Rectangle {
                width: 12 * Style.scaleFactor
                height: width
                radius: width / 2
                color: "silver"
                border.color: "black"
                opacity: 0.75
                scale: index === pathView.currentIndex ? 1.35 : 1

                Behavior on scale { NumberAnimation { duration: 150 } }
            }
        }
    }

    Timer {
        id: autoPlayTimer
        running: root.autoPlay && pathView.count > 1 && root.visible && root.enabled
        repeat: true
        interval: root.displayDurations[pathView.currentIndex] * 1000 || root.autoPlayInterval
        onTriggered: pathView.incrementCurrentIndex()
    }
}
