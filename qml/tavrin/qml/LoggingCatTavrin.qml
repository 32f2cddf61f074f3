pragma Singleton
import QtQml 2.15

QtObject {
    readonly property LoggingCategory complog: LoggingCategory {
        name: "zet.qml.tavrin"
        defaultLogLevel: LoggingCategory.Debug
    }
}
