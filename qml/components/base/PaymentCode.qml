import QtQuick 2.15

// The QR code that the guest's bank application scans. It is kept no longer than it is shown.
Image {
    height: width
    source: visible && customer.sbpQr ? "data:image;base64," + customer.sbpQr : ""
    fillMode: Image.PreserveAspectFit
    cache: false
}
