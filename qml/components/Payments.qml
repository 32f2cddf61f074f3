pragma Singleton
import QtQml 2.15

QtObject {
    // In prefiscal mode the receipt comes first, and the type is only noted for afterwards.
    function choose(type) {
        if (machine.getPrefiscal)
            customer.planPaymentType(type)
        else
            customer.selectPaymentType(type)
    }
}
