import QtQuick 2.15
import QtQuick.Controls 2.15

// A stack of pages that live as long as the theme, each in it at most once.
StackView {
    id: root

    // Not the default style's animators, which leave a page where it was when their move is cut short.
    component Slide: Transition {
        property alias fromX: move.from
        property alias toX: move.to

        NumberAnimation { id: move; property: "x"; duration: 400; easing.type: Easing.OutCubic }
    }

    function has(page) {
        return find(item => item === page) !== null
    }

    // Goes back to a page that is in the stack, and on to any other.
    function moveTo(page, operation = StackView.Transition) {
        if (currentItem === page)
            return
        if (has(page))
            pop(page, operation)
        else
            push(page, operation)
    }

    // Leaves only that page.
    function restartWith(page) {
        if (depth === 1 && currentItem === page)
            return
        clear(StackView.Immediate)
        push(page, StackView.Immediate)
        page.x = 0
    }

    // A page comes in from just inside the edge. If it is popped while wholly outside, StackView loses track of its
    // move, stays busy for good and lets no touch through any more.
    pushEnter: Slide { fromX: root.width - 1; toX: 0 }
    pushExit: Slide { fromX: 0; toX: -root.width }
    popEnter: Slide { fromX: 1 - root.width; toX: 0 }
    popExit: Slide { fromX: 0; toX: root.width }
}
