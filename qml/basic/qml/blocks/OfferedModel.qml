import QtQuick 2.15
import kelvane.zet 1.0

// What is on offer, and what is out of stock as well if the restaurant shows that.
ShownItemsModel {
    withStopped: settings.stoppedGoodsViewMode === "cover"
}
