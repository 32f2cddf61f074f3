import ".."

WaveButton {
    palette.button: Style.secondaryContainer
    palette.buttonText: Style.secondaryContainerOn
}
