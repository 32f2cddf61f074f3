/*
 * Plays a fiscal registrar behind a driver whose inputs and results are named properties. Setters
 * fill the property map, call() runs one named method against the Registrar, and getters read the
 * result code and whatever else the method left in the map. Connect must succeed before the other
 * methods reach the device. A receipt opens with its first FNOperation, takes further lines of the
 * same kind, and ends with FNCloseCheckEx; a marked line must be followed by its parts before the
 * receipt can go on.
 */
#include "classic_interface.h"

#include "registrar.h"

#include <QRegularExpression>

#include <stdexcept>

#ifdef RR_ELECTRO
using kkt_driver::classic_interface;
// Names the registrar that Library attaches to, so the two builds differ in nothing else but the
// namespace.
static const char deviceType[] = "RRElectro";
#else
static const char deviceType[] = "Shtrikh";
#endif

/// Inputs and results are properties that keep their values from call to call.
class classic_interface::Library
{
public:
    QVariantMap properties;

    QVariant result(const char *property) const
    {
        // A reading set on the device hides the property of the same name from the getters. The
        // methods below look at the properties themselves and are not affected.
        return m_device.readings.value(property, properties.value(property));
    }

    int call(const QByteArray &method)
    {
        // The device is told of the call before the connection is checked, so it also learns of
        // calls that then fail for want of one.
        const Registrar::Fault fault = m_device.begin({method, properties});
        if (fault == Registrar::Fault::Exception)
            throw std::runtime_error("The library has broken");
        // Connect is exempt since it is what sets "Connected". For the others a missing connection
        // means that act() does not run.
        const bool reachable = method == "Connect" || properties["Connected"].toBool();
        const bool success = reachable && m_device.perform(fault, [&] { return act(method); });
        // A connection that was lost stays so until it is opened again.
        if (!m_device.plugged)
            properties["Connected"] = false;
        // Chosen after "Connected" has been brought up to date, so that a call during which the
        // device goes away gives -1 and not 1.
        const int code = success ? 0 : properties["Connected"].toBool() ? 1 : -1;
        properties["ResultCode"] = code;
        properties["ResultCodeDescription"] = code == 0 ? "No error" : code > 0 ? "Refused" : "No connection";
        return code;
    }

private:
    bool act(const QByteArray &method)
    {
        const QString text = properties.value("StringForPrinting").toString();
        const QString code = properties.value("BarCode").toString();
        // Each method that the header declares needs an entry here: a name that is not found
        // yields an empty function, and calling that throws std::bad_function_call.
        const QMap<QByteArray, std::function<bool()>> actions = {
            {"Connect", [&] { return connect(); }},
            {"GetECRStatus", [&] { return readStatus(); }},
            {"SysAdminCancelCheck", [&] { return m_owed.clear(), m_device.cancelDocument(); }},
            {"ContinuePrint", [&] { return m_device.continuePrint(); }},
            {"WaitForPrinting", [&] { return !m_device.printPending; }},
            {"FNOpenSession", [&] { return m_device.openShift(); }},
            {"FNCloseSession", [&] { return m_device.closeShift(); }},
            {"PrintReportWithoutCleaning", [&] { return !m_device.documentOpen() && m_device.print("[X report]"); }},
            {"PrintString", [&] { return m_device.print(text); }},
            {"PrintWideString", [&] { return m_device.print(text); }},
            {"FeedDocument", [&] { return m_device.print("[feed]"); }},
            {"CutCheck", [&] { return !m_device.documentOpen() && m_device.print("[cut]"); }},
            {"PrintBarCode", [&] { return m_device.print("[EAN-13 " + code + "]"); }},
            {"LoadAndPrint2DBarcode", [&] { return m_device.print("[QR " + code + "]"); }},
            {"FNOperation", [&] { return registerLine(); }},
            {"FNSendItemBarcode", [&] { return !code.isEmpty() && takeOwed("code"); }},
            {"FNSendTagOperation",
             [&] { return properties["TagType"] == 7 && takeOwed(properties["TagNumber"].toString()); }},
            {"SetDeviceFunction", [&] { return setFunction(); }},
            {"FNCloseCheckEx", [&] { return closeReceipt(); }},
            {"FNGetDocumentAsString", [&] { return readDocument(); }},
        };
        return actions[method]();
    }

    bool connect()
    {
        // The \1 demands the same digits in both timeouts: 100 and 100 match, 100 and 200 do not.
        static const QRegularExpression form(
            R"(^serial://\w+\?timeout=(\d*)&byte_timeout=\1&protocol=v0&baudrate=115200$)");
        // The password has to be set, but its value is not compared. A failed attempt also ends a
        // connection that was open.
        properties["Connected"]
            = properties["Password"].isValid() && form.match(properties["ConnectionURI"].toString()).hasMatch();
        return properties["Connected"].toBool();
    }

    bool readStatus()
    {
        // Indexed by the number of the shift state, so the order must follow that enumeration. An
        // open document hides the shift behind mode 8.
        static const int shiftModes[] = {4, 2, 3};
        properties["ECRMode"] = m_device.documentOpen() ? 8 : shiftModes[int(m_device.shift)];
        properties["ECRAdvancedMode"] = !m_device.hasPaper ? 1 : m_device.printPending ? 3 : 0;
        properties["ECRFlags"] = 0x292;
        // The kiosk takes true for an empty roll.
        properties["ReceiptRibbonIsPresent"] = properties["ReceiptRibbonOpticalSensor"] = !m_device.hasPaper;
        return true;
    }

    bool registerLine()
    {
        if (!isLineComplete())
            return false;
        const auto kind = properties["CheckType"] == 2 ? Registrar::Kind::Return : Registrar::Kind::Sale;
        // The first line decides the kind of the receipt. Parts still owed from an earlier receipt
        // are dropped here, or they would block the new one.
        if (!m_device.openReceipt) {
            m_owed.clear();
            if (!m_device.beginReceipt(kind, false))
                return false;
        }
        const qint64 price = properties.value("Price").toLongLong();
        const double quantity = properties.value("Quantity").toDouble();
        // The quantity counts in thousandths and half a unit rounds up: 333 * 0.5 is 333 * 500 +
        // 500 = 167000, which gives 167.
        const qint64 sum = (price * qRound64(quantity * 1000) + 500) / 1000;
        if (!m_owed.isEmpty() || m_device.openReceipt->kind != kind
            || !m_device.addLine({properties.value("StringForPrinting").toString(), price, quantity, sum, properties}))
            return false;
        // Set after the line is accepted. Until these five have arrived in this order, both the
        // next line and the closing are refused.
        if (properties["MCOSUSign"].toBool())
            m_owed = QStringList{"code", "1262", "1263", "1264", "1265"};
        return true;
    }

    bool isLineComplete() const
    {
        const auto number = [this](const char *property) { return properties.value(property).toInt(); };
        const int checkType = number("CheckType");
        // A sale has status 1 and a return 3, plus one if sold by measure, so a measured return
        // needs 4. An unmarked line needs 0, which the caller must set again after a marked one
        // because properties persist.
        const int status = (checkType == 2 ? 3 : 1) + int(number("MeasureUnit") > 0);
        return (checkType == 1 || checkType == 2) && number("Department") == 1 && !number("Summ1Enabled")
            && !number("TaxValueEnabled") && number("Tax1") >= 0 && number("Tax1") <= 12
            && number("PaymentTypeSign") == 4 && number("ItemStatus") == (number("MCOSUSign") ? status : 0);
    }

    /// The parts of a marking code follow its line, each in its turn.
    bool takeOwed(const QString &part)
    {
        if (!m_device.openReceipt || m_owed.value(0) != part)
            return false;
        m_owed.removeFirst();
        return true;
    }

    bool setFunction()
    {
        m_device.deviceSettings[properties.value("DeviceFunctionNumber").toInt()]
            = properties.value("ValueOfFunctionInteger").toInt();
        return true;
    }

    bool closeReceipt()
    {
        if (!m_device.openReceipt || !m_owed.isEmpty())
            return false;
        // Function 0, written through SetDeviceFunction, makes the receipt electronic. It has to
        // be set before closing and stays in force for later receipts until it is written again.
        m_device.openReceipt->electronic = m_device.deviceSettings.value(0);
        // Starts from zero so that a second attempt after a refused closing does not count the
        // payments twice. The sixteen inputs persist between receipts, so the caller must zero
        // those it does not use.
        m_device.openReceipt->paid = 0;
        for (int i = 1; i <= 16; ++i)
            m_device.openReceipt->paid += properties.value("Summ" + QString::number(i)).toLongLong();
        return m_device.closeReceipt();
    }

    bool readDocument()
    {
        properties["DocumentNumber"] = m_device.storage.size();
        // This is also the input of the print methods: the text must be set anew before the next
        // PrintString.
        properties["StringForPrinting"] = "Document " + QString::number(m_device.storage.size());
        return true;
    }

    Registrar &m_device = Registrar::of(deviceType);
    QStringList m_owed; ///< what must follow the last line
};

classic_interface::classic_interface()
    : m_library(std::make_unique<Library>())
{
}

// Defined here because unique_ptr needs the complete Library to delete it, and the header merely
// declares that class.
classic_interface::~classic_interface() = default;

int classic_interface::call(const char *method)
{
    return m_library->call(method);
}

void classic_interface::set(const char *property, double value)
{
    m_library->properties[property] = value;
}

void classic_interface::set(const char *property, const std::string &value)
{
    m_library->properties[property] = QString::fromStdString(value);
}

double classic_interface::number(const char *property) const
{
    // A property that was not set, or that holds no number, reads as 0.
    return m_library->result(property).toDouble();
}

std::string classic_interface::text(const char *property) const
{
    return m_library->result(property).toString().toStdString();
}
