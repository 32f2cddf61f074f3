import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Points down, at the device under the screen.
Base.ColoredImage {
    width: 145 * Style.scaleFactor
    height: 60 * Style.scaleFactor
    source: "qrc:/basic/img/chevron.svg"
    color: Style.lumet.blurBackgroundOn
}
