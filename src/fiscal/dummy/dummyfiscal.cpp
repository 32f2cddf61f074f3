#include "dummyfiscal.h"

#include "post.h"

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
    post(this, &DummyFiscal::initSuccess);
}

void DummyFiscal::requestDeviceInfo()
{
    post(this, [this] { emit deviceInfoResult({MarkingSupport::Full}); });
}

void DummyFiscal::statusCheck()
{
    post(this, [this] { emit statusCheckFinished(DeviceStatus::OK); });
}

void DummyFiscal::shiftStateCheck()
{
    post(this, [this] { emit shiftStateCheckFinished(m_shiftState); });
}

void DummyFiscal::selfMaintenance()
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Self maintenance");
    post(this, &DummyFiscal::selfMaintenanceSuccess);
}

void DummyFiscal::shiftOpen(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Open shift");
    m_shiftState = ShiftState::Opened;
    post(this, &DummyFiscal::shiftOpenSuccess);
}

void DummyFiscal::shiftClose(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Close shift");
    m_shiftState = ShiftState::Closed;
    post(this, [this] { emit shiftCloseSuccess(); });
}

void DummyFiscal::fiscalize(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Fiscalize");
    post(this, [this] { emit fiscalizeSuccess(); });
}

void DummyFiscal::fiscalizeReturn(const OperationParams &)
{
    qCInfo(VeskDummyFiscalLogCat, "DummyFiscal: Fiscalize return");
    post(this, [this] { emit fiscalizeReturnSuccess(); });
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
