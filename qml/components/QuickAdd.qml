pragma Singleton
import QtQml 2.15
import kelvane.zet 1.0

// Whether a good goes into the basket without its card being opened.
QtObject {
    function applies(product) {
        return allows(product, product.isSimple === true)
    }

    // For a dish whose size is settled: by the sizes drawer, or by the combo that offers it.
    function appliesToChoice(product) {
        return allows(product, product.modifiers.isEmpty && product.groupModifiers.isEmpty && product.isSufficient)
    }

    function allows(product, isSimple) {
        return settings.quickAddMode === Settings.Simple && isSimple
            || settings.quickAddMode === Settings.Sufficient && product.isSufficient
    }
}
