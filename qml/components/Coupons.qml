pragma Singleton
import QtQml 2.15

QtObject {
    // A restaurant may keep them for guests with an account.
    readonly property bool areOffered: settings.couponsEnabled
                                       && (!settings.hideCouponsForUnauthorized || customer.isLoggedIn)
}
