import QtQuick 2.15
import QtQuick.Layouts 1.15
import "qrc:/components"
import "qrc:/components/base" as Base
import "../delegates"

// The keyboard for names and e-mail addresses, English and Russian.
Column {
    id: root

    property real delegatePreferredWidth: 80
    property real delegatePreferredHeight: 100
    property int capitalizationDuration: 0
    property int deathDuration: 200
    property bool upperCaseForNextWord: true
    property bool startWithUpperCase: false

    signal add(string text)
    signal removeClicked()

    // A keyboard that comes into view starts afresh, whatever the last guest switched it to.
    function reset() {
        languageChange.stop()
        caseChange.stop()
        keys.russian = false
        keys.upperCase = startWithUpperCase
        keys.fall = 0
        keys.swell = 0
    }

    function setUpperCase(upperCase) {
        if (upperCase === keys.upperCase)
            return
        if (capitalizationDuration > 0)
            caseChange.start()
        else
            keys.upperCase = upperCase
    }

    spacing: 4 * Style.scaleFactor
    enabled: !languageChange.running && !caseChange.running
    onVisibleChanged: reset()

    Base.KeyGrid {
        id: keys

        property bool russian: false
        property bool upperCase: root.startWithUpperCase
        // How far the two animations have come, from 0 to 1.
        property real fall: 0
        property real swell: 0

        readonly property var layouts: ({
            english: {
                lower: ["1 2 3 4 5 6 7 8 9 0 - @", "q w e r t y u i o p [ ]", "a s d f g h j k l ; '", "z x c v b n m , . /"],
                upper: ["! 2 3 4 5 6 7 8 9 0 _ @", "Q W E R T Y U I O P { }", "A S D F G H J K L : '", "Z X C V B N M < > ?"]
            },
            russian: {
                lower: ["1 2 3 4 5 6 7 8 9 0 - @", "й ц у к е н г ш щ з х ъ", "ф ы в а п р о л д ж э", "я ч с м и т ь б ю ."],
                upper: ["1 2 3 4 5 6 7 8 9 0 - @", "Й Ц У К Е Н Г Ш Щ З Х Ъ", "Ф Ы В А П Р О Л Д Ж Э", "Я Ч С М И Т Ь Б Ю ."]
            }
        })

        // The keys exist only while they are shown.
        layout: visible ? layouts[russian ? "russian" : "english"][upperCase ? "upper" : "lower"] : []
        keyWidth: root.delegatePreferredWidth
        keyHeight: root.delegatePreferredHeight
        spacing: root.spacing
        onKeyClicked: {
            root.add(key)
            root.setUpperCase(false)
        }

        delegate: KeyboardButton {
            id: button

            readonly property real drift: (Math.random() * 100 - 50) * Style.scaleFactor
            readonly property real turn: Math.random() * 100 - 50

            text: key
            radius: 20 * Style.scaleFactor
            rotation: turn * keys.fall
            opacity: (1 - keys.fall) * (1 - 0.3 * keys.swell)
            transform: [
                Scale {
                    origin: Qt.vector3d(button.width / 2, button.height / 2, 0)
                    xScale: 1 + (keys.upperCase ? -0.1 : 0.1) * keys.swell
                    yScale: xScale
                },
                Translate {
                    x: button.drift * keys.fall
                    y: 100 * Style.scaleFactor * keys.fall
                }
            ]
        }
    }

    RowLayout {
        width: keys.width
        height: root.delegatePreferredHeight
        spacing: root.spacing

        component ControlKey: KeyboardButton {
            Layout.fillHeight: true
            radius: 20 * Style.scaleFactor
            palette.button: Style.surfaceHighest
        }

        ControlKey {
            objectName: "languageButton"
            implicitWidth: root.delegatePreferredWidth
            symbol: "qrc:/basic/img/language.svg"
            onReleased: {
                if (root.deathDuration > 0)
                    languageChange.start()
                else
                    keys.russian = !keys.russian
            }
        }

        ControlKey {
            objectName: "shiftButton"
            implicitWidth: root.delegatePreferredWidth
            symbol: "qrc:/basic/img/shift.svg"
            symbolColor: keys.upperCase ? Style.primary : Style.surfaceOn
            onReleased: root.setUpperCase(!keys.upperCase)

            Behavior on symbolColor {
                ColorAnimation { duration: 400 }
            }
        }

        ControlKey {
            objectName: "key_Space"
            Layout.fillWidth: true
            text: qsTr("Space")
            pressedScale: 0.98
            onReleased: {
                root.add(" ")
                if (root.upperCaseForNextWord)
                    root.setUpperCase(true)
            }
        }

        ControlKey {
            objectName: "backspaceButton"
            implicitWidth: 2 * root.delegatePreferredWidth + root.spacing
            symbol: "qrc:/basic/img/backspace_outlined_48px.svg"
            onReleased: root.removeClicked()
        }
    }

    SequentialAnimation {
        id: languageChange

        NumberAnimation { target: keys; property: "fall"; to: 1; duration: root.deathDuration; easing.type: Easing.InOutQuad }
        ScriptAction { script: keys.russian = !keys.russian }
        PropertyAction { target: keys; property: "fall"; value: 0 }
    }

    SequentialAnimation {
        id: caseChange

        NumberAnimation { target: keys; property: "swell"; from: 0; to: 1; duration: root.capitalizationDuration / 2 }
        NumberAnimation { target: keys; property: "swell"; from: 1; to: 0; duration: root.capitalizationDuration / 2 }
        ScriptAction { script: keys.upperCase = !keys.upperCase }
    }
}
