import QtQuick 2.15
import "qrc:/components"
import ".."

CardMorph {
    id: root

    openedColor: Style.background

    Tween { target: root.page.priceText; property: "color"; from: Style.surfaceOn; to: Style.primary; curve: root.curve }
    Tween { target: root.page.slots; property: "travel"; curve: root.curve }
    Tween { target: root.page.slots; property: "fade"; fromFrame: root.closing ? 60 : 10; curve: root.curve }
    Tween {
        target: root.page.footer
        property: "travel"
        fromFrame: root.closing ? 0 : 80
        curve: root.closing ? root.curve : Easing.OutQuad
    }
    Tween { target: root.page.footer; property: "fade"; from: root.closing ? 0 : 1; fromFrame: 80 }
}
