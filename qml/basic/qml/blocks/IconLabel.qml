import QtQuick 2.15
import QtQuick.Controls 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base

// A flat button of the floating footer: a large icon beside a few lines.
AbstractButton {
    id: root

    default property alias lines: column.data
    property alias layoutDirection: row.layoutDirection

    Layout.fillHeight: true
    opacity: !enabled ? 0.5 : pressed ? 0.7 : 1

    contentItem: RowLayout {
        id: row
        spacing: 12 * Style.scaleFactor

        Base.ColoredImage {
            Layout.preferredWidth: 60 * Style.scaleFactor
            Layout.preferredHeight: 60 * Style.scaleFactor
            source: root.icon.source
            color: Style.primary
        }

        ColumnLayout {
            id: column
            spacing: 0
        }
    }
}
