import QtQuick 2.15
import ".."
import "../base" as Base

Base.ColoredImage {
    id: root

    property alias pathToImage: root.source
    property real imageHolderWidth: 100 * Style.scaleFactor
    property real imageHolderHeight: 100 * Style.scaleFactor

    width: imageHolderWidth
    height: imageHolderHeight
}
