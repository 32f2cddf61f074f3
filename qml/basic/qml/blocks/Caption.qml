import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base

// Centred, wrapped text that takes the width of its layout.
Base.PlainText {
    // In design pixels.
    property real size: 30
    // For texts with <br> or <b>. What is put into them from outside goes through Rules.escaped().
    property bool markup: false

    Layout.fillWidth: true
    textFormat: markup ? Text.StyledText : Text.PlainText
    font.pixelSize: size * Style.fontScaleFactor
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
}
