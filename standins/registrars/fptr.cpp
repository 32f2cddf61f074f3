// The C interface of the stand-in for the ATOL driver library.

#include "fptrhandle.h"

/// Fills the buffer as far as it reaches, and gives the full length.
template <class Element> static int give(const Element *value, int length, Element *buffer, int size)
{
    // A return value larger than size tells the caller that the value was cut and how much room it
    // needs. With a size of 0 nothing is copied, which serves to ask for the length.
    std::copy_n(value, std::min(length, size), buffer);
    return length;
}

static int giveText(const QString &text, wchar_t *buffer, int size)
{
    const std::wstring wide = text.toStdWString();
    // The terminator counts as an element: a text of 9 characters gives 10. A buffer of 4 then
    // receives 4 characters and no terminator, so the caller has to compare the returned length
    // before using the text.
    return give(wide.c_str(), int(wide.size()) + 1, buffer, size);
}

static FptrHandle &at(void *handle)
{
    // The cast checks nothing, so the handle must come from libfptr_create and must not have been
    // destroyed.
    return *static_cast<FptrHandle *>(handle);
}

extern "C" {

// The caller owns the new handle and gives it back through libfptr_destroy.
int libfptr_create(void **handle)
{
    *handle = new FptrHandle;
    return 0;
}

void libfptr_destroy(void **handle)
{
    // Deleted as an FptrHandle, since deleting a plain void pointer would not run the destructor.
    delete &at(*handle);
    *handle = nullptr;
}

int libfptr_is_opened(void *handle)
{
    return at(handle).isOpened();
}

int libfptr_error_code(void *handle)
{
    // Tells how the last command ended: 0 for success, 1 for a refusal, 2 for a lost device.
    return at(handle).errorCode();
}

int libfptr_error_description(void *handle, wchar_t *buffer, int size)
{
    return giveText(at(handle).errorDescription(), buffer, size);
}

void libfptr_set_single_setting(void *handle, const wchar_t *name, const wchar_t *value)
{
    // Settings are kept apart from the parameters and are handed to the device by
    // apply_single_settings.
    at(handle).setSetting(QString::fromWCharArray(name), QString::fromWCharArray(value));
}

void libfptr_set_param_int(void *handle, int id, unsigned value)
{
    // Stored as a signed int, like the literals with which FptrHandle compares its inputs.
    at(handle).setInput(id, int(value));
}

void libfptr_set_param_bool(void *handle, int id, int value)
{
    // C passes an int here; converting it stores a real boolean, whatever nonzero number came in.
    at(handle).setInput(id, bool(value));
}

void libfptr_set_param_double(void *handle, int id, double value)
{
    at(handle).setInput(id, value);
}

void libfptr_set_param_str(void *handle, int id, const wchar_t *value)
{
    at(handle).setInput(id, QString::fromWCharArray(value));
}

void libfptr_set_param_bytearray(void *handle, int id, const char *value, int size)
{
    // Takes the length from the caller, so zero bytes inside the data survive.
    at(handle).setInput(id, QByteArray(value, size));
}

unsigned libfptr_get_param_int(void *handle, int id)
{
    return at(handle).result(id).toUInt();
}

int libfptr_get_param_bool(void *handle, int id)
{
    return at(handle).result(id).toBool();
}

double libfptr_get_param_double(void *handle, int id)
{
    return at(handle).result(id).toDouble();
}

int libfptr_get_param_str(void *handle, int id, wchar_t *buffer, int size)
{
    return giveText(at(handle).result(id).toString(), buffer, size);
}

int libfptr_get_param_bytearray(void *handle, int id, char *buffer, int size)
{
    const QByteArray bytes = at(handle).result(id).toByteArray();
    // Unlike a text, a byte array is given without a terminator, and the length is that of the
    // data alone.
    return give(bytes.constData(), bytes.size(), buffer, size);
}

void libfptr_get_param_datetime(void *handle, int id, int *year, int *month, int *day, int *hour, int *minute,
                                int *second)
{
    // A value that is no valid moment gives zeros for the date and -1 for the parts of the time.
    const QDateTime moment = at(handle).result(id).toDateTime();
    moment.date().getDate(year, month, day);
    *hour = moment.time().hour();
    *minute = moment.time().minute();
    *second = moment.time().second();
}

// COMMAND(open_shift) defines libfptr_open_shift, which runs "open_shift". The name is therefore
// also the key that run() and act() go by.
#define COMMAND(name)                                                                                                  \
    int libfptr_##name(void *handle)                                                                                   \
    {                                                                                                                  \
        return at(handle).run(#name);                                                                                  \
    }

// These give 0 for success and -1 for failure. A new name needs an entry in FptrHandle::act(),
// unless run() deals with it itself as it does with apply_single_settings and close.
COMMAND(apply_single_settings)
COMMAND(open)
COMMAND(close)
COMMAND(operator_login)
COMMAND(query_data)
COMMAND(fn_query_data)
COMMAND(read_model_flags)
COMMAND(read_device_setting)
COMMAND(write_device_setting)
COMMAND(open_shift)
COMMAND(report)
COMMAND(process_json)
COMMAND(open_receipt)
COMMAND(registration)
COMMAND(payment)
COMMAND(close_receipt)
COMMAND(cancel_receipt)
COMMAND(check_document_closed)
COMMAND(continue_print)
COMMAND(util_form_tlv)
COMMAND(begin_nonfiscal_document)
COMMAND(end_nonfiscal_document)
COMMAND(print_text)
COMMAND(print_pixel_buffer)
COMMAND(print_barcode)
COMMAND(print_cliche)
COMMAND(begin_read_records)
COMMAND(read_next_record)
COMMAND(end_read_records)
COMMAND(check_marking_code_validations_ready)
COMMAND(begin_marking_code_validation)
COMMAND(get_marking_code_validation_status)
COMMAND(cancel_marking_code_validation)
COMMAND(accept_marking_code)
COMMAND(decline_marking_code)
COMMAND(clear_marking_code_validation_result)
}
