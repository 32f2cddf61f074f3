import QtQuick 2.15
import "qrc:/components/base" as Base

Base.PageStack {
    onDepthChanged: console.debug("Stack depth: %1; Last item:".arg(depth), depth > 0 ? get(depth - 1) : null)
    onCurrentItemChanged: console.info("Stack active item changed: %1 (Stack depth: %2)".arg(String(currentItem)).arg(depth))
}
