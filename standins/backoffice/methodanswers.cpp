/*
 * Looks up the method's name in a table of member functions, and the function found builds a
 * result or a refusal. What a guest orders and pays is kept in the order book under the
 * userSession that comes with the parameters. Discounts, offers and gifts are only noted there and
 * reach the prices with the next SubmitBasket. A visit therefore goes from SubmitBasket through
 * the payments to finalize, while resendOrder makes up for whatever of this is not yet known.
 * Payments count in whole hundredths.
 */
#include "methodanswers.h"

#include "demodata.h"
#include "media.h"

#include <QRandomGenerator>
#include <QUuid>

#include <algorithm>

static const int discountPercent = 10; // for a coupon or an account
static const QLatin1String verificationCode("1234");
static const QLatin1String unknownPhoneEnd("9999"); // of a guest without an account
static const QLatin1String unverifiedCardStart("999"); // of a guest who needs a code to pay with points
static const QLatin1String giftCoupon("GIFT");
static const QLatin1String expiredCoupon("OLD");

// A method can be called only under a name in this table, and the case of its letters matters.
// methods() lists the same names, in the hash's arbitrary order.
const QHash<QString, QJsonObject (MethodAnswers::*)(MethodAnswers::Params)> MethodAnswers::table{
    {"GenerateTempCode", &MethodAnswers::generateTempCode},
    {"Register", &MethodAnswers::registerKiosk},
    {"Authorize", &MethodAnswers::authorize},
    {"GetDirectory", &MethodAnswers::getDirectory},
    {"GetTheme", &MethodAnswers::getTheme},
    {"GetImageById", &MethodAnswers::getImageById},
    {"AddMessage", &MethodAnswers::addMessage},
    {"getDish", &MethodAnswers::getDish},
    {"SubmitBasket", &MethodAnswers::submitBasket},
    {"addPayment", &MethodAnswers::addPayment},
    {"finalize", &MethodAnswers::finalize},
    {"resendOrder", &MethodAnswers::resendOrder},
    {"notifyOnReady", &MethodAnswers::notifyOnReady},
    {"PaymentReturned", &MethodAnswers::paymentReturned},
    {"holdAuth", &MethodAnswers::holdAuth},
    {"holdPayment", &MethodAnswers::holdPayment},
    {"cancelPayment", &MethodAnswers::cancelPayment},
    {"loyaltyCheck", &MethodAnswers::loyaltyCheck},
    {"loyaltyIdentify", &MethodAnswers::loyaltyIdentify},
    {"loyaltyRequestCode", &MethodAnswers::loyaltyRequestCode},
    {"loyaltyVerifyCode", &MethodAnswers::loyaltyVerifyCode},
    {"loyaltyRegister", &MethodAnswers::loyaltyRegister},
    {"loyaltyLogout", &MethodAnswers::loyaltyLogout},
    {"addCoupon", &MethodAnswers::addCoupon},
    {"selectOffers", &MethodAnswers::selectOffers},
};

static QJsonObject result(const QJsonValue &value)
{
    return {{"result", value}};
}

static QJsonObject done()
{
    return result("OK");
}

static QString userSession(const QJsonObject &params)
{
    return params["userSession"].toString();
}

static QString imageData(const QString &id)
{
    return QString::fromLatin1(Media::picture(id).toBase64());
}

// The order book keeps a reference to the menu beside it, so a copied object would go on reading
// the menu of the first one. That is why the class has no copy constructor.
MethodAnswers::MethodAnswers()
    : theme(demoObject("theme.json"))
    , guest(demoObject("guest.json"))
{
}

QJsonObject MethodAnswers::refusal(int code, const QString &text)
{
    return {{"error", QJsonObject{{"code", code}, {"message", text}}}};
}

/// A phone has to be named as a phone, and a card as a card.
static bool namesAccount(const QJsonObject &params)
{
    const QString identifier = params["identifier"].toString();
    // "PHONE" goes with "+123" and "CARD" with "123". The other two pairings are refused, and so
    // is an empty identifier.
    return !identifier.isEmpty() && (params["identifierType"] == "PHONE") == identifier.startsWith('+');
}

QJsonObject MethodAnswers::answer(const QString &method, const QJsonObject &params)
{
    // Logging out needs only the session. The check comes before the table, so an unknown method
    // whose name begins with "loyalty" is refused for its identifier first.
    if (method.startsWith("loyalty") && method != "loyaltyLogout" && !namesAccount(params))
        return refusal(2012, "Incorrect identifier");
    // An unknown name gives a null pointer, which must not be called.
    const auto function = table.value(method);
    return function ? (this->*function)(params) : refusal(-32601, "Method not found");
}

QJsonObject MethodAnswers::generateTempCode(Params)
{
    // The upper bound is exclusive, so the code has six digits, from 100000 to 999999. A new code
    // replaces the one before.
    m_registrationCode = QString::number(QRandomGenerator::global()->bounded(100000, 1000000));
    return result(m_registrationCode);
}

QJsonObject MethodAnswers::registerKiosk(Params params)
{
    // Without the first test an empty code would register a kiosk while none has been generated. A
    // wrong attempt leaves the code as it is, a right one uses it up.
    if (m_registrationCode.isEmpty() || params["code"] != m_registrationCode)
        return refusal(1, "Wrong registration code");
    m_registrationCode.clear();
    return result(QUuid::createUuid().toString(QUuid::WithoutBraces));
}

QJsonObject MethodAnswers::authorize(Params)
{
    return result(QJsonObject{{"LoyaltyProvider", loyaltyProvider},
                              {"Major", 1},
                              {"Minor", 0},
                              {"Patch", 0},
                              {"Revision", 0},
                              {"SessionState", isShiftOpen},
                              {"WorkingMode", isPreorder ? 2 : 0}});
}

QJsonObject MethodAnswers::getDirectory(Params)
{
    return result(menu.directory());
}

QJsonObject MethodAnswers::getTheme(Params)
{
    return result(theme);
}

QJsonObject MethodAnswers::getImageById(Params params)
{
    const QString id = params["imageId"].toString();
    const QString data = imageData(id);
    // Media gives empty data for an unknown id, which becomes the refusal.
    return data.isEmpty() ? refusal(1, "No such image") : result(QJsonObject{{"imageId", id}, {"data", data}});
}

QJsonObject MethodAnswers::addMessage(Params params)
{
    qInfo("Message of level %d: %s", params["level"].toInt(), qUtf8Printable(params["message"].toString()));
    return done();
}

QJsonObject MethodAnswers::getDish(Params params)
{
    const QJsonValue code = params["barcode"];
    const QJsonObject product = menu.productByCode(code.toString());
    const QJsonObject dish = menu.dish(product["id"].toString());
    // This has to come before the stop list: an unknown code gives an empty product, which would
    // read as not for sale. A product without a dish of the same id counts as unknown, too.
    if (dish.isEmpty())
        return refusal(1305, "Unknown code");
    if (!product["allowedForSale"].toBool())
        return refusal(1307, "Not for sale");
    return result(QJsonObject{{"products", QJsonArray{product}}, {"dish", dish}, {"amount", 1}, {"dataMatrix", code}});
}

QJsonObject MethodAnswers::submitBasket(Params params)
{
    // Goes first, because the number and needsCooking below are what submit() has just stored. The
    // basket in the answer may differ from the one sent: goods not for sale are gone and offers
    // are added.
    const QJsonObject basket = orders.submit(userSession(params), params["basketContent"].toObject());
    return result(QJsonObject{{"revision", params["revision"]},
                              {"orderInfo",
                               QJsonObject{{"number", orders.number(userSession(params))},
                                           {"requiresProduction", orders.needsCooking(userSession(params))},
                                           {"basketContent", basket}}}});
}

QJsonObject MethodAnswers::addPayment(Params params)
{
    const QJsonValue payment = params["payment"];
    const int amount = payment["amount"].toInt(); // 0 for part of a hundredth, too
    if (payment["key"] != "Card" || amount <= 0 || !payment["transactionData"].isObject())
        return refusal(1, "No such payment");
    // A card pays all that is left in one go. With an order of 50000 and 15000 held from points,
    // only 35000 is accepted. Afterwards the rest is 0, so the same call again is refused.
    if (amount != orders.rest(userSession(params)))
        return refusal(1, "Not what the order costs");
    orders.addPayment(userSession(params), "Card", amount);
    return done();
}

QJsonObject MethodAnswers::finalize(Params params)
{
    // Succeeds once submit() has given the order a number. What is still to be paid plays no part.
    if (!orders.place(userSession(params)))
        return refusal(1, "Nothing was ordered");
    const bool needsCooking = orders.needsCooking(userSession(params));
    // The picture travels inside the answer as a data URL. An order of ready-made goods gets an
    // empty string.
    const QString picture = needsCooking ? "data:image/svg+xml;base64," + imageData("thanks") : QString();
    const QJsonObject greeting{{"Operation", "Print"}, {"DataType", "Text"}, {"Data", "Enjoy your meal!"}};
    return result(QJsonObject{{"orderInfo",
                               QJsonObject{{"number", orders.number(userSession(params))},
                                           {"requiresProduction", needsCooking},
                                           {"additionalInfo", QJsonArray{greeting}},
                                           {"finalScreenImageData", picture}}}});
}

QJsonObject MethodAnswers::resendOrder(Params params)
{
    const QJsonObject order = params["order"].toObject();
    const QString session = userSession(order);
    // An order that already has a number keeps its prices, offers and payments. If nothing in the
    // basket is for sale, it still has no number, and place() refuses it below.
    if (orders.number(session).isEmpty())
        orders.submit(session, order["basketContent"].toObject());
    // What the back office holds it knows by itself; the word of the card's payment may have been lost.
    const QJsonObject card = find(order["payments"], "key", "CARD");
    // addPayment() adds to what is there, so without this test an order sent twice would count the
    // card's payment twice. The message spells the key "CARD", the order book "Card".
    if (!card.isEmpty() && !orders.payments(session).contains("Card"))
        orders.addPayment(session, "Card", card["amount"].toInt());
    return orders.place(session) ? result(session) : refusal(1, "Nothing was ordered");
}

QJsonObject MethodAnswers::notifyOnReady(Params)
{
    return result(true);
}

QJsonObject MethodAnswers::paymentReturned(Params params)
{
    qInfo("Refund of %s: %s", qUtf8Printable(userSession(params)), qUtf8Printable(params["message"].toString()));
    return result(QJsonValue());
}

qint64 MethodAnswers::payable(Params params) const
{
    // What the accounts hold, in hundredths. A bank pays everything.
    static const QHash<QString, qint64> balances{{"loyalty", 15000}, {"GIFT_CARD", 50000}};
    const qint64 rest = orders.rest(userSession(params));
    // A system without a balance falls back to the rest. Of an order of 20000 "loyalty" can pay
    // 15000 and "SBP" the whole 20000. Payments already made have lowered the rest.
    return std::min(rest, balances.value(params["paymentSystemKey"].toString(), rest));
}

// Tells how much the system could pay and stores nothing; holdPayment() works the limit out again.
// "SBP" also gets the picture of a payment code, the others null.
QJsonObject MethodAnswers::holdAuth(Params params)
{
    const QJsonValue paymentSystem = params["paymentSystemKey"];
    const QJsonValue code = paymentSystem == "SBP" ? QJsonObject{{"Data", imageData("payment-code")}} : QJsonValue();
    const qint64 sum = payable(params);
    return result(QJsonObject{{"additionalInfo", code},
                              {"extPaymentValidate", QJsonValue()},
                              {"maxSum", sum},
                              {"paymentSystemKey", paymentSystem},
                              {"points", sum / 100},
                              {"pointsEquiv", sum / 100}});
}

QJsonObject MethodAnswers::holdPayment(Params params)
{
    const qint64 wanted = params["paymentSum"].toInt();
    const qint64 sum = std::min(wanted, payable(params));
    // Asking for more than the account holds is cut down, asking for more than the order costs is
    // refused. With a rest of 20000, a wish for 20000 from "loyalty" is approved at 15000 and
    // leaves 5000 for another system, while 20001 fails. Zero, a negative sum, a fraction of a
    // hundredth and an order already paid end here as well.
    if (sum <= 0 || wanted > orders.rest(userSession(params)))
        return refusal(1, "Not what the order costs");
    const QString paymentSystem = params["paymentSystemKey"].toString();
    orders.addPayment(userSession(params), paymentSystem, sum);
    const bool hasReceipt = paymentSystem == "SBP" && !paymentReceipt.isEmpty();
    // A new random number for each payment, which is not kept.
    const QString reference = QString::number(QRandomGenerator::global()->bounded(1000000000));
    return result(QJsonObject{{"approvedSum", sum},
                              {"paymentSystemKey", paymentSystem},
                              {"receipt", hasReceipt ? paymentReceipt : QJsonValue()},
                              {"transactionData", QJsonObject{{"RRN", reference}}}});
}

QJsonObject MethodAnswers::cancelPayment(Params params)
{
    // Takes back the whole amount under this key, even if it came in several holds. Without such a
    // payment nothing changes and the answer is the same.
    orders.cancelPayments(userSession(params), params["paymentSystemKey"].toString());
    return done();
}

QJsonObject MethodAnswers::loyaltyCheck(Params params)
{
    const QString identifier = params["identifier"].toString();
    // An identifier with this ending is unknown until loyaltyRegister() has noted it. Any other
    // has an account from the start.
    if (identifier.endsWith(unknownPhoneEnd) && !m_newGuests.contains(identifier))
        return refusal(2201, "User not found");
    return result(QJsonObject{{"authRequiresVerification", params["identifierType"] == "PHONE"}});
}

QJsonObject MethodAnswers::loyaltyIdentify(Params params)
{
    // The sum stored for the order stays as it is until the basket is submitted again.
    orders.setDiscount(userSession(params), discountPercent);
    // A copy, so that the provider and the verified mark of this call do not stay in the guest
    // that all identifiers share.
    QJsonObject account = guest;
    account["loyaltyProvider"] = loyaltyProvider;
    // Phones begin with "+" by the check in answer(), so this can only be false for another kind
    // of identifier.
    account["verified"] = !params["identifier"].toString().startsWith(unverifiedCardStart);
    return result(account);
}

QJsonObject MethodAnswers::loyaltyRequestCode(Params)
{
    return result(QJsonObject{{"codeType", "sms"}});
}

QJsonObject MethodAnswers::loyaltyVerifyCode(Params params)
{
    // Compares and stores nothing: neither the order nor the guest remembers that the code was
    // right.
    return params["verificationCode"] == verificationCode ? done() : refusal(2302, "Incorrect validation code");
}

QJsonObject MethodAnswers::loyaltyRegister(Params params)
{
    // From now on loyaltyCheck() finds this identifier. Noting it twice does no harm, as the list
    // is only searched.
    m_newGuests.append(params["identifier"].toString());
    return done();
}

QJsonObject MethodAnswers::loyaltyLogout(Params params)
{
    orders.setDiscount(userSession(params), 0);
    // An empty choice drops the guest's offers, but chooseOffers() spares a gift from a coupon.
    orders.chooseOffers(userSession(params), {});
    return done();
}

QJsonObject MethodAnswers::addCoupon(Params params)
{
    // Makes "gift" and "GIFT" the same coupon.
    const QString coupon = params["value"].toString().toUpper();
    if (coupon == expiredCoupon)
        return refusal(1, "The coupon has expired");
    if (coupon == giftCoupon)
        return presentGift(userSession(params));
    // Any other text counts as a discount coupon. The percentage is set, not added, so a guest
    // with an account who enters a coupon still gets 10 and not 20.
    orders.setDiscount(userSession(params), discountPercent);
    const QJsonObject thanks{{"Operation", "Display"},
                             {"Type", "Popup"},
                             {"DataType", "Text"},
                             {"Data", QStringLiteral("Your order costs %1 % less").arg(discountPercent)}};
    return result(QJsonObject{{"additionalInfo", QJsonArray{thanks}}});
}

QJsonObject MethodAnswers::presentGift(const QString &userSession)
{
    const QString gift = QStringLiteral("donut");
    // Only notes the gift. Its line joins the basket with the next SubmitBasket, although the
    // popup speaks of it already.
    orders.addGift(userSession, gift);
    const QJsonObject popup{{"Operation", "Display"},     {"Type", "AwardProductPopup"},
                            {"DataType", "Product"},      {"Data", gift},
                            {"Header", "A gift for you"}, {"Footer", "It is in your basket"}};
    return result(QJsonObject{{"additionalInfo", QJsonArray{popup}}});
}

QJsonObject MethodAnswers::selectOffers(Params params)
{
    // The kiosk sends only ids. The goods and prices come from the guest's own offers, so a price
    // in the request would have no effect.
    const QJsonValue offered = guest["specialOffers"].toObject()["offerGroups"];
    QList<QJsonObject> chosen;
    const QJsonArray groups = params["selectedOffers"].toArray();
    for (const QJsonValue &group : groups) {
        // An unknown group gives an undefined list, in which find() meets no offer, so its ids are
        // passed over without an error.
        const QJsonValue offers = find(offered, "id", group["id"])["offers"];
        const QJsonArray ids = group["offers"].toArray();
        for (const QJsonValue &id : ids) {
            const QJsonObject offer = find(offers, "id", id);
            if (!offer.isEmpty())
                chosen.append(offer);
        }
    }
    // Replaces the earlier choice even when nothing was found, so an empty selection takes the
    // offers back.
    orders.chooseOffers(userSession(params), chosen);
    return done();
}
