import ".."

WaveButton {
    palette.button: Style.surfaceLow
    palette.buttonText: Style.primary
}
