/*
 * Writes the link's messages to a debug log with secret values replaced. `logPacket` parses the
 * text, lets `withoutSecrets` hide members by their key, and treats a bare text result by its
 * method, as it has no telling key.
 */
#include "packetlog.h"

#include <QJsonDocument>
#include <QVariantMap>

// The threshold keeps debug messages off until a logging rule turns them on, and `logPacket` then
// returns at once.
Q_LOGGING_CATEGORY(IikoConnectorPacketLogCat, "zet.iikoconnector.packet", QtInfoMsg)

static const QString hidden = QStringLiteral("hidden");

// Walks lists and maps to any depth and returns a changed copy, so the caller can compare it with
// the original. Plain values come back as they are.
static QVariant withoutSecrets(const QVariant &value)
{
    static const QStringList secrets{"barcode", // of a scan that may be a card
                                     "code",
                                     "customerEmail",
                                     "customerPhone",
                                     "extPaymentId",
                                     "extPaymentPass",
                                     "extPaymentValidate",
                                     "finalScreenImageData",
                                     "identifier",
                                     "lockCode",
                                     "notifyId",
                                     "verificationCode",
                                     "wallet",
                                     "walletId",
                                     "zetId"};

    if (value.userType() == QMetaType::QVariantList) {
        QVariantList list = value.toList();
        for (QVariant &element : list)
            element = withoutSecrets(element);
        return list;
    }
    if (value.userType() == QMetaType::QVariantMap) {
        QVariantMap map = value.toMap();
        // "value" is too common a key to hide everywhere: in {"type":"coupon","value":"A1"} it is
        // replaced, beside another type it stays.
        const bool isCoupon = map.value(QStringLiteral("type")) == QLatin1String("coupon");
        for (auto member = map.begin(); member != map.end(); ++member) {
            if (secrets.contains(member.key()) || (isCoupon && member.key() == QLatin1String("value")))
                *member = hidden;
            else if (member.key() != QLatin1String("error")) // its "code" is a number that everyone may see
                *member = withoutSecrets(*member);
        }
        return map;
    }
    return value;
}

void logPacket(const QString &message, RpcMethod method)
{
    if (!IikoConnectorPacketLogCat().isDebugEnabled())
        return;

    const QVariant content = QJsonDocument::fromJson(message.toUtf8()).toVariant();
    QVariant shown = withoutSecrets(content);
    // `None` is the default for callers that name no method, so a text result is hidden then, too.
    const bool mayBeSecret = method.val() == RpcMethod::None || method.val() == RpcMethod::Register
        || method.val() == RpcMethod::GenerateTempCode;
    QVariantMap members = shown.toMap();
    if (mayBeSecret && members.value(QStringLiteral("result")).userType() == QMetaType::QString) {
        members.insert(QStringLiteral("result"), hidden);
        shown = members;
    }
    // An unchanged message is logged exactly as it was passed in; a changed one is serialised
    // anew, so its spacing and key order may differ.
    qCDebug(IikoConnectorPacketLogCat, "%s",
            shown == content ? qUtf8Printable(message)
                             : QJsonDocument::fromVariant(shown).toJson(QJsonDocument::Compact).constData());
}
