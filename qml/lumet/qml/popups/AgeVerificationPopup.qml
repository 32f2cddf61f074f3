import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"

// Asks for the guest's age, refuses, or waits for the card of a member of staff.
Dialogue {
    id: root

    // The card was not that of the staff.
    property bool error: false
    // The names of the goods in the cart that the question is about. Where they are refused, they have to leave it.
    property var goodsInCart: []
    readonly property bool asksToRemove: state === "decline" && goodsInCart.length > 0
    readonly property var notices: [
        qsTr("age_verification_notice_1"), qsTr("age_verification_notice_2"), qsTr("age_verification_notice_3")
    ]
    readonly property var laws: [
        qsTr("age_verification_law_1"), qsTr("age_verification_law_2"), qsTr("age_verification_law_3")
    ]
    readonly property bool needsStaff: state.startsWith("verify")
    // The last of each is about the handing over, which only follows a warning.
    readonly property int textCount: state === "warn" ? 3 : 2

    signal yes()
    signal no()

    function animateError() {
        pop.restart()
    }

    state: settings.ageRestrictedGoodsSaleMode === AgeRestrictedGoodsSaleMode.Warn ? "warn"
         : settings.ageRestrictedGoodsSaleMode === AgeRestrictedGoodsSaleMode.Decline ? "decline"
         : error ? "verify_error" : "verify"
    width: 980 * Style.scaleFactor
    corner.text: needsStaff ? qsTr("Cancel") : ""

    onCornerClicked: no()
    onClosed: error = false

    CentredColumn {
        topPadding: 100 * Style.scaleFactor
        bottomPadding: 70 * Style.scaleFactor
        spacing: 50 * Style.scaleFactor

        Caption {
            text: root.needsStaff ? qsTr("age_verification_title_verify")
                : root.asksToRemove ? qsTr("age_verification_title_decline_cart")
                : root.state === "decline" ? qsTr("age_verification_title_decline") : qsTr("age_verification_title")
            span: 900
            font.weight: Font.DemiBold
        }

        Heading {
            visible: root.asksToRemove
            text: root.goodsInCart.join(", ")
            span: 840
            maximumLineCount: 4
            elide: Text.ElideRight
        }

        Picture { box: Qt.size(576, 374); builtIn: "qrc:/lumet/img/passport_576x374px.png" }

        CentredColumn {
            spacing: 25 * Style.scaleFactor

            Repeater {
                model: root.textCount
                Heading { text: root.notices[index]; span: 840; size: 20 }
            }
        }

        CentredColumn {
            spacing: 2 * Style.scaleFactor

            Repeater {
                model: root.textCount
                Caption { text: root.laws[index]; span: 840; size: 14 }
            }
        }

        Row {
            visible: !root.needsStaff
            spacing: 100 * Style.scaleFactor

            GlassButton {
                objectName: "noButton"
                kind: GlassButton.Cancel
                box: Qt.size(300, 100)
                text: root.state === "warn" ? qsTr("No") : qsTr("Close")
                onClicked: root.no()
            }

            GlassButton {
                objectName: "yesButton"
                visible: root.state === "warn"
                box: Qt.size(300, 100)
                text: qsTr("Yes")
                onClicked: root.yes()
            }
        }

        Complaint {
            id: complaint
            visible: root.needsStaff
            shown: root.error
            text: qsTr("AgeVerificationErrorText")
            color: "#B3D20000"
            size: 30
            font.weight: Font.DemiBold
        }
    }

    SequentialAnimation {
        id: pop

        NumberAnimation { target: complaint; property: "scale"; to: 1.2; duration: 300 }
        NumberAnimation { target: complaint; property: "scale"; to: 1; duration: 300 }
    }
}
