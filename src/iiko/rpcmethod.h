#pragma once

#include <QHash>
#include <QJsonValue>
#include <QList>
#include <QLoggingCategory>
#include <QMap>
#include <QMetaType>
#include <QString>
#include <QVector>

Q_DECLARE_LOGGING_CATEGORY(RpcMethodLogCat)

/// How a method of the back office is used.
struct ReqData {
    /// The back office sends it to the kiosk.
    bool inbound = false;
    /// Nobody answers it.
    bool notification = false;
    bool hasParams = false;
    bool hasResult = false;
    /// Numbers of methods and `RpcMethod::Events`.
    QVector<quint8> groups = {};
};

/// The description of a method. One whose parts contradict each other stays empty.
class ReqType : public ReqData
{
public:
    using Types = QList<QJsonValue::Type>;

    ReqType() = default;
    ReqType(const QString &name, const ReqData &data, const Types &types = {}, const QMap<QString, Types> &fields = {});

    QString name;
    /// Kinds that the payload may have: "params" of an inbound method, "result" of an outbound one.
    Types types;
    /// Members that the payload must have, each with its kinds.
    QMap<QString, Types> fields;
};

/// A method that the kiosk and the back office call on each other.
class RpcMethod
{
public:
    enum Val : quint8 {
        None,
        GenerateTempCode,
        Register,
        Authorize,
        GetDirectory,
        GetImageById,
        GetTheme,
        Finalize,
        RemainingAmountsChanged,
        AddMessage,
        CafeSessionChanged,
        MenuChanged,
        ThemeChanged,
        ReturnPayment,
        PaymentReturned,
        BlockTerminal,
        UnblockTerminal,
        ReopenShift,
        LoyaltyIdentify,
        LoyaltyCheck,
        LoyaltyRequestCode,
        LoyaltyVerifyCode,
        LoyaltyRegister,
        LoyaltyLogout,
        HoldPayment,
        HoldAuth,
        CancelPayment,
        SubmitBasket,
        NotifyOnReady,
        AddPayment,
        GetDish,
        AddCoupon,
        ResendOrder,
        SelectOffers
    };

    /// What ends waiting requests: the guest's visit, the connection, the successful authorisation. Beside these, the
    /// number of a method is a group of those that a new request of that method replaces.
    enum Events : quint8 { UserSession = 155, Connection = 156, Authorization = 157 };

    static const QHash<Val, ReqType> methods;

    RpcMethod(Val val = None)
        : m_val(val)
    {
    }
    /// The method of that wire name, `None` when there is none.
    static RpcMethod fromName(const QString &name);

    Val val() const { return m_val; }
    ReqType type() const { return methods.value(m_val); }
    bool isInbound() const { return type().inbound; }
    bool isNotification() const { return type().notification; }
    bool hasParams() const { return type().hasParams; }
    bool hasResult() const { return type().hasResult; }
    bool isInGroup(quint8 group) const { return type().groups.contains(group); }
    /// The answer is a whole menu, theme or picture: it would fill the log, and a slow line for a while.
    bool isBulky() const { return m_val == GetDirectory || m_val == GetImageById || m_val == GetTheme; }
    /// The wire name.
    QString method() const { return type().name; }
    QString toString() const { return QString::number(m_val); }

private:
    Val m_val;
};

Q_DECLARE_METATYPE(RpcMethod::Val)
