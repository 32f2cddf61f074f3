import QtQuick 2.15
import QtQuick.Controls 2.15

// A stack of pages that live as long as the theme, each in it at most once.
StackView {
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
    }
}
