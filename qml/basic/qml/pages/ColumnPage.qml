import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"

// A page whose children stand one under the other, between its header and its footer.
Page {
    default property alias rows: column.data

    horizontalPadding: 60 * Style.scaleFactor

    background: Rectangle {
        color: Style.background
    }

    contentItem: ColumnLayout {
        id: column
        spacing: 0
    }
}
