import QtQuick 2.15
import "qrc:/components"
import "../blocks"

CardLabel {
    color: Style.lumet.modifierText
    size: 32
    leading: 36
    font.weight: Font.Medium
}
