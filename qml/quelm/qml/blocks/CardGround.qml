import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base
import ".."

Rectangle {
    radius: 20 * Style.scaleFactor
    color: "white"

    Base.Shadow {
        color: Look.shadow
        verticalOffset: 0
    }
}
