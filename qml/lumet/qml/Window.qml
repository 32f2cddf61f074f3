import QtQuick 2.15
import "qrc:/components"
import "blocks"
import "window"

// The theme lumet. Each flow holds the pages and popups of one stretch of a visit, and StateMachineConnections tells
// them what the charts do. They stand in layers, since glass can only blur an item that it is no part of.
Item {
    id: window

    // No good may be scanned into what the guest is busy with. A card may.
    readonly property bool scannerEnabled: ageGate.readsStaffCard || loyalty.asksForCard
        || !products.isBusy && !ageGate.visible && !loyalty.showsResult && !checkout.asksLocator

    // What the guest had open while choosing
    function closeOverlays() {
        for (const part of [ageGate, checkout, products, loyalty, notices, quitQuestion, sessionWarning])
            part.dismiss()
    }

    function forgetGuest(page) {
        closeOverlays()
        stage.dismiss()
        stack.restartWith(page)
        for (const flow of [welcome, shopping, products, loyalty])
            flow.reset()
        eventSpy.setActive(scannerEnabled)
    }

    objectName: "mainWindow"

    onScannerEnabledChanged: eventSpy.setActive(scannerEnabled)

    PopupStage { id: stage }

    Layer {
        id: screen

        Layer {
            id: shop

            Layer {
                id: pages

                StackView {
                    id: stack
                    anchors.fill: parent
                    // Drawn here, so that the glass has no holes where a page has none of its own.
                    background: Rectangle { color: Style.background }
                }

                ShoppingFlow {
                    id: shopping
                    stack: stack
                    startedByScan: welcome.barcodeScannedNotInMenu
                    products: products
                    loyalty: loyalty
                    notices: notices
                    onPayClicked: {
                        // At once: the chart moves later than a finger that is lifted in the same instant.
                        Touches.drop(shop)
                        checkout.start()
                    }
                }
            }

            ProductFlow {
                id: products
                backdropSource: pages
                cartButton: shopping.footer.cartNextButton
                ageGate: ageGate
                onScannedDishDone: shopping.finishedIdle = true
            }
        }

        Layer {
            backdropSource: shop

            PaymentShield { visible: shopping.showsCart && !machine.MENU_BROWSING && !stage.isTaken }

            WelcomeFlow {
                id: welcome
                stage: stage
            }

            Checkout {
                id: checkout
                isPossible: shopping.showsCart && !products.isBusy
                loyalty: loyalty
                ageGate: ageGate
            }

            PaymentFlow {
                id: payment
                stage: stage
                loyalty: loyalty
                quitQuestion: quitQuestion
            }

            TerminalFlow {
                id: terminal
                stack: stack
                stage: stage
                quitQuestion: quitQuestion
            }

            OutcomeFlow {
                id: outcome
                stack: stack
                stage: stage
            }

            RefundFlow {
                id: refund
                stage: stage
            }

            LoyaltyFlow {
                id: loyalty
                stage: stage
            }

            // The payment's popups show nothing of the order.
            Caption {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 120 * Style.scaleFactor
                visible: checkout.lacksGoods && shopping.showsCart && !machine.MENU_BROWSING && stage.isTaken
                text: notices.missingGoodsText
                span: 960
            }

            Notices {
                id: notices
                onScanErrorRead: shopping.finishedIdle = true
            }

            AgeGate { id: ageGate }
        }
    }

    QuitQuestion {
        id: quitQuestion
        onOpening: Touches.drop(screen)
    }

    SessionWarning {
        id: sessionWarning
        backgroundEffectSource: screen
    }

    StateMachineConnections {
        stage: stage
        welcome: welcome
        shopping: shopping
        products: products
        payment: payment
        terminal: terminal
        outcome: outcome
        refund: refund
        loyalty: loyalty
        onChoosingEnded: window.closeOverlays()
        onVisitEnded: window.forgetGuest(page)
    }

    // A theme that replaces another has not seen how the chart came to where it is.
    Component.onCompleted: {
        if (machine.running)
            forgetGuest(machine.IDLE ? welcome.idlePage : welcome.maintenancePage)
    }
}
