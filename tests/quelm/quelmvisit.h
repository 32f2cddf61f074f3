#pragma once

#include "shownkiosk.h"

#include <QtTest>

inline const QString doughnutCode = QStringLiteral("4600000000055"); // 89, and needs no cooking

/// A kiosk of a restaurant that speaks Russian. Its last page stays until `leave()`.
class QuelmKiosk : public ShownKiosk
{
public:
    explicit QuelmKiosk(QVariantMap settings = {})
        : ShownKiosk(withPatience(std::move(settings)), QStringLiteral("quelm"))
    {
        backOffice.answers.theme["language"]
            = QJsonObject{{"ru", QJsonObject{{"name", "Русский"}, {"locale", "ru_RU"}, {"order", 0}}}};
    }

    /// The scanner does not rest after a code, as it does for a guest's hand.
    void scan(Guest &guest, const QString &code)
    {
        spy.setDisabledTimeout(0);
        guest.waits("the scanner", [this] { return spy.scanMode() == ScanMode::Barcode; });
        guest.scan(code);
    }

    /// From the start screen to the basket.
    void scanDoughnut(Guest &guest)
    {
        scan(guest, doughnutCode);
        guest.tap("promoProductDrawer/Не хочу");
        guest.seesNo("promoProductDrawer");
    }

    void leave(Guest &guest, const Guest::Place &place = Guest::Place::current())
    {
        guest.waits(
            "the receipt", [this] { return machine.isActive("BAKED"); }, place);
        if (!QTest::currentTestFailed())
            expire("showReceiptTimer");
        awaitIdle(place);
    }

private:
    static QVariantMap withPatience(QVariantMap settings)
    {
        settings.insert("PostMenu/receiptShowMinimumTimeout", "10m");
        return settings;
    }
};
