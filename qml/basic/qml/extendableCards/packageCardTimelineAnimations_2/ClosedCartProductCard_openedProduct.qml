import ".."

SteppedMorph {
    closedShape: "cartLine"
}
