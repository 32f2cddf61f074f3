import QtQuick 2.15
import QtQuick.Layouts 1.15

Item {
    default property alias content: column.data
    property alias spacing: column.spacing
    property alias layoutDirection: column.layoutDirection

    implicitWidth: column.implicitWidth
    implicitHeight: column.implicitHeight

    ColumnLayout {
        id: column
        anchors.fill: parent
        spacing: 0
    }
}
