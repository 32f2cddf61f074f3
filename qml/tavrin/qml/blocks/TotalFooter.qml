import QtQuick 2.15
import QtQuick.Layouts 1.15
import kelvane.zet 1.0
import "qrc:/components"

// The bar under the menu, a dish and a combo: how much is in the basket, a total, and the page's buttons.
Footer {
    id: root

    default property alias buttons: buttonRow.data
    // Between the count and the total
    property alias details: detailRow.data
    property alias buttonSpacing: buttonRow.spacing
    property real total: 0

    anchors.bottom: parent.bottom
    height: 152 * Style.tavrin.scaleFactor
    horizontalPadding: 58 * Style.tavrin.scaleFactor
    color: Style.tavrin.background
    leftTopRadius: 0
    rightTopRadius: 0

    contentItem: RowLayout {
        spacing: 10 * Style.tavrin.scaleFactor

        Rectangle {
            objectName: "basketCount"
            implicitWidth: 56 * Style.tavrin.scaleFactor
            implicitHeight: implicitWidth
            radius: width / 2
            color: Style.tavrin.primary

            TavText {
                anchors.fill: parent
                text: Rules.priceText(storage.basket.totalAmount)
                color: Style.tavrin.background
                font.bold: true
                fontSizeMode: Text.Fit
                wrapMode: Text.NoWrap
            }
        }

        Row { id: detailRow }

        PriceBlock {
            objectName: "total"
            Layout.fillWidth: true
            Layout.leftMargin: detailRow.width > 0 ? 0 : 10 * Style.tavrin.scaleFactor
            alignment: Qt.AlignLeft
            prefixText: qsTr("Total:")
            value: root.total
            fontSize: 36
            fontColor: Style.tavrin.surfaceOn
        }

        Row {
            id: buttonRow
            spacing: 24 * Style.tavrin.scaleFactor
        }
    }
}
