/*
 * Describes each ATOL setting once, in a table that ties its name to the AtolSettings member
 * holding it. The device classes draw their argument descriptors from the table through
 * arguments() or allArguments(), and read() uses the same names to find the member for each value.
 * A name outside the table ends the program, so the lists and the table have to change together.
 */
#include "atolsettings.h"

#include <variant>

namespace veskfp
{

namespace
{

// The kind of member pointer also decides the argument's type, so the type is not written down
// twice.
struct Setting {
    const char *name;
    std::variant<bool AtolSettings::*, int AtolSettings::*, QString AtolSettings::*> member;
    const char *description;
    bool mandatory = false;

    Argument argument() const
    {
        // Indexed by the variant's alternative, so the order has to follow that of member: kktPort
        // points to a QString, index 2, and gets QMetaType::QString.
        static constexpr int types[] = {QMetaType::Bool, QMetaType::Int, QMetaType::QString};
        const int type = types[member.index()];
        return {QLatin1String(name), type, QLatin1String(description), mandatory,
                type == QMetaType::Bool ? QVariant(false) : QVariant()};
    }
};

// Built by the compiler: the device classes' lists are made from it before main().
constexpr Setting settings[] = {
    {"orderNumInsideReceipt", &AtolSettings::orderNumInsideReceipt, "If order number is in a receipt"},
    {"orderNumAsText", &AtolSettings::orderNumAsText, "Making order number text instead of picture"},
    {"printDataInNonFiscalDoc", &AtolSettings::printDataInNonFiscalDoc,
     "Print order num and additional data in non-fiscal document"},
    {"printMissingReports", &AtolSettings::printMissingReports,
     "Print unprinted end of shift reports after closing shift"},
    {"noVAT", &AtolSettings::noVAT, "Use default value-added tax rate"},
    {"kktIP", &AtolSettings::kktIP, "Connect by this IP (USB if empty)"},
    {"kktPort", &AtolSettings::kktPort, "Connect by this port (if IP is present)"},
    {"kktUSB", &AtolSettings::kktUSB, "Connect by this USB port"},
    {"defaultReceiptReceiver", &AtolSettings::defaultReceiptReceiver,
     "Email or phone number that will be used to receive an electronic receipt", true},
    {"skipDefaultSNOCheck", &AtolSettings::skipDefaultSNOCheck, "Skip default SNO check"},
    {"defaultQrScale", &AtolSettings::defaultQrScale, "Default QR code scale"},
    {"deviceLineLengthPx", &AtolSettings::deviceLineLengthPx, "Default receipt line length in pixels"},
    {"cashierName", &AtolSettings::cashierName, "Default cashier name"},
    {"cashierINN", &AtolSettings::cashierINN, "Default cashier INN"},
};

// The reference points into the static table and stays valid. qFatal() does not return, hence no
// return after it.
const Setting &settingNamed(const QString &name)
{
    for (const Setting &setting : settings) {
        if (name == QLatin1String(setting.name))
            return setting;
    }
    qFatal("AtolSettings: There is no setting %s", qUtf8Printable(name));
}

} // namespace

QList<Argument> AtolSettings::arguments(const QStringList &names)
{
    QList<Argument> list;
    for (const QString &name : names)
        list.append(settingNamed(name).argument());
    return list;
}

QList<Argument> AtolSettings::allArguments()
{
    QList<Argument> list;
    for (const Setting &setting : settings)
        list.append(setting.argument());
    return list;
}

void AtolSettings::read(const QVariantMap &args, const QList<Argument> &list)
{
    const QVariantMap values = Argument::values(args, list);
    for (const Argument &argument : list) {
        // Generic, because std::visit() calls it with a pointer to a bool, int or QString member;
        // T is then also the type that the value is converted to.
        const auto take = [&]<class T>(T AtolSettings::*member) { this->*member = values[argument.name].value<T>(); };
        // A setting without a value keeps what the member held, such as the initial 576 of
        // deviceLineLengthPx.
        if (values.contains(argument.name))
            std::visit(take, settingNamed(argument.name).member);
    }
}

} // namespace veskfp
