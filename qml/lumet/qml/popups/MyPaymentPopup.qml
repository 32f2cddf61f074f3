import QtQuick 2.15
import "../blocks"

// The terminal has the word now, so there is no button.
Dialogue {
    closeAnimationDuration: 0
    topGap: 420
    belowGap: 360
    below: Chevron {}

    Gap { size: 72 }
    Heading { text: qsTr("Follow instruction on pinpad") }
    Gap { size: 70 }
    Picture { box: Qt.size(360, 300); builtIn: "qrc:/lumet/img/pinpad.png" }
    Gap { size: 90 }
}
