import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"
import "../delegates"
import "../views"

// The start page with the restaurant's banners and its choice of dishes and categories.
BrowsingPage {
    id: root

    // Kept free for the floating footer.
    property real extraFooterHeight: 0

    readonly property real gap: 20 * Style.scaleFactor
    readonly property real stripHeight: 404 * Style.scaleFactor

    signal categoryClickedByUid(string uid)
    signal dishClicked(var product, rect sourceRect, rect destRect, Item item)
    signal bannerClickedOpenDish(string uuid, rect sourceRect, rect destRect, Item item)

    function reset() {
        area.contentY = 0
    }

    // The dish has no tile here: its card rises from the lower edge and leaves to the left.
    function followBanner(banner, action, data) {
        const place = banner.mapToItem(root, 0, 0)
        if (action === "openCategory") {
            categoryClickedByUid(data)
        } else if (action === "openDish") {
            bannerClickedOpenDish(data, Qt.rect(place.x, height, banner.width, banner.height / 3),
                                  Qt.rect(-1.5 * banner.width, place.y, banner.width, banner.height), banner)
        }
    }

    footer: ButtonBar {
        width: root.width
        backButton.text: qsTr("Cancel")
        nextButton.text: qsTr("Menu")
        nextButton.enabled: !storage.mainMenu.isEmpty
        onBack: root.back()
        onNext: root.categoryClickedByUid(root.firstCategoryUid())
    }

    Flickable {
        id: area
        anchors.fill: parent
        anchors.leftMargin: root.gap
        anchors.rightMargin: root.gap
        contentHeight: grid.height
        bottomMargin: root.extraFooterHeight + root.gap
        interactive: contentHeight + bottomMargin > height

        Flow {
            id: grid
            width: parent.width
            spacing: root.gap

            Repeater {
                model: storage.contentManager.categoryManager.items

                Loader {
                    readonly property QtObject cell: qtObject
                    readonly property int span: cell ? Math.min(4, cell.cellSize) : 1

                    width: Math.floor(span * (grid.width + root.gap) / 4 - root.gap)
                    height: cell && cell.height > -1 ? cell.height : implicitHeight
                    sourceComponent: {
                        switch (cell && cell.itemType) {
                        case CategoryContentItem.Banner: return bannerView
                        case CategoryContentItem.CategoryList: return categoryStrip
                        case CategoryContentItem.DishList: return dishStrip
                        default: return unknownView
                        }
                    }
                }
            }
        }
    }

    // Clips a row at its sides, and leaves room for the shadows of its cards.
    component Strip: Item {
        id: strip

        default property alias content: inner.data
        // A row across the page runs on to the edges of the screen.
        readonly property real overhang: (width > Style.calculatedWindowWidth * 0.9 ? 20 : 10) * Style.scaleFactor

        Item {
            anchors.fill: parent
            anchors.margins: -strip.overhang
            clip: true

            Item {
                id: inner
                anchors.fill: parent
                anchors.margins: strip.overhang
            }
        }
    }

    Component {
        id: bannerView

        Base.Banner {
            id: banner
            objectName: "banner"
            model: cell ? cell.sources : []
            autoPlay: true
            onBannerClicked: root.followBanner(banner, action, data)
        }
    }

    Component {
        id: categoryStrip

        Strip {
            implicitHeight: root.stripHeight

            ListView {
                id: categories
                anchors.fill: parent
                orientation: ListView.Horizontal
                spacing: root.gap
                interactive: contentWidth > width
                cacheBuffer: 0

                model: OfferedModel {
                    source: cell ? cell.groups : null
                }

                delegate: ProductCard {
                    objectName: "category"
                    width: Math.floor(height * Style.productCardAspectRatio)
                    height: categories.height
                    nameSize: 24
                    onClicked: root.categoryClickedByUid(product.uuid)
                }
            }
        }
    }

    Component {
        id: dishStrip

        Strip {
            implicitHeight: root.stripHeight

            CategoryPageProductView {
                anchors.fill: parent
                anchors.rightMargin: -root.gap
                originModel: cell
                horizontalSpacing: root.gap
                onDishClicked: root.dishClicked(product, mapToItem(root, sourceRect), mapToItem(root, destRect), item)
            }
        }
    }

    Component {
        id: unknownView

        Rectangle {
            color: "red"
        }
    }
}
