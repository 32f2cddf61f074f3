import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "qrc:/basic/qml/blocks" as Basic
import "../blocks"

// One line of the cart.
Rectangle {
    id: root

    property QtObject product
    readonly property alias image: picture
    // A gift is what the back office says, and no more.
    readonly property bool counterVisible: traits.hasCounter && !traits.isAward
    readonly property bool amountEditable: counterVisible && !traits.hasFlag(BehaviorFlags.NoEditAmount)
    readonly property bool isConfigurable: !traits.isAward && !traits.hasFlag(BehaviorFlags.NoBasketConfig)
    readonly property real padding: 20 * Style.scaleFactor

    signal dishEditClicked()
    signal makePackageClicked()
    signal plusClicked()
    signal minusClicked()
    signal removeClicked()

    function isIncludedInFirstGroupOfAnyEnabledCombo() {
        return combos.list.length > 0
    }

    function addOne() {
        if (traits.clonesWhenAdded || traits.isPackage)
            storage.cloneBasketGood(product.uuid)
        else
            plusClicked()
    }

    // Keeps its place while it is not shown, so that the sums of all lines stand one below the other.
    component StepButton: CartButton {
        property bool isActive

        width: 60 * Style.scaleFactor
        height: width
        enabled: isActive
        opacity: isActive ? 1 : 0
        icon.width: 28 * Style.scaleFactor
        icon.height: 28 * Style.scaleFactor
        onDoubleClicked: clicked()
    }

    objectName: "good"
    implicitHeight: Math.max(200 * Style.scaleFactor, texts.height + 2 * padding, controls.height + 3 * padding)
    radius: Glass.radius
    color: Style.lumet.cartProductBackground

    Traits {
        id: traits
        good: root.product
    }

    RelatedCombos {
        id: combos

        dish: root.product
        isUpgrade: true
    }

    Basic.CardPicture {
        id: picture

        x: root.padding
        y: root.padding
        width: 160 * Style.scaleFactor
        height: width
        radius: 20 * Style.scaleFactor
        source: root.product ? Style.mediaImage(root.product.imageId) : ""
    }

    CartButton {
        anchors.horizontalCenter: picture.horizontalCenter
        anchors.bottom: picture.bottom
        anchors.bottomMargin: -4 * Style.scaleFactor
        width: 144 * Style.scaleFactor
        height: 34 * Style.scaleFactor
        visible: root.isConfigurable && (traits.isPackage || !!root.product && root.product.hasModifiers === true
                                                             && !traits.hasFlag(BehaviorFlags.NoMenuConfig))
        font.pixelSize: 14 * Style.fontScaleFactor
        text: qsTr("Configure")
        onClicked: root.dishEditClicked()
    }

    CartLineTexts {
        id: texts

        anchors.left: picture.right
        anchors.right: controls.left
        anchors.margins: root.padding
        y: root.padding
        traits: traits
    }

    CentredColumn {
        id: controls

        anchors.right: parent.right
        anchors.rightMargin: root.padding
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: root.padding / 2
        spacing: 20 * Style.scaleFactor

        Row {
            spacing: 8 * Style.scaleFactor

            StepButton {
                id: minus

                objectName: "minusButton"
                isActive: root.amountEditable || traits.needsScan || traits.isAward
                icon.source: "qrc:/basic/img/minus.svg"
                onClicked: root.amountEditable ? root.minusClicked() : root.removeClicked()
            }

            Item {
                width: Math.max(150 * Style.scaleFactor, sum.width)
                height: 60 * Style.scaleFactor
                opacity: traits.isFreeAward ? 0 : 1

                CartText {
                    id: sum

                    anchors.horizontalCenter: parent.horizontalCenter
                    text: root.product ? Style.price(root.product.sum) : ""
                    size: 30
                    font.weight: Font.Medium
                }

                CartText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    visible: traits.isDish && root.counterVisible
                    text: visible && root.product ? qsTr("Total: ") + traits.amount + " " + root.product.units : ""
                    size: 14
                    font.weight: Font.Bold
                }
            }

            StepButton {
                objectName: "plusButton"
                isActive: root.amountEditable
                icon.source: "qrc:/basic/img/plus.svg"
                onClicked: root.addOne()
            }
        }

        CartButton {
            width: 270 * Style.scaleFactor
            height: 60 * Style.scaleFactor
            visible: root.isConfigurable && !traits.hasFlag(BehaviorFlags.NoEditAmount)
                     && root.isIncludedInFirstGroupOfAnyEnabledCombo()
            text: qsTr("Make combo")
            onClicked: root.makePackageClicked()
        }
    }

    // The cross is small, and the finger is given more room than that.
    Tile {
        objectName: "removeButton"
        anchors.right: parent.right
        implicitWidth: 62 * Style.scaleFactor
        implicitHeight: 40 * Style.scaleFactor
        // A line that is marked by its GTIN leaves by its minus, if it has one.
        visible: traits.amount >= 1 && !!root.product && (root.product.marked !== MarkingType.OSU || !minus.isActive)
        onClicked: root.removeClicked()

        Rectangle {
            x: 16 * Style.scaleFactor
            y: 4 * Style.scaleFactor
            width: 30 * Style.scaleFactor
            height: width
            radius: width / 2
            color: Style.lumet.cancelButtonHighOpacity

            Picture {
                anchors.centerIn: parent
                box: Qt.size(14, 14)
                builtIn: "qrc:/lumet/icons/cross_32px.svg"
            }
        }
    }
}
