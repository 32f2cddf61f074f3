.pragma library

// Takes the buttons within the item away from the fingers that are on them, which a cover or a shade does not.
// The item's `enabled` must not be bound.
function cancel(item) {
    item.enabled = false
    item.enabled = true
}
