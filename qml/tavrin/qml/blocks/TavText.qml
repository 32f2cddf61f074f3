import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

// Plain text, centred and wrapped.
Base.PlainText {
    // In design pixels
    property real size: 24

    color: Style.tavrin.surfaceOn
    font.family: Fonts.body
    font.pixelSize: size * Style.tavrin.fontScaleFactor
    minimumPixelSize: font.pixelSize / 2
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
}
