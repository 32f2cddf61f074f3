import QtQuick 2.15
import "qrc:/components"
import "qrc:/components/base" as Base

Base.LogoImage {
    anchors.horizontalCenter: parent.horizontalCenter
    width: 351 * Style.tavrin.scaleFactor
    height: 169 * Style.tavrin.scaleFactor
}
