import QtQuick 2.15
import "qrc:/components"
import "../views"
import "packageCardTimelineAnimations_2"

// The opened combo as a bar of its slots, with the dishes of one slot at a time.
ExtendablePackageCard {
    id: root

    readonly property QtObject currentGroup: groups ? groups.get(stages.currentIndex) : null
    readonly property bool hasTwoRows: !!groups && groups.toVarArray().some(group => group.dishes.count > choices.columns)
    readonly property bool isLastStage: stages.currentIndex >= stages.count - 1

    function callBasingDish() {
        choices.currentItem.callBasingDish()
    }

    function selectBasingDish() {
        choices.currentItem.selectBasingDish()
        moveOn()
    }

    function moveOn() {
        if (!isLastStage)
            ++stages.currentIndex
    }

    function showStage() {
        const group = groups ? groups.get(stages.currentIndex) : null
        const shown = groups ? groups.indexOf(choices.currentItem.group) : -1
        if (shown < 0 || !group) {
            choices.currentItem.group = group
        } else if (stages.currentIndex > shown) {
            choices.nextItem.group = group
            choices.next()
        } else if (stages.currentIndex < shown) {
            choices.previousItem.group = group
            choices.back()
        }
    }

    // The dish flies into its stage; a combo of one slot has no stages, and there it stays on its card.
    function report(signalOfCard, product, sourceRect, item, callback) {
        const card = choices.mapToItem(root, sourceRect)
        const tile = stages.count > 1 ? stages.mapToItem(root, stages.getStageImageGeometry(stages.currentIndex)) : card
        signalOfCard(product, card, tile, item, answer => {
            callback(answer)
            return tile
        })
    }

    page: page
    productCardMorph: ClosedProductCard_openedProduct { card: root }
    cartCardMorph: ClosedCartProductCard_openedProduct { card: root }

    onGroupsChanged: {
        stages.currentIndex = groups ? 0 : -1
        showStage()
    }

    SteppedPage {
        id: page
        card: root
        horizontalPadding: 30 * Style.scaleFactor
        topPadding: 30 * Style.scaleFactor
        bottomPadding: 30 * Style.scaleFactor
        description: product ? product.description : ""
        info.visible: false
        steps.height: stages.count > 1 ? stages.implicitHeight : 0
        block.height: (root.hasTwoRows ? choices.implicitHeight : choices.implicitHeaderHeight + choices.cellHeight)
                      + 16 * Style.scaleFactor
        backButton.text: qsTr("Back")
        onBackClicked: stages.currentIndex > 0 ? --stages.currentIndex : root.back()
        nextButton.text: !root.isLastStage ? qsTr("Next") : root.isSetupMode ? qsTr("Save") : qsTr("Add")
        nextButton.enabled: !!root.currentGroup && !!root.currentGroup.activeDish
                            && (!root.isLastStage || !!product && product.isSufficient)
        onNextClicked: root.isLastStage ? root.next() : root.moveOn()
        onBackToMenuClicked: root.back()

        steps.content: ProductStagesView {
            id: stages
            width: parent.width
            groups: root.groups
            onCurrentIndexChanged: root.showStage()
        }

        block.content: Rectangle {
            anchors.fill: parent
            radius: 20 * Style.scaleFactor
            color: Style.background
            clip: true

            ProductSwipeView {
                id: choices
                x: 22 * Style.scaleFactor
                width: parent.width - 2 * x
                height: parent.height

                onProductClicked: root.report(root.productClicked, product, sourceRect, item, () => {
                    callback()
                    root.moveOn()
                })

                onSetupClicked: {
                    if (!product.scale && !product.hasModifiers && !root.isLastStage)
                        root.moveOn()
                    else
                        root.report(root.setupClicked, product, sourceRect, item, callback)
                }
            }
        }
    }
}
