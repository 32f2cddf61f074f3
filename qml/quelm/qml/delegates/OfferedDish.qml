import QtQuick 2.15
import "qrc:/components"

// A card whose plus adds the dish at once, where the settings allow that.
DishDelegate {
    // The dish page is to be opened.
    signal selected(var dish)

    onClicked: selected(model)
    onQuickAddClicked: {
        if (!QuickAdd.applies(model))
            selected(model)
        else if (storage.createGood(model.sourceUuid))
            storage.moveToBasket()
    }
}
