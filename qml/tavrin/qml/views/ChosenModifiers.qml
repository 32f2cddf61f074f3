import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// One tile for each unit of the options that are chosen; the slogan while there is none.
Item {
    id: root

    property QtObject product
    readonly property var tiles: {
        const tiles = []
        const add = (list, isRemoval) => list.toVarArray().forEach(modifier => {
            // Two rows is all that there is room for.
            for (let unit = 0; unit < modifier.amount && tiles.length < 20; ++unit)
                tiles.push({ imageId: modifier.imageId, isRemoval })
        })
        if (product) {
            add(product.modifiers, false)
            for (const group of product.groupModifiers.toVarArray())
                add(group.modifiers, group.addingType === AddingType.Remove)
        }
        return tiles
    }

    height: 150 * Style.tavrin.scaleFactor

    Grid {
        anchors.centerIn: parent
        columns: 10
        spacing: 5 * Style.tavrin.scaleFactor

        Repeater {
            model: root.tiles.length

            Rectangle {
                readonly property var tile: root.tiles[index] || { imageId: "", isRemoval: false }

                objectName: "chosenTile"
                width: (root.tiles.length > 10 ? 60 : 80) * Style.tavrin.scaleFactor
                height: width
                radius: 5 * Style.tavrin.scaleFactor
                border.width: 2 * Style.tavrin.scaleFactor
                border.color: tile.isRemoval ? Style.tavrin.midGray : Style.tavrin.primary

                CrossedPicture {
                    anchors.fill: parent
                    anchors.margins: 4 * Style.tavrin.scaleFactor
                    radius: 0
                    imageId: parent.tile.imageId
                    crossed: parent.tile.isRemoval
                }
            }
        }
    }

    NameText {
        y: 40 * Style.tavrin.scaleFactor
        width: parent.width
        visible: root.tiles.length === 0
        text: qsTr("Always fresh, just the way you like it")
        size: 32
        color: Style.tavrin.lightGray
    }
}
