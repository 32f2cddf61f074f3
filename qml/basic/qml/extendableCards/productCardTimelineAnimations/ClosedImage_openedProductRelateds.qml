import ".."

// Closes from the related goods: they go in the first half, and the dish's picture, name and price come in the second.
CardMorph {
    id: root

    Tween { target: root.card.relatedPane; property: "travel"; curve: root.curve }
    Tween { target: root.card.relatedPane; property: "fade"; fromFrame: 50 }
    Tween { target: root.page; property: "opacity"; from: 1; to: 0; toFrame: 50 }
    Tween { target: root.page; property: "showsControls"; from: false; to: false }
}
