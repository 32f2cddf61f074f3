import QtQuick 2.15

// Four digits that are sent as soon as they are complete.
EntryField {
    signal completed(string code)

    // After a refusal the next digit begins a new code.
    function add(digit) {
        text = (text.length < maxLength ? text : "") + digit
    }

    maxLength: 4

    onTextChanged: if (text.length === maxLength) completed(text)
}
