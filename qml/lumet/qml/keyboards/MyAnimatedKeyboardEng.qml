import QtQuick 2.15

// For e-mail addresses.
LetterKeyboard {
    lowerCaseRows: ["1 2 3 4 5 6 7 8 9 0 -", "q w e r t y u i o p _", "a s d f g h j k l @ '",
                    "Shift z x c v b n m . Backspace"]
    upperCaseRows: ["! @ # $ % ^ & * ( ) +", "Q W E R T Y U I O P =", "A S D F G H J K L : \"",
                    "Shift Z X C V B N M , Backspace"]
}
