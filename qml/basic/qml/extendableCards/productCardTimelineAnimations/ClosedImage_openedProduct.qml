import ".."

SteppedMorph {
    closedShape: "image"
}
