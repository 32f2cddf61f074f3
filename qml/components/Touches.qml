pragma Singleton
import QtQml 2.15

QtObject {
    // A finger that already rests on a button still clicks it through whatever has come to cover it. Disabling takes
    // the touch away; staying so would dim every button. For items whose `enabled` has no binding.
    function drop(item) {
        item.enabled = false
        item.enabled = true
    }
}
