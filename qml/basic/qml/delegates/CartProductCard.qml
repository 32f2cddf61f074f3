import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/components/base" as Base
import "../blocks"

// One line of the cart.
Item {
    id: root

    property QtObject product
    readonly property QtObject dataModel: product
    property bool isPackageType: traits.isPackage
    property bool counterVisible: traits.hasCounter
    // Without ground and picture, for a morph that has its own.
    property bool contentOnly: false

    readonly property real padding: 8 * Style.scaleFactor
    readonly property bool amountEditable: counterVisible && !(traits.isDish && traits.hasFlag(BehaviorFlags.NoEditAmount))

    signal editClicked()
    signal makePackageClicked()
    signal minusClicked()
    signal plusClicked()
    signal removeClicked()

    function getImageGeometry() {
        return Qt.rect(picture.x, picture.y, picture.width, picture.height)
    }

    function update() {
        for (let i = 0; i < slots.count; ++i)
            slots.itemAt(i).modifierList.update()
    }

    function addOne() {
        if (traits.clonesWhenAdded || isPackageType)
            storage.cloneBasketGood(product.uuid)
        else
            plusClicked()
    }

    component LineButton: FooterButton {
        // It gives way to the counter and the price, and its text takes two lines.
        Layout.fillWidth: true
        Layout.minimumWidth: 140 * Style.scaleFactor
        Layout.maximumWidth: implicitWidth
        implicitWidth: Math.max(150 * Style.scaleFactor, implicitContentWidth + leftPadding + rightPadding + 2)
        implicitHeight: 56 * Style.scaleFactor
        leftPadding: 12 * Style.scaleFactor
        rightPadding: leftPadding
        radius: 16 * Style.scaleFactor
        fontSize: 20
        shadowEnabled: false
        contentItemText.wrapMode: Text.WordWrap
        contentItemText.fontSizeMode: Text.Fit
        contentItemText.minimumPixelSize: 14 * Style.fontScaleFactor
    }

    objectName: "good"
    implicitHeight: Math.max(200 * Style.scaleFactor, texts.y + texts.height + (bottomRow.visible ? bottomRow.height + 32 * Style.scaleFactor : 16 * Style.scaleFactor))

    GoodTraits {
        id: traits
        good: root.product
    }

    ShownItemsModel {
        id: offeredPackages
        source: traits.isDish && root.product ? root.product.relatedPackages : null
    }

    Panel {
        anchors.fill: parent
        visible: !root.contentOnly
        radius: 16 * Style.scaleFactor

        CardPicture {
            id: picture
            x: root.padding
            y: root.padding
            width: 184 * Style.scaleFactor
            height: width
            radius: 12 * Style.scaleFactor
            source: root.product && !root.contentOnly ? Style.mediaImage(root.product.imageId) : ""
        }
    }

    RemoveButton {
        id: removeButton
        anchors.top: parent.top
        anchors.right: parent.right
        anchors.margins: 16 * Style.scaleFactor
        width: 40 * Style.scaleFactor
        height: width
        color: "transparent"
        onClicked: root.removeClicked()
    }

    Column {
        id: texts
        x: picture.x + picture.width + 20 * Style.scaleFactor
        y: 20 * Style.scaleFactor
        width: removeButton.x - x - 16 * Style.scaleFactor
        spacing: 6 * Style.scaleFactor

        CardText {
            width: parent.width
            text: traits.nameWithSize()
            size: 24
            font.weight: Font.Medium
            color: Style.primary
            horizontalAlignment: Text.AlignLeft
        }

        Rectangle {
            width: award.width + 32 * Style.scaleFactor
            height: 44 * Style.scaleFactor
            visible: traits.isFreeAward
            radius: height / 2
            color: Style.primaryContainer

            Row {
                id: award
                anchors.centerIn: parent
                spacing: 8 * Style.scaleFactor

                Base.ColoredImage {
                    width: 24 * Style.scaleFactor
                    height: width
                    source: "qrc:/basic/img/gift_outlined_24px.svg"
                    color: Style.primaryContainerOn
                }

                CardText {
                    anchors.verticalCenter: parent.verticalCenter
                    text: qsTr("Award product")
                    size: 18
                    color: Style.primaryContainerOn
                }
            }
        }

        ModifierListOfCartProductCard {
            width: parent.width
            dataModel: root.product
        }

        Repeater {
            id: slots
            model: traits.isPackage && root.product ? root.product.groups : null

            Column {
                property alias modifierList: modifierList

                width: texts.width

                GoodTraits {
                    id: choice
                    good: model.activeDish || null
                }

                CardText {
                    width: parent.width
                    text: choice.nameWithSize()
                    size: 18
                    horizontalAlignment: Text.AlignLeft
                }

                ModifierListOfCartProductCard {
                    id: modifierList
                    width: parent.width
                    leftPadding: 16 * Style.scaleFactor
                    dataModel: choice.good
                }
            }
        }
    }

    RowLayout {
        id: bottomRow
        anchors.left: texts.left
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.rightMargin: 20 * Style.scaleFactor
        anchors.bottomMargin: 16 * Style.scaleFactor
        height: 56 * Style.scaleFactor
        visible: !traits.isFreeAward
        spacing: 12 * Style.scaleFactor

        LineButton {
            objectName: "editButton"
            visible: !traits.isAward && (root.isPackageType || traits.isDish && !!root.product && root.product.hasModifiers
                                                               && !traits.hasFlag(BehaviorFlags.NoMenuConfig))
            text: qsTr("Configure")
            onClicked: root.editClicked()
        }

        LineButton {
            objectName: "makePackageButton"
            visible: !traits.isAward && offeredPackages.count > 0
                     && !traits.hasFlag(BehaviorFlags.NoEditAmount | BehaviorFlags.NoBasketConfig)
            text: qsTr("Make combo")
            onClicked: root.makePackageClicked()
        }

        Item {
            Layout.fillWidth: true
        }

        // The least widths keep the counters of all lines below each other, whatever a line costs.
        Counter {
            Layout.minimumWidth: 196 * Style.scaleFactor
            visible: !traits.isAward
            count: traits.isDish && root.product ? "%1 %2".arg(traits.amount).arg(root.product.units).trim() : traits.amount
            fontSize: 22
            minusVisible: root.amountEditable && traits.isDish
            plusVisible: root.amountEditable
            onMinusClicked: root.minusClicked()
            onPlusClicked: root.addOne()
        }

        Column {
            Layout.minimumWidth: 150 * Style.scaleFactor

            CardText {
                anchors.right: parent.right
                // The back office prices every line; only another price is worth showing.
                visible: !!root.product && root.product.externalPrice && text !== sum.text
                text: root.product ? Style.price(root.product.localSum) : ""
                size: 18
                font.strikeout: true
                opacity: 0.7
            }

            CardText {
                id: sum
                anchors.right: parent.right
                text: root.product ? Style.price(root.product.sum) : ""
                size: 24
                font.weight: Font.Bold
            }
        }
    }
}
