import QtQuick 2.15

// A centred text of a column. Only the theme's own texts may have `markup`.
BodyText {
    property bool markup: false

    width: parent.width
    textFormat: markup ? Text.StyledText : Text.PlainText
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
}
