/*
 * Wraps the C driver library libfptr10.so, which is loaded at run time, so that a failure to load
 * becomes an error text in m_loadError. One object holds one driver handle, shared by the setters,
 * commands and readers. A command takes only the handle: its parameters have to be set before
 * run(), and its results are read from the handle afterwards. Without a handle run() returns
 * false, setters do nothing and readers return zero, empty or invalid values.
 */
#include "fptrlibrary.h"

#include <QLibrary>

#include <map>
#include <vector>

namespace veskfp
{

// A Command needs a row here to be usable: run() looks it up with at(), which throws for one that
// is absent. Loading fails as a whole when one of these symbols cannot be resolved.
static const std::pair<FptrLibrary::Command, const char *> commandNames[] = {
    {FptrLibrary::ApplySingleSettings, "libfptr_apply_single_settings"},
    {FptrLibrary::Open, "libfptr_open"},
    {FptrLibrary::Close, "libfptr_close"},
    {FptrLibrary::OperatorLogin, "libfptr_operator_login"},
    {FptrLibrary::QueryData, "libfptr_query_data"},
    {FptrLibrary::FnQueryData, "libfptr_fn_query_data"},
    {FptrLibrary::ReadModelFlags, "libfptr_read_model_flags"},
    {FptrLibrary::ReadDeviceSetting, "libfptr_read_device_setting"},
    {FptrLibrary::WriteDeviceSetting, "libfptr_write_device_setting"},
    {FptrLibrary::OpenShift, "libfptr_open_shift"},
    {FptrLibrary::Report, "libfptr_report"},
    {FptrLibrary::ProcessJson, "libfptr_process_json"},
    {FptrLibrary::OpenReceipt, "libfptr_open_receipt"},
    {FptrLibrary::Registration, "libfptr_registration"},
    {FptrLibrary::Payment, "libfptr_payment"},
    {FptrLibrary::CloseReceipt, "libfptr_close_receipt"},
    {FptrLibrary::CancelReceipt, "libfptr_cancel_receipt"},
    {FptrLibrary::CheckDocumentClosed, "libfptr_check_document_closed"},
    {FptrLibrary::ContinuePrint, "libfptr_continue_print"},
    {FptrLibrary::UtilFormTlv, "libfptr_util_form_tlv"},
    {FptrLibrary::BeginNonfiscalDocument, "libfptr_begin_nonfiscal_document"},
    {FptrLibrary::EndNonfiscalDocument, "libfptr_end_nonfiscal_document"},
    {FptrLibrary::PrintText, "libfptr_print_text"},
    {FptrLibrary::PrintPixelBuffer, "libfptr_print_pixel_buffer"},
    {FptrLibrary::PrintBarcode, "libfptr_print_barcode"},
    {FptrLibrary::PrintCliche, "libfptr_print_cliche"},
    {FptrLibrary::BeginReadRecords, "libfptr_begin_read_records"},
    {FptrLibrary::ReadNextRecord, "libfptr_read_next_record"},
    {FptrLibrary::EndReadRecords, "libfptr_end_read_records"},
    {FptrLibrary::CheckMarkingCodeValidationsReady, "libfptr_check_marking_code_validations_ready"},
    {FptrLibrary::BeginMarkingCodeValidation, "libfptr_begin_marking_code_validation"},
    {FptrLibrary::GetMarkingCodeValidationStatus, "libfptr_get_marking_code_validation_status"},
    {FptrLibrary::CancelMarkingCodeValidation, "libfptr_cancel_marking_code_validation"},
    {FptrLibrary::AcceptMarkingCode, "libfptr_accept_marking_code"},
    {FptrLibrary::DeclineMarkingCode, "libfptr_decline_marking_code"},
    {FptrLibrary::ClearMarkingCodeValidationResult, "libfptr_clear_marking_code_validation_result"},
};

struct FptrLibrary::Functions {
    /// Gives the reason when something is missing.
    QString load()
    {
        // May go out of scope at the end: the destructor of QLibrary does not unload the library,
        // so the resolved pointers stay valid.
        QLibrary library(QStringLiteral("libfptr10.so"));
        // Casts the symbol to the type of the member that receives it, so the member's declaration
        // has to match the C function.
        const auto resolve = [&library]<class Function>(Function &function, const char *name) {
            function = reinterpret_cast<Function>(library.resolve(name));
            return function != nullptr;
        };
        // The chain stops at the first failure, and the later pointers stay null, as make_unique()
        // has zeroed them.
        bool complete = library.load() && resolve(create, "libfptr_create") && resolve(destroy, "libfptr_destroy")
            && resolve(isOpened, "libfptr_is_opened") && resolve(errorCode, "libfptr_error_code")
            && resolve(errorDescription, "libfptr_error_description")
            && resolve(setSingleSetting, "libfptr_set_single_setting") && resolve(setInt, "libfptr_set_param_int")
            && resolve(setBool, "libfptr_set_param_bool") && resolve(setDouble, "libfptr_set_param_double")
            && resolve(setStr, "libfptr_set_param_str") && resolve(setBytes, "libfptr_set_param_bytearray")
            && resolve(getInt, "libfptr_get_param_int") && resolve(getBool, "libfptr_get_param_bool")
            && resolve(getDouble, "libfptr_get_param_double") && resolve(getStr, "libfptr_get_param_str")
            && resolve(getBytes, "libfptr_get_param_bytearray") && resolve(getDateTime, "libfptr_get_param_datetime");
        // Once something is missing nothing more is resolved, so errorString() still tells of that
        // first failure.
        for (const auto &[command, name] : commandNames)
            complete = complete && resolve(commands[command], name);
        return complete ? QString() : library.errorString();
    }

    int (*create)(void **handle);
    void (*destroy)(void **handle);
    int (*isOpened)(void *handle);
    int (*errorCode)(void *handle);
    int (*errorDescription)(void *handle, wchar_t *buffer, int size);
    void (*setSingleSetting)(void *handle, const wchar_t *name, const wchar_t *value);
    void (*setInt)(void *handle, int id, unsigned value);
    void (*setBool)(void *handle, int id, int value);
    void (*setDouble)(void *handle, int id, double value);
    void (*setStr)(void *handle, int id, const wchar_t *value);
    void (*setBytes)(void *handle, int id, const char *value, int size);
    unsigned (*getInt)(void *handle, int id);
    int (*getBool)(void *handle, int id);
    double (*getDouble)(void *handle, int id);
    int (*getStr)(void *handle, int id, wchar_t *buffer, int size);
    int (*getBytes)(void *handle, int id, char *buffer, int size);
    void (*getDateTime)(void *handle, int id, int *year, int *month, int *day, int *hour, int *minute, int *second);
    // The command functions share one signature, which lets run() serve them all through one map.
    std::map<Command, int (*)(void *handle)> commands;
};

/// The library fills a buffer as far as it reaches and tells the full length.
template <class Element, class Read> static std::vector<Element> readWhole(Read read)
{
    // A first guess of 32 elements. A length of 40 sets cut, the buffer grows to 40 and a second
    // read fills it; a length of 5 only trims the buffer.
    std::vector<Element> buffer(32);
    // A negative result counts as length 0 and gives an empty buffer.
    const int length = std::max(0, read(buffer.data(), int(buffer.size())));
    // Has to be noted before resize(), which changes the size it is compared with.
    const bool cut = length > int(buffer.size());
    buffer.resize(length);
    if (cut)
        read(buffer.data(), length);
    return buffer;
}

template <class Read> static QString readText(Read read)
{
    std::vector<wchar_t> text = readWhole<wchar_t>(read);
    // Needed for an empty text too, because fromWCharArray() without a length reads up to the
    // first null character.
    text.push_back(L'\0');
    return QString::fromWCharArray(text.data());
}

// m_loadError is initialised by a call through m_functions, so the class has to declare it after
// m_functions.
FptrLibrary::FptrLibrary()
    : m_functions(std::make_unique<Functions>())
    , m_loadError(m_functions->load())
{
    // After a load error the pointer to create may be null, so it is not called. A nonzero result
    // from it counts as having no handle.
    if (m_loadError.isEmpty() && m_functions->create(&m_handle) != 0)
        m_handle = nullptr;
}

// Defined where Functions is complete, as unique_ptr needs that to delete it.
FptrLibrary::~FptrLibrary()
{
    // Closing works through the handle, so it has to come before destroy.
    if (isOpened())
        run(Close);
    if (m_handle)
        m_functions->destroy(&m_handle);
}

bool FptrLibrary::isOpened() const
{
    return m_handle && m_functions->isOpened(m_handle);
}

bool FptrLibrary::run(Command command) const
{
    // False means either no handle or a nonzero result from the driver; errorCode() and
    // errorDescription() can tell more only in the second case.
    return m_handle && m_functions->commands.at(command)(m_handle) == 0;
}

int FptrLibrary::errorCode() const
{
    // Gives 0 without a handle, so a 0 does not prove that a command worked; the result of run()
    // does.
    return m_handle ? m_functions->errorCode(m_handle) : 0;
}

QString FptrLibrary::errorDescription() const
{
    if (!m_handle)
        return {};
    return readText(
        [this](wchar_t *buffer, int size) { return m_functions->errorDescription(m_handle, buffer, size); });
}

void FptrLibrary::setSingleSetting(const char *name, const QString &value) const
{
    // The wide strings are temporaries that live until the call has returned.
    if (m_handle)
        m_functions->setSingleSetting(m_handle, QString::fromLatin1(name).toStdWString().c_str(),
                                      value.toStdWString().c_str());
}

void FptrLibrary::setInt(int id, unsigned value) const
{
    if (m_handle)
        m_functions->setInt(m_handle, id, value);
}

void FptrLibrary::setBool(int id, bool value) const
{
    if (m_handle)
        m_functions->setBool(m_handle, id, value);
}

void FptrLibrary::setDouble(int id, double value) const
{
    if (m_handle)
        m_functions->setDouble(m_handle, id, value);
}

void FptrLibrary::setStr(int id, const QString &value) const
{
    if (m_handle)
        m_functions->setStr(m_handle, id, value.toStdWString().c_str());
}

void FptrLibrary::setBytes(int id, const QByteArray &value) const
{
    if (m_handle)
        m_functions->setBytes(m_handle, id, value.constData(), value.size());
}

unsigned FptrLibrary::readInt(int id) const
{
    // Without a handle the result is 0, which a caller cannot tell from a 0 that was read.
    return m_handle ? m_functions->getInt(m_handle, id) : 0;
}

bool FptrLibrary::readBool(int id) const
{
    return m_handle && m_functions->getBool(m_handle, id);
}

double FptrLibrary::readDouble(int id) const
{
    return m_handle ? m_functions->getDouble(m_handle, id) : 0;
}

QString FptrLibrary::readStr(int id) const
{
    if (!m_handle)
        return {};
    return readText([this, id](wchar_t *buffer, int size) { return m_functions->getStr(m_handle, id, buffer, size); });
}

QByteArray FptrLibrary::readBytes(int id) const
{
    if (!m_handle)
        return {};
    const std::vector<char> bytes = readWhole<char>(
        [this, id](char *buffer, int size) { return m_functions->getBytes(m_handle, id, buffer, size); });
    // Built with its length, not as a C string, so a zero byte inside does not cut it short.
    return {bytes.data(), int(bytes.size())};
}

// The fields are kept as the registrar gives them: 14:05 stays 14:05 although the result is marked
// UTC, and converting it to local time would shift it.
QDateTime FptrLibrary::readDateTime(int id) const
{
    // Without a handle the zeros stay; QDate(0, 0, 0) is invalid, and so is the returned value.
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    if (m_handle)
        m_functions->getDateTime(m_handle, id, &year, &month, &day, &hour, &minute, &second);
    // The registrar's wall clock. Taken for local time, an hour that the kiosk's time zone skips would be no time at
    // all.
    return {QDate(year, month, day), QTime(hour, minute, second), Qt::UTC};
}

} // namespace veskfp
