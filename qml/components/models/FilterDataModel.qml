import QtQml 2.15

// For plain lists: the filter is given each entry itself.
FilterModel {
    subjectOf: roles => roles.modelData
}
