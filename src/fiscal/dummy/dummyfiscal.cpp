#include "dummyfiscal.h"

Q_LOGGING_CATEGORY(VeskDummyFiscalLogCat, "vesk.fp.fiscal.dummy")

namespace veskfp
{

DummyFiscal::DummyFiscal(const QVariantMap &, QObject *parent)
    : VeskFiscal(parent)
{
}

void DummyFiscal::init()
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Init");
    QMetaObject::invokeMethod(this, &DummyFiscal::initSuccess, Qt::QueuedConnection);
}

void DummyFiscal::requestDeviceInfo()
{
    QMetaObject::invokeMethod(
        this, [this] { emit deviceInfoResult({MarkingSupport::Full}); }, Qt::QueuedConnection);
}

void DummyFiscal::statusCheck()
{
    QMetaObject::invokeMethod(
        this, [this] { emit statusCheckFinished(DeviceStatus::OK); }, Qt::QueuedConnection);
}

void DummyFiscal::shiftStateCheck()
{
    QMetaObject::invokeMethod(
        this, [this] { emit shiftStateCheckFinished(m_shiftState); }, Qt::QueuedConnection);
}

void DummyFiscal::selfMaintenance()
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Self maintenance");
    QMetaObject::invokeMethod(this, &DummyFiscal::selfMaintenanceSuccess, Qt::QueuedConnection);
}

void DummyFiscal::shiftOpen(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Open shift");
    m_shiftState = ShiftState::Opened;
    QMetaObject::invokeMethod(this, &DummyFiscal::shiftOpenSuccess, Qt::QueuedConnection);
}

void DummyFiscal::shiftClose(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Close shift");
    m_shiftState = ShiftState::Closed;
    QMetaObject::invokeMethod(
        this, [this] { emit shiftCloseSuccess(); }, Qt::QueuedConnection);
}

void DummyFiscal::fiscalize(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Fiscalize");
    QMetaObject::invokeMethod(
        this, [this] { emit fiscalizeSuccess(); }, Qt::QueuedConnection);
}

void DummyFiscal::fiscalizeReturn(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Fiscalize return");
    QMetaObject::invokeMethod(
        this, [this] { emit fiscalizeReturnSuccess(); }, Qt::QueuedConnection);
}

void DummyFiscal::validateMark(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal::validateMark: Emitting success");
    emit validateMarkSuccess();
}

void DummyFiscal::clearMarkingTable()
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal::clearMarkingTable: Got nothing to do");
}

} // namespace veskfp
