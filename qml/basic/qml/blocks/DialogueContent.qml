import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// The inside of a popup or drawer: its children one under the other, a footer, and perhaps a cross.
Item {
    id: root

    default property alias rows: column.data
    property alias spacing: column.spacing
    property real topPadding: 80 * Style.scaleFactor
    property real bottomPadding: 64 * Style.scaleFactor
    property real horizontalPadding: 40 * Style.scaleFactor
    // For a popup of a given height. Otherwise the popup is as high as its children.
    property bool stretches: false
    property alias footer: footer
    // The diameter of the cross in design pixels; 0 leaves it out.
    property alias crossSize: cross.size

    readonly property real footerHeight: footer.backButton.text || footer.nextButton.text ? footer.height : 0

    signal back()
    signal next()
    signal closeClicked()

    // Not the column's implicit height: a layout works that out when it is read, which Qt takes for a binding loop.
    implicitHeight: stretches ? 0 : topPadding + column.height + bottomPadding + footerHeight

    CloseButton {
        id: cross
        visible: size > 0
        size: 0
        margin: size < 80 ? 40 : 24
        onClicked: root.closeClicked()
    }

    ColumnLayout {
        id: column
        x: root.horizontalPadding
        y: root.topPadding
        width: root.width - 2 * x
        height: root.stretches ? root.height - y - root.bottomPadding - root.footerHeight : undefined
        spacing: 32 * Style.scaleFactor
    }

    ButtonBar {
        id: footer
        anchors.bottom: parent.bottom
        width: parent.width
        visible: root.footerHeight > 0
        bottomRadius: 20 * Style.scaleFactor
        onBack: root.back()
        onNext: root.next()
    }
}
