import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import "qrc:/components"
import "../blocks"
import "../menu"

// The wheel of categories, the switcher of subcategories and the list of goods, which follow each other.
T.Page {
    id: root

    property alias footerHeight: menuView.footerHeight

    signal itemClicked(Item item, QtObject product)
    signal bannerClicked(Item item, QtObject product)
    signal packageClicked(Item item, QtObject product)
    signal couponClicked()
    signal offersClicked()

    function resetCurrentCategoryIndex() {
        menuView.isIgnoreCurrentItemIndexChanging = false
        menuView.positionViewAtBeginning()
        categoryView.positionViewAtIndex(0)
        subcategoryView.update("", categoryView.getCurrentUid())
    }

    function resetSubcategory() {
        subcategoryView.reset()
        subcategoryView.update("", categoryView.getCurrentUid())
    }

    function scrollTo(uid) {
        // First, since the end of a flick clears the flag.
        menuView.cancelFlick()
        menuView.isIgnoreCurrentItemIndexChanging = true
        menuView.categoryUidLogic(uid)
    }

    function followList() {
        if (menuView.isIgnoreCurrentItemIndexChanging || menuView.currentUid === "")
            return
        categoryView.categoryUidLogic(menuView.currentUid)
        subcategoryView.update(menuView.currentUid, categoryView.getCurrentUid())
    }

    Rectangle {
        id: ground

        anchors.fill: parent
        color: Style.lumet.backgroundColor

        Header {
            id: header

            width: root.width
            buttonsVisible: true
            onCouponClicked: root.couponClicked()
            onOffersClicked: root.offersClicked()
        }

        // Below the header the panel has the ground's colour, which need not be drawn twice.
        Rectangle {
            y: panel.y
            width: panel.width
            height: 2 * radius
            radius: panel.radius
            color: ground.color
        }

        RoundedImage {
            id: panel

            anchors.fill: parent
            anchors.topMargin: header.height - Glass.radius
            radius: Glass.radius
            source: Style.themeImage("menuBackground.png")
        }
    }

    Item {
        id: content

        anchors.fill: parent
        anchors.topMargin: panel.y

        CategoryView {
            id: categoryView

            objectName: "categoryView"
            x: 10 * Style.scaleFactor
            width: 200 * Style.scaleFactor
            height: parent.height
            clip: true
            model: storage.mainMenu
            preferredPathItemCount: 8
            onCategoryClickedByUid: {
                root.scrollTo(uid)
                subcategoryView.update("", uid)
            }
        }

        MenuView {
            id: menuView

            objectName: "menuView"
            anchors.fill: parent
            anchors.leftMargin: 220 * Style.scaleFactor
            anchors.topMargin: settings.showSubcategorySlider ? 90 * Style.scaleFactor : 0
            clip: true
            originModel: storage.mainMenu
            onCurrentUidChanged: root.followList()
            onMovingChanged: isIgnoreCurrentItemIndexChanging = false
            onItemClicked: root.itemClicked(item, product)
            onBannerClicked: root.bannerClicked(item, product)
            onPackageClicked: root.packageClicked(item, product)
        }

        SubcategoryView {
            id: subcategoryView

            objectName: "subcategoryView"
            x: menuView.x
            y: 20 * Style.scaleFactor
            width: menuView.width
            height: 60 * Style.scaleFactor
            visible: settings.showSubcategorySlider
            onSubcategoryClicked: root.scrollTo(uid)
        }
    }

    GroundFade {
        x: menuView.x
        y: content.y + menuView.y
        width: menuView.width
        height: 10 * Style.scaleFactor
        visible: subcategoryView.visible
        ground: ground
    }

    GroundFade {
        y: content.y
        height: 0.02 * content.height
        ground: ground
    }

    GroundFade {
        anchors.bottom: parent.bottom
        height: 0.03 * content.height
        ground: ground
        isBelow: true
    }
}
