import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// The card of an option or a related good.
Card {
    id: root

    property QtObject product
    property alias imageId: picture.imageId
    property bool deleteMode: false
    property bool isOneAmountMode: false
    property real fontSize: 16
    readonly property alias nameText: name
    property alias price: price
    property alias counter: counter
    property alias minusEnabled: counter.minusEnabled
    property alias plusEnabled: counter.plusEnabled
    readonly property real amount: product ? product.amount : 0
    readonly property bool selected: amount > 0
    readonly property bool isMax: product !== null && product.maximumAmount === amount
    readonly property bool isNewlySelected: mark.running
    // On the large card of a short list the contents keep together, in the middle.
    readonly property real spareHeight: Math.max(0, height - 290 * Style.tavrin.scaleFactor)

    signal plusClicked()
    signal minusClicked()

    function select() {
        mark.restart()
    }

    objectName: "good"
    enabled: product !== null && product.isEnabled
    horizontalPadding: 10 * Style.tavrin.scaleFactor
    topPadding: 10 * Style.tavrin.scaleFactor + spareHeight / 2
    bottomPadding: 8 * Style.tavrin.scaleFactor + spareHeight / 2
    borderWidth: 3 * Style.tavrin.scaleFactor
    borderDuration: 500
    borderColor: selected ? Style.tavrin.primary : Style.tavrin.background

    contentItem: ColumnLayout {
        spacing: 0

        CrossedPicture {
            id: picture
            Layout.alignment: Qt.AlignHCenter
            Layout.bottomMargin: 8 * Style.tavrin.scaleFactor
            implicitWidth: 110 * Style.tavrin.scaleFactor
            implicitHeight: implicitWidth
            radius: 16 * Style.tavrin.scaleFactor
            crossed: root.deleteMode && root.selected
        }

        Counter {
            id: counter
            Layout.alignment: Qt.AlignHCenter
            visible: !root.deleteMode
            count: root.amount
            onMinusClicked: root.minusClicked()
            onPlusClicked: root.plusClicked()
        }

        OutlinedPill {
            Layout.alignment: Qt.AlignHCenter
            visible: root.deleteMode
            text: qsTr("Remove")
            filled: root.amount === 1
            onClicked: filled ? root.minusClicked() : root.plusClicked()
        }

        CardName {
            id: name
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.preferredHeight: 0
            text: root.product ? root.product.name : ""
            size: root.fontSize
        }

        GoodPrice {
            id: price
            Layout.fillWidth: true
            opacity: root.enabled ? 1 : 0
            product: root.product
            fontSize: root.fontSize
        }
    }

    StockCover {
        z: 1
        color: "#80ffffff"
        weight: Font.DemiBold
    }

    Timer {
        id: mark
        interval: 3000
    }

    Connections {
        target: root.product
        function onAmountChanged() { root.select() }
    }
}
