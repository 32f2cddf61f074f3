import QtQuick 2.15
import "qrc:/components"
import "../delegates"

OfferPage {
    id: root

    required property QtObject model
    required property int offersCurrentAmount
    required property int offersMinimumAmount
    required property int offersMaximumAmount
    property bool offersIsSufficient: false

    signal groupClicked(QtObject offerGroup)

    limitsText: limits(offersMinimumAmount, offersMaximumAmount) + " | " + qsTr("Currrent amount : ") + offersCurrentAmount
    canConfirm: offersIsSufficient
    buttonText: !offersIsSufficient ? qsTr("Choose Offer") : offersCurrentAmount === 0 ? qsTr("Skip") : qsTr("Continue")

    grid.model: model
    grid.delegate: ProductCard2 {
        required property var model
        readonly property QtObject group: model.qtObject
        readonly property bool hasChoice: !!group && group.amount > 0

        imageSource: group ? Style.mediaImage(group.defaultImageId) : ""
        name: group ? group.name : ""
        price: hasChoice ? qsTr("Selected") : qsTr("Choose")
        bottomBackground.animate: !hasChoice
        onClicked: root.groupClicked(group)
    }
}
