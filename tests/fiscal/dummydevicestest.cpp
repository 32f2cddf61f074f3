/*
 * Runs all operations of the contract on a simulated device of each of the three kinds and expects
 * no failure and an exact number of successes.
 */
#include "fiscalcontract.h"

#include <memory>

using namespace veskfp;

class DummyDevicesTest : public QObject
{
    Q_OBJECT

private slots:
    void fiscalPrinterKeepsTheContract() { succeedsInEverything<VeskFiscalPrinter>(14); }
    // The seven are init, selfMaintenance, shiftOpen, validateMark, fiscalize, fiscalizeReturn and
    // shiftClose; checks and clearMarkingTable give no success signal.
    void fiscalDeviceKeepsTheContract() { succeedsInEverything<VeskFiscal>(7); }
    void printerKeepsTheContract() { succeedsInEverything<VeskPrinter>(7); }

private:
    template <class Device> void succeedsInEverything(int operations)
    {
        const std::unique_ptr<Device> device(Device::create({{"type", "Dummy"}}, nullptr));
        FiscalContract contract(*device);
        contract.runsEveryOperation();
        QCOMPARE(contract.failures(), QByteArrayList());
        QCOMPARE(contract.successes().size(), operations);
    }
};

QTEST_GUILESS_MAIN(DummyDevicesTest)

#include "dummydevicestest.moc"
