import QtQuick 2.15

// For names, in Russian or English.
LetterKeyboard {
    property bool isRussian: true

    function reset() {
        isRussian = true
        upperCase = startWithUpperCase
    }

    lowerCaseRows: isRussian
        ? ["й ц у к е н г ш щ з х ъ", "ф ы в а п р о л д ж э Backspace", "Shift я ч с м и т ь б ю ё Language"]
        : ["q w e r t y u i o p", "a s d f g h j k l Backspace", "Shift z x c v b n m Language"]
    spaceText: isRussian ? "Пробел" : "Space"

    onLanguageClicked: isRussian = !isRussian
}
