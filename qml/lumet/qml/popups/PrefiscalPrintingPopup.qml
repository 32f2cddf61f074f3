import QtQuick 2.15
import "../blocks"

// A receipt is printed before the payment ("printing"), or one has failed ("printError", "refundPrintError").
Dialogue {
    id: root

    property string qrImageId

    state: "printing"
    openAnimationDuration: 0
    topGap: 420
    belowGap: 360
    below: Chevron { opacity: root.state === "printing" ? 1 : 0 }

    Gap { size: 72 }
    Heading { text: root.state === "printing" ? qsTr("Printing fiscal receipt") : qsTr("Printing fiscal receipt error") }
    Gap { size: 70 }

    Picture {
        builtIn: root.state !== "printing" ? "qrc:/basic/img/error.svg"
               : root.qrImageId ? "image://media/" + root.qrImageId : "qrc:/lumet/img/receiptOrderNumber.png"
        // Each order's picture has the same id.
        cache: false
    }

    Gap { size: 40 }

    Heading {
        text: root.state === "printError" ? qsTr("Could not proceed with order creation")
            : root.state === "refundPrintError" ? qsTranslate("Window", "The money was returned, but the refund receipt could not be printed. Please ask a member of staff")
            : " "
        size: 24
        markup: true
    }

    Gap { size: 50 }
}
