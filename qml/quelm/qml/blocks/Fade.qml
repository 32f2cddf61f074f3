import QtQuick 2.15

// Lies over the end of a list and lets it vanish into the white page.
Rectangle {
    property bool atTop: false

    y: atTop ? 0 : parent.height - height
    width: parent.width
    rotation: atTop ? 180 : 0
    gradient: Gradient {
        GradientStop { position: 0; color: "#00FFFFFF" }
        GradientStop { position: 0.8; color: "white" }
    }
}
