import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../delegates"

// The categories beside the menu, and after them the way to the promo code.
Base.ListView {
    id: root

    property QtObject selectedCategory

    signal categoryClicked(QtObject category)
    signal promoCodeClicked()

    objectName: "categoryView"
    clip: true
    topMargin: 60 * Style.tavrin.scaleFactor // where the fade under the logo ends
    bottomMargin: 50 * Style.tavrin.scaleFactor
    interactive: contentHeight + topMargin + bottomMargin > height
    onSelectedCategoryChanged: {
        const index = categories.indexOf(selectedCategory)
        if (interactive && index >= 0)
            moveToIndex(index)
    }

    model: ShownItemsModel {
        id: categories
        source: storage.mainMenu
    }

    delegate: FlatCategoryDelegate {
        readonly property QtObject category: model.qtObject || null

        width: root.width
        text: category ? category.name : ""
        imageId: category ? category.imageId : ""
        selected: category === root.selectedCategory
        onClicked: root.categoryClicked(category)
    }

    footer: FlatCategoryDelegate {
        width: root.width
        height: settings.couponsEnabled ? 86 * Style.tavrin.scaleFactor : 0
        visible: settings.couponsEnabled
        text: qsTr("Promo code")
        picture.source: "qrc:/tavrin/img/promocode.png"
        selected: pressed
        onClicked: root.promoCodeClicked()
    }
}
