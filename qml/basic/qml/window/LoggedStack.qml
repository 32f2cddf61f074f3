import QtQuick 2.15
import QtQuick.Controls 2.15
import "qrc:/components/base" as Base
import ".."

// The page stack, which writes down what it does: the log is all that tells afterwards what a guest has seen.
Base.PageStack {
    id: root

    function dump() {
        const statusNames = ["Inactive", "Deactivating", "Activating", "Active"]
        console.debug(LogCatBasic.complog, "--- StackViewStack ---")
        console.debug(LogCatBasic.complog, "Depth:", depth)
        console.debug(LogCatBasic.complog, "Busy:", busy)
        for (let i = 0; i < depth; ++i) {
            const page = get(i)
            console.debug(LogCatBasic.complog, "  [%1] %2 index:%3 status:%4".arg(i).arg(String(page))
                          .arg(page.StackView.index).arg(statusNames[page.StackView.status] || "Unknown"))
        }
        console.debug(LogCatBasic.complog, "----------------------")
    }

    objectName: "stackObj"
    initialItem: Loader { objectName: "servicePageLoader" }

    onBusyChanged: dump()
    onDepthChanged: {
        console.debug(LogCatBasic.complog, "Stack depth: %1; Last item:".arg(depth), depth > 0 ? get(depth - 1) : null)
        dump()
    }
    onCurrentItemChanged: {
        console.info(LogCatBasic.complog, "Stack active item changed: %1 (Stack depth: %2)".arg(String(currentItem)).arg(depth))
        dump()
    }
}
