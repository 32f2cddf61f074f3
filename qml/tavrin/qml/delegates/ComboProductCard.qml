import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

// A dish that a group of a combo offers.
Card {
    id: root

    property QtObject product
    readonly property alias nameText: name
    property bool isActive: false
    readonly property bool isConfigurable: isActive && product !== null && !product.isSimple
    readonly property real pillWidth: Math.max(140 * Style.tavrin.scaleFactor,
            Math.min(186 * Style.tavrin.scaleFactor, availableWidth * 0.8))
    readonly property real pillHeight: Math.max(42 * Style.tavrin.scaleFactor,
            Math.min(51 * Style.tavrin.scaleFactor, height * 0.15))

    signal quickAddClicked()
    signal setupClicked()

    objectName: "good"
    enabled: product !== null && product.isEnabled
    padding: 12 * Style.tavrin.scaleFactor
    topPadding: 8 * Style.tavrin.scaleFactor
    borderWidth: 8 * Style.tavrin.scaleFactor
    borderColor: isActive ? Style.tavrin.primary : Style.tavrin.background

    contentItem: ColumnLayout {
        spacing: root.spacing

        MenuPicture {
            Layout.fillWidth: true
            Layout.preferredHeight: Math.max(100 * Style.tavrin.scaleFactor,
                    Math.min(160 * Style.tavrin.scaleFactor, root.height - 200 * Style.tavrin.scaleFactor))
            imageId: root.product ? root.product.imageId : ""
        }

        CardName {
            id: name
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.preferredHeight: 36 * Style.tavrin.scaleFactor
            text: root.product ? root.product.name : ""
            lineHeight: 0.8
        }

        OutlinedPill {
            Layout.alignment: Qt.AlignHCenter
            implicitWidth: root.pillWidth
            implicitHeight: root.pillHeight
            visible: root.enabled
            text: qsTr("Select")
            filled: root.isActive
            onClicked: if (!root.isActive) root.quickAddClicked()
        }

        OutlinedPill {
            Layout.alignment: Qt.AlignHCenter
            implicitWidth: root.pillWidth
            implicitHeight: root.pillHeight
            Layout.bottomMargin: 4 * Style.tavrin.scaleFactor
            visible: root.isConfigurable
            text: qsTr("Configure")
            onClicked: root.setupClicked()
        }

        PriceBlock {
            Layout.fillWidth: true
            Layout.preferredHeight: root.pillHeight + 4 * Style.tavrin.scaleFactor
            visible: !root.isConfigurable
            opacity: root.enabled ? 1 : 0
            value: root.product ? root.product.price : 0
            fontSize: 20
            prefixText: value > 0 ? "+" : ""
            prefixSize: 20
        }
    }

    StockCover { z: 1 }
}
