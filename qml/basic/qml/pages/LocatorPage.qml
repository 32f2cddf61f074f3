import QtQuick 2.15
import "qrc:/components"
import "../blocks"
import "../views"

// Asks for the number of the stand that the guest takes to the table.
ColumnPage {
    id: root

    property int minCodeLength: 1
    property int maxCodeLength: 3
    property bool loyaltyIdentified: false

    signal back()
    signal next(string code)
    signal withoutLocatorClicked()
    signal loyaltyClicked()

    function reset() {
        code.clear()
    }

    header: LoyaltyHeader {
        loyaltyIdentified: root.loyaltyIdentified
        couponsOffered: false
        onLoyaltyClicked: root.loyaltyClicked()
    }

    Gap {}

    ThemeImage {
        themeFile: "locator.png"
        fallback: "locator.svg"
        box: Qt.size(190, 190)
    }

    Gap { size: 100 }

    Caption {
        text: qsTr("Enter the locator number")
    }

    Gap { size: 50 }

    NumpadLabel {
        id: code
        objectName: "locatorCode"
        implicitWidth: 520 * Style.scaleFactor
        maxSourceTextLength: root.maxCodeLength
    }

    Gap { size: 100 }

    NumpadView {
        onNumClicked: code.add(num)
        onRemoveClicked: code.remove()
        onClearClicked: code.clear()
    }

    Gap {}

    footer: ButtonBar {
        backButton.text: settings.canSkipLocatorPage ? qsTr("Without locator") : qsTr("Back")
        nextButton.text: qsTr("Next")
        nextButton.busy: !storage.synchronized || machine.AUTH_PROC
        nextButton.enabled: !nextButton.busy && code.sourceText.length >= root.minCodeLength
        onBack: settings.canSkipLocatorPage ? root.withoutLocatorClicked() : root.back()
        onNext: root.next(code.sourceText)
    }
}
