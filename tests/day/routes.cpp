/*
 * Describes, for each of four layouts of the kiosk, what a guest touches, scans and types to get
 * through a visit. Each function fills one Route by named fields, and routes hands out the list,
 * so a test can follow the same intentions whatever the layout. Most steps are a bare target; the
 * others add an action and sometimes a text. The texts have to match what the kiosk shows, and the
 * cards and codes come from Confidential, so that the test uses one set of values throughout.
 */
#include "routes.h"

#include "confidential.h"

using namespace Confidential;

// Options are chosen page by page, with Next between size, topping and crust, and the offer that
// follows Add is declined. The receipt is settled before the card button, except with mail: there
// cardButton comes first, and again once the address has been entered. Paying with points ends
// with the code from the text message, which this loyalty card requires.
static Route basic()
{
    return {
        .layout = "basic",
        .startButton = "Here",
        .dishPage = "extendableProductCard",
        .leaveMenu = {"menuPage/Cancel", "yesButton"},
        .plainDish = {"menuPage/good:Garden burger", "extendableProductCard/Add"},
        .dishWithOptions
        = {"menuPage/category:Pizza", "menuPage/good:Margherita", "extendableProductCard/good:40 cm",
           "extendableProductCard/Next", "extendableProductCard/good:Extra mozzarella", "extendableProductCard/Next",
           "extendableProductCard/good:Cheese crust", "extendableProductCard/Add", "extendableProductCard/No, thanks"},
        .checkOut = {"menuPage/Pay", "promoProductDrawer/No, thanks", "cartPage/nextButton"},
        .skipAccount = {"loyaltyChoicePopup/closeButton"},
        .spendPoints = {"Loyalty card",
                        {"Enter manually", Step::Scan, loyaltyCard},
                        {"You have successfully logged*", Step::See},
                        "loyaltyChoicePopup/nextButton",
                        {"loyaltyPayingPage", Step::Type, "30"},
                        "Spend bonuses and pay",
                        {"codeEntry", Step::Type, textMessageCode}},
        .payByCard = {"sendCheckbox", "checkSendPopup/Print", "cardButton"},
        .payByCardWithAccount = {"cardButton"},
        .payByCardWithMail
        = {"cardButton", {"mailEntry", Step::Type, mailAddress}, "checkSendPopup/Continue", "cardButton"},
        .payByQrCode = {"sendCheckbox", "checkSendPopup/Print", "sbpButton"},
        .tryAnotherCard = {"fixedPage/Retry"},
        .refund = {{"refundPage", Step::Type, refundCode}, "refundPage/Next", "completeRefundPage/Ok"},
    };
}

// Here the means of payment is chosen first and the receipt after it, the other way round from
// basic. This is the only route with showAge, where the staff card is scanned; Restaurant puts the
// same number into the settings as adminCard. The mail address is typed in two parts with Shift
// between them, split after two characters, so an address whose @ stands elsewhere needs another
// split.
static Route lumet()
{
    return {
        .layout = "lumet",
        .startButton = "Tap to start",
        .dishPage = "productView",
        .leaveMenu = {"footer/backButton"},
        .plainDish = {"menuView/good:Garden burger", "productView/addButton"},
        .dishWithOptions
        = {"categoryView/category:Pizza", "menuView/good:Margherita", "productView/choice:40 cm",
           "productView/good:Cheese crust", "productView/addButton", "relatedProductsPopup/No, thanks"},
        .checkOut = {"footer/nextButton", "footer/*Pay"},
        .showAge = {{"ageVerificationPopup/cornerButton", Step::Scan, staffCard}},
        .skipAccount = {"loyaltyChoicePopup/Cancel"},
        .spendPoints = {"loyaltyChoicePopup/Loyalty card",
                        {"Enter manually", Step::Scan, loyaltyCard},
                        {"You have successfully logged*", Step::See},
                        "loyaltyChoicePopup/Apply",
                        {"loyaltyPaymentPage", Step::Type, "30"},
                        "Spend bonuses and pay",
                        {"loyaltyChoicePopup", Step::Type, textMessageCode}},
        .payByCard = {"paymentSelectionPage/cardButton", "Print"},
        .payByCardWithAccount = {"paymentSelectionPage/cardButton"},
        .payByCardWithMail = {"paymentSelectionPage/cardButton",
                              "Send e-receipt",
                              {"paymentSelectionPage", Step::Type, mailAddress.left(2)},
                              "paymentSelectionPage/key_Shift",
                              {"paymentSelectionPage", Step::Type, mailAddress.mid(2)},
                              "paymentSelectionPage/Apply"},
        .payByQrCode = {"paymentSelectionPage/sbpButton", "Print"},
        .tryAnotherCard = {"fixedPage/Retry"},
        .refund = {{"refundPage", Step::Type, refundCode}, "completeRefundPage/Ok"},
    };
}

// The mail address is settled before the card button, in a popup with a keyboard of its own, and
// is typed in capitals. The fields for the account, the points and the age check are not set and
// keep their defaults, so whoever uses the Route has to allow for steps that are not there.
static Route tavrin()
{
    return {
        .layout = "tavrin",
        .startButton = "Here",
        .dishPage = "productPage",
        .leaveMenu = {"menuPage/Cancel", "sessionExpiredWarningPopup/Yes"},
        .plainDish = {"menuPage/good:Garden burger", "productPage/Add"},
        .dishWithOptions = {"category:Pizza", "good:Margherita", "productPage/Next", "good:Thin crust/Thin crust",
                            "productPage/Add", "relatedGoodsPopup/Cancel"},
        .checkOut = {"menuPage/nextButton", "cartPage/nextButton"},
        .payByCard = {"cardButton"},
        .payByCardWithMail = {"Send check",
                              "receiptEmailPopup/field",
                              {"keyboardDrawer", Step::Type, mailAddress.toUpper()},
                              "keyboardDrawer/Continue",
                              "receiptEmailPopup/Apply",
                              {"Email added successfully", Step::See},
                              "receiptEmailPopup/Close",
                              "cardButton"},
        .payByQrCode = {"sbpButton"},
        .tryAnotherCard = {"paymentErrorPage/Continue"},
        .refund = {{"refundPage", Step::Type, refundCode}, "refundPage/Next", "completeRefundPopup/closeButton"},
    };
}

// The labels and the names of the dishes are Russian here, so the demo menu has to offer them in
// that language too. Options are reached through the quick add button of the dish and not through
// its page. Besides the fields that tavrin leaves out, leaveMenu and payByCardWithMail are not set
// either.
static Route quelm()
{
    return {
        .layout = "quelm",
        .startButton = "Заказать Том Ям с кухни",
        .dishPage = "dishPage",
        .plainDish = {"menuPage/good:Двойной бургер", "dishPage/В корзину"},
        .dishWithOptions
        = {"category:Пицца", "good:Маргарита/quickAddButton", "modifier:Сырный борт", "dishPage/В корзину"},
        .checkOut = {"menuPage/nextButton", "promoProductDrawer/Не хочу", "basketPage/Оплатить"},
        .payByCard = {"Оплата картой"},
        .payByQrCode = {"Оплата по QR"},
        .tryAnotherCard = {"paymentErrorPage/Повторить оплату"},
        .refund = {{"enterCodePage", Step::Type, refundCode}, "Готово", "successfulRefundPage/Оки"},
    };
}

// The order of the list is fixed, and a new layout takes part once its function is added here.
const QList<Route> &routes()
{
    // Built on the first call and kept until the program ends, so the reference stays valid.
    // Building it this late also means that the strings of Confidential, which are set up at the
    // start of the program, exist by the time main can ask for a route.
    static const QList<Route> all{basic(), lumet(), tavrin(), quelm()};
    return all;
}
