import QtQuick 2.15

// A name from the menu, which may be of any length.
TavText {
    font.bold: true
    maximumLineCount: 1
    elide: Text.ElideRight
}
