import QtQuick 2.15

// The digits of a phone number after its country code.
NumberEntry {
    readonly property bool isComplete: text.length === input.maxSourceTextLength

    input.mask: "+7 (---) --- -- --"
    input.maxSourceTextLength: 10
}
