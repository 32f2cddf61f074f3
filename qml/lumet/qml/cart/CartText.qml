import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.PlainText {
    // In design pixels
    property real size: 16

    color: Style.lumet.textColor
    font.pixelSize: size * Style.fontScaleFactor
    wrapMode: Text.Wrap
    elide: Text.ElideRight
}
