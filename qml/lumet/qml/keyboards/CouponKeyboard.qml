import QtQuick 2.15

LetterKeyboard {
    lowerCaseRows: ["1 2 3 4 5 6 7 8 9 0", "Q W E R T Y U I O P", "A S D F G H J K L Backspace", "Z X C V B N M"]
}
