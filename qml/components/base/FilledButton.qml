import ".."

WaveButton {
    palette.button: Style.primary
    palette.buttonText: Style.primaryOn
}
