import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.PlainText {
    // In design pixels
    property real size: 28

    color: "black"
    font.pixelSize: size * Style.fontScaleFactor
}
