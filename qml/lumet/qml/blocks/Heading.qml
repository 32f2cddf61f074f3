import QtQuick 2.15

Caption {
    size: 40
    font.weight: Font.Medium
}
