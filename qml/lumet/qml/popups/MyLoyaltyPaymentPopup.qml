import QtQuick 2.15
import kelvane.zet 1.0
import "../blocks"
import "../keyboards"

Dialogue {
    id: root

    property bool isInteractive: true
    property int maxBonusesSum: 0
    readonly property int bonuses: Number(entry.text)

    signal back()
    signal payBonuses(int bonuses)

    function reset() {
        entry.clear()
        isInteractive = true
    }

    topGap: 395
    belowGap: 215
    corner.text: qsTr("Cancel")
    corner.enabled: isInteractive
    ornament.box: Qt.size(300, 282)
    ornament.builtIn: "qrc:/lumet/img/bonus_to_ruble.svg"

    // The account's limit changes without a signal.
    onOpening: maxBonusesSum = Qt.binding(() => Rules.maxPoints(customer.maxSum, storage.basket.remainingSum))
    onCornerClicked: back()
    onClosed: reset()

    below: NumpadPanel { field: entry }

    Gap { size: 120 }
    Heading { text: qsTr("Use your bonuses!"); span: 480 }
    Gap { size: 30 }

    Caption {
        text: qsTr("You have %1 bonuses. You can get bonuses for an order<br>or spend up to %2 bonuses to pay for it")
              .arg(Rules.priceText(customer.balance)).arg(root.maxBonusesSum)
        size: 20
        markup: true
    }

    Gap { size: 40 }

    EntryField {
        id: entry

        function add(digit) {
            text = Rules.pointsEntry(text, digit, root.maxBonusesSum)
        }

        box: Qt.size(420, 100)
        color: "#33000000"
        textColor: "white"
        placeholder: qsTr("%1 max").arg(root.maxBonusesSum)
        font.weight: Font.Medium
    }

    Gap { size: 50 }

    GlassButton {
        text: root.bonuses > 0 ? qsTr("Spend bonuses and pay") : qsTr("Accumulate bonuses and pay")
        busy: !root.isInteractive
        onClicked: {
            root.isInteractive = false
            root.payBonuses(root.bonuses)
        }
    }

    Gap { size: 70 }
}
