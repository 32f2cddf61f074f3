#include "commands.h"

#include "backofficeserver.h"

#include <QJsonArray>

using Treatment = BackOfficeServer::Treatment;

static bool treat(BackOfficeServer &server, const QString &method, const Treatment &treatment)
{
    const bool isKnown = MethodAnswers::methods().contains(method);
    if (isKnown)
        server.treat(method, treatment);
    return isKnown;
}

static bool drop(BackOfficeServer &server, const QString &method)
{
    if (!method.isEmpty())
        return treat(server, method, {.losesLink = true});
    server.dropLink();
    return true;
}

static bool call(BackOfficeServer &server, const QString &method, const QJsonValue &params = QJsonValue::Undefined)
{
    server.call(method, params);
    return true;
}

static bool changeMenu(BackOfficeServer &server, const QString &file)
{
    return (file.isEmpty() || server.answers.menu.load(file)) && call(server, "MenuChanged");
}

/// The first language is the kiosk's default, and quelm's own texts are Russian in any case.
static void setLayout(QJsonObject &theme, const QString &layout)
{
    theme["layout"] = layout;
    QJsonObject languages = theme["language"].toObject();
    if (!languages.contains("ru"))
        return;
    QJsonObject russian = languages["ru"].toObject();
    russian["order"] = layout == "quelm" ? -1 : 1;
    languages["ru"] = russian;
    theme["language"] = languages;
}

static bool changeTheme(BackOfficeServer &server, const QString &layout)
{
    if (!layout.isEmpty())
        setLayout(server.answers.theme, layout);
    return call(server, "ThemeChanged");
}

static bool changeShift(BackOfficeServer &server, const QString &state)
{
    if (state != "opening" && state != "closing")
        return false;
    server.answers.isShiftOpen = state == "opening";
    return call(server, "CafeSessionChanged", QJsonObject{{"state", state}});
}

static bool changeStopList(BackOfficeServer &server, const QString &product, const QString &allowed)
{
    const bool isAllowed = allowed == "yes";
    return (isAllowed || allowed == "no") && server.answers.menu.setAllowedForSale(product, isAllowed)
        && call(server, "RemainingAmountsChanged",
                QJsonArray{QJsonObject{{"Id", product}, {"AllowedForSale", isAllowed}}});
}

static bool returnPayment(BackOfficeServer &server, const QString &code, const QString &userSession)
{
    const QString order = userSession.isEmpty() ? server.answers.orders.lastPlaced() : userSession;
    return !code.isEmpty() && !order.isEmpty()
        && call(server, "ReturnPayment", QJsonObject{{"code", code}, {"userSession", order}});
}

Commands::Commands(BackOfficeServer &server)
    : m_commands{
        {"delay METHOD MILLISECONDS", "answer a method late",
         [&server](auto &words) {
             const int delay = words.value(1).toInt();
             return delay > 0 && treat(server, words.value(0), {.delay = delay});
         }},
        {"refuse METHOD [CODE [TEXT]]", "answer a method with an error",
         [&server](auto &words) {
             bool isNumber = false;
             const int code = words.value(1, QStringLiteral("1")).toInt(&isNumber);
             return isNumber
                 && treat(server, words.value(0), {.refusal = MethodAnswers::refusal(code, words.mid(2).join(' '))});
         }},
        {"ignore METHOD", "do not answer a method",
         [&server](auto &words) { return treat(server, words.value(0), {.isIgnored = true}); }},
        {"answer METHOD", "answer a method as usual again",
         [&server](auto &words) { return treat(server, words.value(0), {}); }},
        {"drop [METHOD]", "lose the link now, or before the next answer to a method",
         [&server](auto &words) { return drop(server, words.value(0)); }},
        {"qrTime MILLISECONDS", "let guests take that long to pay by QR code",
         [&server](auto &words) { return (server.qrPaymentTime = words.value(0).toInt()) > 0; }},
        {"MenuChanged [FILE]", "have the menu fetched again, or the one in a file",
         [&server](auto &words) { return changeMenu(server, words.join(' ')); }},
        {"ThemeChanged [LAYOUT]", "have the theme fetched again, with another layout",
         [&server](auto &words) { return changeTheme(server, words.value(0)); }},
        {"RemainingAmountsChanged PRODUCT yes|no", "allow or stop the sale of a product",
         [&server](auto &words) { return changeStopList(server, words.value(0), words.value(1)); }},
        {"CafeSessionChanged opening|closing", "open or close the shift",
         [&server](auto &words) { return changeShift(server, words.value(0)); }},
        {"ReopenShift", "have the kiosk close its shift and open a new one",
         [&server](auto &) { return call(server, "ReopenShift"); }},
        {"ReturnPayment CODE [USERSESSION]", "refund the last order, or another one",
         [&server](auto &words) { return returnPayment(server, words.value(0), words.value(1)); }},
        {"BlockTerminal", "take the kiosk out of service", [&server](auto &) { return call(server, "BlockTerminal"); }},
        {"UnblockTerminal", "put the kiosk back into service",
         [&server](auto &) { return call(server, "UnblockTerminal"); }},
    }
{
}

QString Commands::help() const
{
    QString text;
    for (const Command &command : m_commands)
        text += QStringLiteral("  %1  %2\n").arg(command.usage, -40).arg(command.description);
    QStringList methods = MethodAnswers::methods();
    methods.sort(Qt::CaseInsensitive);
    return text + "\nMETHOD is one of " + methods.join(", ") + ".";
}

bool Commands::run(const QString &line) const
{
    QStringList words = line.split(' ', Qt::SkipEmptyParts);
    const QString name = words.isEmpty() ? QString() : words.takeFirst();
    for (const Command &command : m_commands) {
        if (QString(command.usage).section(' ', 0, 0) == name)
            return command.run(words);
    }
    return false;
}
