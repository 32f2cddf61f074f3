import ".."

SteppedMorph {}
