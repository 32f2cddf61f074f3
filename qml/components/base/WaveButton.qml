import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import ".."
import "impl"

T.AbstractButton {
    id: root

    property real radius: 20 * Style.scaleFactor
    property real colorCoef: 1.2
    property color waveStartColor: palette.button
    property color waveFinishColor: waveStartColor.hslLightness > 0.5 ? Qt.darker(waveStartColor, colorCoef)
                                                                      : Qt.lighter(waveStartColor, colorCoef)
    property int waveAnimationDuration: 200
    property int fadingAnimationDuration: 300
    property Gradient gradient: null
    property bool shadowEnabled: true
    // Shows the busy indicator. Whether the button then takes touches is up to `enabled`.
    property bool busy: false
    readonly property alias contentItemText: label
    readonly property alias leftIcon: leftIcon
    readonly property alias rightIcon: rightIcon
    property Item waveItem: background && background.waveItem || null

    function startWave() {
        waveItem.startColor = waveStartColor
        waveItem.finishColor = waveFinishColor
        waveItem.waveAnimationDuration = waveAnimationDuration
        waveItem.fadingAnimationDuration = fadingAnimationDuration
        const point = mapToItem(waveItem, pressX, pressY)
        waveItem.createWave(point.x, point.y)
    }

    implicitWidth: Math.max(implicitBackgroundWidth, implicitContentWidth + leftPadding + rightPadding)
    implicitHeight: Math.max(implicitBackgroundHeight, implicitContentHeight + topPadding + bottomPadding)
    padding: 12 * Math.min(1, Style.scaleFactor)
    horizontalPadding: 24 * Math.min(1, Style.scaleFactor)
    spacing: 8 * Style.scaleFactor
    focusPolicy: Qt.NoFocus
    icon.color: palette.buttonText

    onPressedChanged: if (waveItem && !pressed) waveItem.removeWave()
    onPressed: if (waveItem) startWave()

    background: Background {
        color: root.palette.button
        gradient: root.gradient
        radius: root.radius
        shadowEnabled: root.shadowEnabled
    }

    contentItem: Item {
        readonly property real iconsWidth: (leftIcon.shown ? leftIcon.width + (root.text ? root.spacing : 0) : 0)
                                           + (rightIcon.shown ? rightIcon.width + (root.text ? root.spacing : 0) : 0)

        implicitWidth: iconsWidth + Math.ceil(metrics.implicitWidth)
        implicitHeight: Math.max(root.text ? metrics.implicitHeight : 0, leftIcon.height, rightIcon.height)

        // The label's own implicit size depends on how it is wrapped.
        Text {
            id: metrics
            visible: false
            text: label.text
            textFormat: label.textFormat
            font: label.font
        }

        Row {
            anchors.centerIn: parent
            spacing: root.spacing
            opacity: root.busy ? 0.5 : 1

            ColoredImage {
                id: leftIcon

                readonly property bool shown: status === Image.Ready

                anchors.verticalCenter: parent.verticalCenter
                width: root.icon.width || implicitWidth
                height: root.icon.height || implicitHeight
                visible: shown
                source: root.icon.source
                color: root.icon.color
            }

            PlainText {
                id: label

                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(Math.ceil(metrics.implicitWidth), root.availableWidth - parent.parent.iconsWidth)
                // Two lines may reach into the padding rather than be cut.
                height: root.height
                visible: text !== ""
                text: root.text
                font: root.font
                color: root.palette.buttonText
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                elide: Text.ElideRight
                wrapMode: Text.Wrap
            }

            ColoredImage {
                id: rightIcon

                readonly property bool shown: status === Image.Ready

                anchors.verticalCenter: parent.verticalCenter
                visible: shown
                color: root.icon.color
            }
        }
    }

    Loader {
        anchors.centerIn: parent
        width: height
        height: root.height * 0.8
        z: 1
        active: root.busy
        sourceComponent: BusyIndicator {
            running: true
            color: root.palette.buttonText
        }
    }
}
