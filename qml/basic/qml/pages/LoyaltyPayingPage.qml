import QtQuick 2.15
import kelvane.zet 1.0
import "qrc:/components"
import "../blocks"
import "../views"

// Asks how much of the order the guest pays with bonuses.
ColumnPage {
    id: root

    property bool isInteractive: true
    // The account's limit is forgotten without a signal; it is read each time the page is shown.
    readonly property int maxBonusesSum: visible ? Rules.maxPoints(customer.maxSum, storage.basket.remainingSum) : 0
    readonly property int amount: Math.min(Number(entry.sourceText), maxBonusesSum)

    signal payBonuses(int bonuses)

    function reset() {
        isInteractive = true
        entry.clear()
    }

    header: Header {}

    Gap {}

    Caption {
        text: qsTr("Sum to pay: %1 %2").arg(Rules.priceText(storage.basket.sum)).arg(core.theme.currencySymbol)
        font.weight: Font.DemiBold
    }

    Gap { size: 50 }

    Caption {
        markup: true
        text: qsTr("You have %1 bonuses. You can get bonuses for an order<br>or spend up to %2 bonuses to pay for it")
                  .arg(Rules.priceText(customer.balance)).arg(Rules.priceText(root.maxBonusesSum))
    }

    Gap { size: 80 }

    Caption {
        text: qsTr("Enter the amount of bonuses you want to write off:")
    }

    Gap { size: 50 }

    NumpadLabel {
        id: entry
        objectName: "bonusAmount"
        implicitWidth: 520 * Style.scaleFactor
        mask: "0"
    }

    Gap { size: 100 }

    NumpadView {
        enabled: root.isInteractive
        onNumClicked: entry.sourceText = Rules.pointsEntry(entry.sourceText, num, root.maxBonusesSum)
        onRemoveClicked: entry.remove()
        onClearClicked: entry.clear()
    }

    Gap {}

    footer: ButtonBar {
        centred: true
        nextButton.text: root.amount > 0 ? qsTr("Spend bonuses and pay") : qsTr("Accumulate bonuses and pay")
        nextButton.implicitWidth: 600 * Style.scaleFactor
        nextButton.horizontalPadding: 40 * Style.scaleFactor
        nextButton.busy: !root.isInteractive
        onNext: {
            root.isInteractive = false
            root.payBonuses(root.amount)
        }
    }
}
