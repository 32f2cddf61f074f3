import QtQuick 2.15
import "../blocks"

// The frame of the popups of a refund.
Dialogue {
    frame.color: Glass.darkened
    frame.animate: true
    frame.animationDuration: 7000
}
