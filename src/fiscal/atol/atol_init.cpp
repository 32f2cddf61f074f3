/*
 * Opens the library's handle to the registrar, refuses a device whose settings do not fit, and
 * reads what the rest of the engine goes by. `init()` turns the outcome of `openDevice()` into one
 * callback. On the way the serial number and the organization land in `m_deviceInfo`, which
 * `extractLastReceipt()` merges into a receipt's data. The platform and the format version decide
 * on marking support, and the line length limits the width of printed pictures.
 */
#include "atol.h"

namespace veskfp
{

void Atol::init()
{
    if (openDevice())
        initSuccess();
    else
        initFailed();
}

// Fails only when the handle does not open or the settings are refused. The queries after that
// have no say in the result.
bool Atol::openDevice()
{
    // A repeated call stops here and keeps what was read before, so changed device settings are
    // noticed only after the handle has been closed.
    if (m_library.isOpened()) {
        qCInfo(VeskAtolLogCat, "Handle already opened");
        return true;
    }
    m_deviceInfo.clear();
    m_library.run(FptrLibrary::Open);
    if (!m_library.isOpened()) {
        qCCritical(VeskAtolLogCat, "Failed to open libfptr handle");
        return false;
    }
    getModelInfo();
    if (!validateDeviceSettings()) {
        qCCritical(VeskAtolLogCat, "Failed to validate device settings");
        // With the handle left open, the next `init()` would return early above and report success
        // without any validation.
        m_library.run(FptrLibrary::Close);
        return false;
    }
    queryDevice(fptr::SerialNumberQuery);
    m_deviceInfo.insert(QStringLiteral("KKTNum"), m_library.readStr(fptr::SerialNumber));
    queryStorage(fptr::RegistrationQuery);
    m_deviceInfo.insert(QStringLiteral("Organization"), m_library.readStr(fptr::OrganizationTag));
    getPlatformFlag();
    getFFD();
    setManualClicheMode(true);
    getDeviceParams();
    return true;
}

// Serves the log alone; a refused query does not stop the opening.
void Atol::getModelInfo()
{
    if (queryDevice(fptr::ModelQuery))
        qCInfo(VeskAtolLogCat, "Model name: %s, firmware version: %s",
               qUtf8Printable(m_library.readStr(fptr::ModelName)),
               qUtf8Printable(m_library.readStr(fptr::FirmwareVersion)));
    else
        qCCritical(VeskAtolLogCat, "Failed to get model info: %s", qUtf8Printable(lastError()));
}

// Both settings are read before the verdict, so one attempt logs everything that is missing. If 50
// reads 0 and 292 reads 1, there is one warning and the device is refused. `skipDefaultSNOCheck`
// skips the check of 292 too.
bool Atol::validateDeviceSettings()
{
    if (m_settings.skipDefaultSNOCheck) {
        qCWarning(VeskAtolLogCat, "Skipping device settings validation");
        return true;
    }
    qCInfo(VeskAtolLogCat, "Getting device settings");
    const bool hasDefaultSno = readSettingInt(50);
    if (!hasDefaultSno)
        qCWarning(VeskAtolLogCat, "Invalid value for device setting 50 (default SNO is not set)");
    const bool usesTemplates = readSettingInt(292);
    if (!usesTemplates)
        qCWarning(VeskAtolLogCat, "Invalid value for device setting 292 (use loadable templates is not set)");
    if (!hasDefaultSno || !usesTemplates)
        return false;
    qCInfo(VeskAtolLogCat, "Device settings OK");
    return true;
}

void Atol::getPlatformFlag()
{
    qCDebug(VeskAtolLogCat, "Atol::getPlatformFlag");
    m_library.run(FptrLibrary::ReadModelFlags);
    m_platform5 = m_library.readBool(fptr::Platform5);
    if (m_platform5)
        qCInfo(VeskAtolLogCat, "Platform version is 5.X");
    else
        qCWarning(VeskAtolLogCat, "Old platform version detected");
}

// No version is refused here. One that is not in the list is logged and kept: 130 would count as
// unhandled, yet pass the `>= 120` test in `getMarkingSupportLevel()`.
void Atol::getFFD()
{
    static const QMap<int, const char *> versions = {{100, "1.0"}, {105, "1.05"}, {110, "1.1"}, {120, "1.2"}};

    qCDebug(VeskAtolLogCat, "Atol::getFFD");
    queryStorage(fptr::FormatQuery);
    m_ffdVersion = m_library.readInt(fptr::FormatVersion);
    if (versions.contains(m_ffdVersion))
        qCInfo(VeskAtolLogCat, "FFD version is %s", versions[m_ffdVersion]);
    else if (m_ffdVersion == 0)
        qCWarning(VeskAtolLogCat, "Got unknown FFD version");
    else
        qCWarning(VeskAtolLogCat, "Got unhandled FFD version (%i)", m_ffdVersion);
}

// The order's number follows the fiscal part of a receipt, so the device must leave the cliche to us.
void Atol::setManualClicheMode(bool manual)
{
    qCDebug(VeskAtolLogCat, "Atol::setManualClicheMode");
    for (const int number : {62, 69}) {
        // Anything but 0 counts as on, and a device that is already in the wanted mode gets no
        // write.
        if (bool(readSettingInt(number)) == manual)
            continue;
        m_library.setInt(fptr::SettingNumber, number);
        m_library.setInt(fptr::SettingValue, manual);
        m_library.run(FptrLibrary::WriteDeviceSetting);
    }
}

void Atol::getDeviceParams()
{
    // A reference, so the device's answer replaces the configured length for good. A refused query
    // or an answer of 0 leaves the configured one, since pictures could not be scaled to a width
    // of 0.
    int &lineLength = m_settings.deviceLineLengthPx;
    if (!queryDevice(fptr::StatusQuery))
        qCWarning(VeskAtolLogCat, "Failed to request receipt line length in pixels.Using default value (%d)",
                  lineLength);
    else if (const int told = m_library.readInt(fptr::LineLengthPx))
        lineLength = told;
    else
        qCWarning(VeskAtolLogCat, "Got value 0 for receipt line length in pixels.Using default value (%d)", lineLength);
}

unsigned Atol::readSettingInt(int number) const
{
    m_library.setInt(fptr::SettingNumber, number);
    m_library.run(FptrLibrary::ReadDeviceSetting);
    return m_library.readInt(fptr::SettingValue);
}

} // namespace veskfp
