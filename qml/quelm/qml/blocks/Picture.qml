import QtQuick 2.15
import "qrc:/components/base" as Base

// A centred picture of a column, at its own size in design pixels.
Base.ScalableImage {
    anchors.horizontalCenter: parent.horizontalCenter
}
