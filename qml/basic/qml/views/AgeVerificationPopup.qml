import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "../blocks"

ConfirmationPopup {
    padding: 32 * Style.scaleFactor
    topPadding: 64 * Style.scaleFactor
    bottomPadding: 64 * Style.scaleFactor
    radius: 24 * Style.scaleFactor
    noButton.text: qsTr("No")
    yesButton.text: qsTr("Yes")

    Logo {}

    Caption {
        text: qsTr("WARNING!")
        size: 36
        font.weight: Font.DemiBold
        color: Style.surfaceOn
    }

    Caption {
        text: qsTr("Alcoholic products is sold only to people over 18 years old and must be presented with proof of identity*.")
        size: 24
        padding: 28 * Style.scaleFactor
        color: Style.errorOn

        Rectangle {
            anchors.fill: parent
            z: -1
            radius: 16 * Style.scaleFactor
            color: Style.error
        }
    }

    Caption {
        text: qsTr("If you cannot produce an identity document at the time of receipt of an alcoholic drink, you will be refused the alcoholic drink.** The cost of the alcoholic drink will not be refunded.***")
        size: 24
        color: Style.surfaceOn
    }

    Caption {
        markup: true
        text: qsTr("* Russian Ministry of Industry and Trade order dated 31 May 2017. N 1728<br>** Federal Law of 22.11.1996 No. 17 \"On state regulation of production and turnover of ethyl alcohol, alcoholic and alcohol-containing products on restriction of consumption and (drinking) of alcoholic products\", paragraph 2, article 16<br>*** Food products of proper quality cannot be returned and exchanged. (Law of the Russian Federation from 07.02.1992 № 2300-1 \"About protection of the rights of consumers\")")
        size: 14
        horizontalAlignment: Text.AlignLeft
        color: Style.surfaceVariantOn
    }

    Caption {
        Layout.topMargin: 16 * Style.scaleFactor
        text: qsTr("Do you confirm that you are over 18 years old?")
        color: Style.surfaceOn
    }
}
