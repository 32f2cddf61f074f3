import QtQuick 2.15

// A picture, or numbered pictures one after the other.
Image {
    id: root

    // The address of the pictures, with one open place for the number
    property string template
    property bool isRotationMode: false
    property int rotationInterval: settings.rotationIntervalTimeout || 10000
    property bool running: true
    property int number: 1
    readonly property string numberedSource: isRotationMode && exists(number) ? template.arg(number) : ""

    function exists(number) {
        return template !== "" && core.checkFileExists(template.arg(number))
    }

    source: numberedSource
    autoTransform: true

    Timer {
        running: root.isRotationMode && root.running && root.visible && root.exists(2)
        repeat: true
        interval: root.rotationInterval
        onTriggered: root.number = root.exists(root.number + 1) ? root.number + 1 : 1
    }
}
