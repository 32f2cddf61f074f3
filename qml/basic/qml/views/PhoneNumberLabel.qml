import QtQuick 2.15

NumpadLabel {
    mask: "+7 (---) --- -- --"
    maxSourceTextLength: 10
    maskHandler: fillMask
}
