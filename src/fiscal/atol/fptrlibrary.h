#pragma once

#include "fptrparameters.h"

#include <QDateTime>

#include <memory>

namespace veskfp
{

/// One handle of libfptr10, the ATOL driver library. The library is loaded at run time, so that a kiosk with another
/// registrar does not need it. The names and forms of its functions stand in fptrlibrary.cpp and nowhere else.
///
/// Without a handle every command fails and every parameter is empty.
class FptrLibrary
{
public:
    enum Command {
        ApplySingleSettings,
        Open,
        Close,
        OperatorLogin,
        QueryData,
        FnQueryData,
        ReadModelFlags,
        ReadDeviceSetting,
        WriteDeviceSetting,
        OpenShift,
        Report,
        ProcessJson,
        OpenReceipt,
        Registration,
        Payment,
        CloseReceipt,
        CancelReceipt,
        CheckDocumentClosed,
        ContinuePrint,
        UtilFormTlv,
        BeginNonfiscalDocument,
        EndNonfiscalDocument,
        PrintText,
        PrintPixelBuffer,
        PrintBarcode,
        PrintCliche,
        BeginReadRecords,
        ReadNextRecord,
        EndReadRecords,
        CheckMarkingCodeValidationsReady,
        BeginMarkingCodeValidation,
        GetMarkingCodeValidationStatus,
        CancelMarkingCodeValidation,
        AcceptMarkingCode,
        DeclineMarkingCode,
        ClearMarkingCodeValidationResult,
    };

    FptrLibrary();
    ~FptrLibrary();

    /// Why the library or one of its functions is not there; empty when all is loaded.
    QString loadError() const { return m_loadError; }
    bool hasHandle() const { return m_handle; }
    bool isOpened() const;

    /// Blocks until the device has answered; true for success.
    bool run(Command command) const;
    int errorCode() const;
    QString errorDescription() const;

    void setSingleSetting(const char *name, const QString &value) const;
    void setInt(int id, unsigned value) const;
    void setBool(int id, bool value) const;
    void setDouble(int id, double value) const;
    void setStr(int id, const QString &value) const;
    void setBytes(int id, const QByteArray &value) const;

    unsigned readInt(int id) const;
    bool readBool(int id) const;
    double readDouble(int id) const;
    QString readStr(int id) const;
    QByteArray readBytes(int id) const;
    QDateTime readDateTime(int id) const;

private:
    struct Functions;

    std::unique_ptr<Functions> m_functions;
    QString m_loadError;
    void *m_handle = nullptr;
};

} // namespace veskfp
