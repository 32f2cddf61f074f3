import QtQuick 2.15
import kelvane.zet 1.0
import ".."
import "impl"

MediaPage {
    id: root

    readonly property var errorsList: ({
        [MaintenanceReason.Unknown]: qsTr("There was an error, we are already fixing it"),
        [MaintenanceReason.FPShiftExpired]: qsTr("Сash register shift is open more than 24 hours"),
        [MaintenanceReason.FPShiftClosed]: qsTr("Cash register shift is closed"),
        [MaintenanceReason.FPConnectionError]: qsTr("Cash register is not available"),
        [MaintenanceReason.FPOutOfPaper]: qsTr("Cash register is out of paper"),
        [MaintenanceReason.FPGeneralError]: qsTr("Cash register error"),
        [MaintenanceReason.TerminalError]: qsTr("Bank terminal is not available"),
        [MaintenanceReason.POSConnectionError]: qsTr("No connection to the main cash register")
    })
    readonly property bool haveMaintenanceErrorImage: Style.themeImage("maintenanceError.png") !== ""
    readonly property alias panel: panel

    mediaSource: haveMaintenanceErrorImage ? "maintenanceError" : "background"
    mode: haveMaintenanceErrorImage ? "image" : settings.idlePageDisplayMode

    BottomPanel {
        id: panel

        readonly property real gap: height >= 200 ? 50 * Style.scaleFactor : 0

        height: root.height * settings.maintenanceFooterHeightPercentage / 100
        visible: height > 0

        PageText {
            id: title
            height: visible ? (panel.height - panel.gap) / 2 : 0
            visible: panel.height >= 25
            text: qsTr("Terminal temporary unavailable")
            font.pixelSize: 72 * Style.fontScaleFactor
            minimumPixelSize: 12 * Style.fontScaleFactor
            fontSizeMode: Text.Fit
            verticalAlignment: Text.AlignBottom
        }

        PageText {
            y: title.height + panel.gap
            height: panel.height - y
            visible: panel.height >= 15
            text: root.errorsList[core.maintenanceReason] || ""
            font.pixelSize: 50 * Style.fontScaleFactor
            minimumPixelSize: 13 * Style.fontScaleFactor
            fontSizeMode: Text.Fit
        }
    }
}
