import QtQuick 2.15
import kelvane.zet 1.0
import "../blocks"
import "../delegates"

MultiSwitcher {
    id: root

    property QtObject productScale

    objectName: "sizeSelector"
    currentIndex: productScale && sizes.count > 0 ? sizes.indexOf(productScale.activeSize) : -1

    model: ShownItemsModel {
        id: sizes
        source: root.productScale ? root.productScale.productSizes : null
    }

    delegateContent: Segment {
        readonly property QtObject productSize: model.qtObject || null

        width: root.segmentWidth
        text: productSize ? productSize.name : ""
        onClicked: productSize.select()
    }
}
