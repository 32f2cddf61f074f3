import QtQuick 2.15

Grid {
    columns: 1
    horizontalItemAlignment: Grid.AlignHCenter
}
