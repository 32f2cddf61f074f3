import QtQuick 2.15
import "qrc:/components/base" as Base

// Slides from one group of a combo to another. The component is to have the property `group`.
Base.ThreeInOneLoader {
    function show(group) {
        previousItem.group = null
        nextItem.group = null
        currentItem.group = group
    }

    function slideTo(group, isLater) {
        const coming = isLater ? nextItem : previousItem
        coming.group = group
        if (isLater)
            next()
        else
            back()
    }

    clip: true
    isHorizontal: true
    animationDuration: 201
}
