import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Centred, wrapped text on glass.
Base.PlainText {
    // In design pixels
    property real size: 30
    property real span: 720
    // For texts with <br> or <b>. What is put into them from outside goes through Rules.escaped().
    property bool markup: false

    width: span * Style.scaleFactor
    color: Style.lumet.blurBackgroundOn
    textFormat: markup ? Text.StyledText : Text.PlainText
    font.pixelSize: size * Style.fontScaleFactor
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
}
