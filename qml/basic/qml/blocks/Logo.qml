import QtQuick 2.15

// The restaurant's logo in a column; it takes no room when there is none.
ThemeImage {
    themeFile: "logo.png"
}
