import QtQuick 2.15
import "qrc:/components/base" as Base
import "."
import "window"

// The theme tavrin. Each flow holds the pages and popups of one stretch of a visit; their popups are drawn in the
// order in which they stand here.
Item {
    id: window

    readonly property bool scannerEnabled: !products.isBusy

    // Asks the entry window to shrink the theme, or to give it its full size again.
    signal disabled()

    function closeOverlays() {
        for (const flow of [products, dialogues, ageGate, payment])
            flow.dismiss()
    }

    function forgetGuest(page) {
        closeOverlays()
        stack.restartWith(page)
        for (const flow of [welcome, shopping, products, refund])
            flow.reset()
        eventSpy.setActive(scannerEnabled)
    }

    objectName: "mainWindow"
    onScannerEnabledChanged: eventSpy.setActive(scannerEnabled)

    EventsComponent {
        welcome: welcome
        shopping: shopping
        products: products
        dialogues: dialogues
        payment: payment
        outcome: outcome
        refund: refund
        onVisitEnded: window.forgetGuest(page)
        onMenuLeft: window.closeOverlays()
    }

    Base.PageStack {
        id: stack

        function leave(page) {
            if (currentItem === page)
                pop()
        }

        anchors.fill: parent
        initialItem: Loader {}
        onDepthChanged: console.debug(LogCatTavrin.complog, "Stack depth: %1; Last item:".arg(depth),
                depth > 0 ? get(depth - 1) : null)
        onCurrentItemChanged: {
            console.info(LogCatTavrin.complog, "Stack active item changed: %1 (Stack depth: %2)"
                    .arg(String(currentItem)).arg(depth))
        }
    }

    WelcomeFlow {
        id: welcome
        stack: stack
    }

    ShoppingFlow {
        id: shopping
        stack: stack
        products: products
        dialogues: dialogues
        ageGate: ageGate
        onShrinkRequested: window.disabled()
    }

    AgeGate {
        id: ageGate
        stack: stack
    }

    ProductFlow {
        id: products
        stack: stack
        ageGate: ageGate
    }

    PaymentFlow {
        id: payment
        stack: stack
    }

    OutcomeFlow {
        id: outcome
        stack: stack
        isRefund: refund.isUnderWay
    }

    RefundFlow {
        id: refund
        stack: stack
    }

    Dialogues {
        id: dialogues
        stack: stack
        onOrderTypeChosen: welcome.setOrderType(inside)
    }

    // A theme that replaces another has not seen how the chart came to where it is.
    Component.onCompleted: {
        if (machine.running)
            forgetGuest(machine.IDLE ? welcome.idleScreen : welcome.maintenancePage)
    }
}
