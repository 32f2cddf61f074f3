import QtQuick 2.15

// The receipt is printed before the payment ("printing"), or a receipt has failed ("printError").
OutcomePage {
    readonly property bool failed: state === "printError"

    state: "printing"
    showsOrderPicture: qrImageId !== "" && !failed
    fallbackImage: failed ? "error.svg" : "printing.png"
    mainText: failed ? qsTr("Printing fiscal receipt error") : qsTr("Printing fiscal receipt")
    footerText: failed ? qsTr("Could not proceed with order creation") : ""
    pointsToPrinter: !failed
}
