import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "qrc:/components/base/impl" as Impl
import "../blocks"

// A pill of groups, one of which is lit.
Item {
    id: root

    // An array of groups
    property var model: null
    readonly property var groups: (model || []).filter(group => group.isEnabled && !group.hidden)
    property string currentUid
    readonly property int currentIndex: Math.max(0, groups.findIndex(group => group.uuid === currentUid))
    readonly property real itemWidth: width / 4.2

    signal clicked(string uid)

    function update(currentSubcategory) {
        currentUid = currentSubcategory
        const centred = (currentIndex + 0.5) * itemWidth - width / 2
        strip.contentX = Math.max(0, Math.min(centred, strip.contentWidth - width))
    }

    Rectangle {
        id: pill

        anchors.centerIn: parent
        width: Math.min(strip.contentWidth, root.width)
        height: root.height
        radius: height / 2
        color: Glass.darkened

        Behavior on width {
            enabled: root.visible
            NumberAnimation { duration: 175; easing.type: Easing.OutQuad }
        }
    }

    Flickable {
        id: strip

        anchors.fill: pill
        contentWidth: root.groups.length * root.itemWidth
        interactive: root.groups.length > 4
        boundsBehavior: Flickable.StopAtBounds
        layer.enabled: interactive && visible
        layer.effect: Impl.RoundedShader {
            property var source

            radii: Qt.vector4d(pill.radius, pill.radius, pill.radius, pill.radius)
            painter: "uniform sampler2D source;
                      lowp vec4 paint(highp vec2 point) { return texture2D(source, qt_TexCoord0) * cover(point); }"
        }
        clip: true

        Rectangle {
            x: root.currentIndex * width
            width: root.itemWidth
            height: root.height
            radius: height / 2
            border.width: 2 * Style.scaleFactor
            border.color: "#40ECECEC"
            gradient: Gradient {
                GradientStop { position: 0; color: "#60808080" }
                GradientStop { position: 1; color: "#60FFFFFF" }
            }

            Behavior on x {
                NumberAnimation { duration: 125 }
            }
        }

        Repeater {
            model: root.groups

            T.AbstractButton {
                id: entry

                objectName: "subcategory"
                x: index * width
                width: root.itemWidth
                height: root.height
                horizontalPadding: 4 * Style.scaleFactor
                focusPolicy: Qt.NoFocus
                onClicked: {
                    root.update(modelData.uuid)
                    root.clicked(modelData.uuid)
                }

                contentItem: Caption {
                    width: entry.availableWidth
                    text: modelData ? modelData.name : ""
                    color: "white"
                    size: 20
                    font.weight: Font.Medium
                    wrapMode: Text.NoWrap
                    elide: Text.ElideRight
                }
            }
        }
    }
}
