import QtQuick 2.15
import ".."

TavText {
    size: 40
    font.family: Fonts.title
    font.bold: true
}
