import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Controls.Material 2.15
import QtQuick.Window 2.15 as Quick
import QtGraphicalEffects 1.15
import "."

// The entry window: it loads the window of the theme, turns it as the screen is mounted, and shrinks it for guests
// who cannot reach the top.
ApplicationWindow {
    id: window

    // The shared pages find the pictures of the theme's bundle by it.
    property string theme: "basic"
    property bool disabledMode: false
    property real disabledModeScale: disabledMode ? settings.disabledModeScale / 100 : 1
    readonly property bool disabledModeLeftSide: settings.disabledModeLeftSide

    function toggleDisabledMode() {
        disabledMode = !disabledMode
    }

    function loadLayout(layout) {
        loader.source = "qrc:/%1/qml/Window.qml".arg(layout)
    }

    function applyTheme() {
        const layout = core.theme.layout
        loadLayout(layout)

        // The other themes show the shared pages in light colours.
        const colors = layout === "basic" ? core.theme.colorPalette : {}
        Style.background = colors.background || Style.backgroundLight
        Style.backgroundOn = colors.backgroundOn || Style.backgroundOnLight
        theme = layout
        console.info(LogCat.complog, "Theme parse Done!")
        core.themeIikoUpdate()
    }

    width: Style.windowWidth
    height: Style.windowHeight
    visible: true
    visibility: settings.windowedMode ? Quick.Window.Windowed : Quick.Window.FullScreen
    title: qsTr("Self-service kiosk")
    color: Style.background
    font.family: Qt.application.font.family
    Material.theme: Material.Light

    Behavior on disabledModeScale {
        NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
    }

    Item {
        anchors.centerIn: parent
        width: Style.isTurned ? window.height : window.width
        height: Style.isTurned ? window.width : window.height
        rotation: core.theme.rotation % 360

        Loader {
            anchors.fill: parent
            active: window.disabledModeScale < 1
            sourceComponent: FastBlur {
                source: loader
                radius: 64
            }
        }

        Loader {
            id: loader

            objectName: "themeLoader"
            anchors.fill: parent
            clip: true
            scale: window.disabledModeScale
            transformOrigin: window.disabledModeLeftSide ? Item.BottomLeft : Item.BottomRight
            onLoaded: if (item.disabled) item.disabled.connect(window.toggleDisabledMode)
        }
    }

    Connections {
        target: core.theme
        function onColorPaletteChanged() { window.applyTheme() }
    }

    Connections {
        target: machine
        function onEnteredIdle() { window.disabledMode = false }
    }

    Component.onCompleted: loadLayout(core.theme.valid ? core.theme.layout : theme)
}
