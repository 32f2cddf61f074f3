import QtQuick 2.15
import "qrc:/components"
import "../delegates"

// The offers of one group.
OfferPage {
    id: root

    required property QtObject originalGroup
    readonly property QtObject model: originalGroup ? originalGroup.offers : null

    headerText: originalGroup ? originalGroup.description || originalGroup.name : ""
    limitsText: originalGroup ? limits(originalGroup.minimumAmount, originalGroup.maximumAmount) : ""
    buttonText: originalGroup && originalGroup.amount > 0 ? qsTr("Add") : qsTr("Back to selection")

    grid.model: model
    grid.delegate: OfferDelegate {
        required property var model
        readonly property QtObject offer: model.qtObject

        imageSource: offer ? Style.mediaImage(offer.defaultImageId) : ""
        name: offer ? offer.name : ""
        price: offer ? offer.price : 0
        isSelected: !!offer && offer.isSelected
        onClicked: offer.toggle()
    }
}
