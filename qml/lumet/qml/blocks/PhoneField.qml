import QtQuick 2.15

// Its text is the number without the country code.
EntryField {
    readonly property bool isComplete: text.length === maxLength

    mask: "+7 (---) --- -- --"
    maxLength: 10
}
