#pragma once

#include "shopping.h"

/// A kiosk of a restaurant that speaks Russian. Its last page stays until `leave()`.
class QuelmKiosk : public ShownKiosk
{
public:
    explicit QuelmKiosk(QVariantMap settings = {})
        : ShownKiosk(withLastingOrderNumber(std::move(settings)), QStringLiteral("quelm"))
    {
        backOffice.answers.theme["language"]
            = QJsonObject{{"ru", QJsonObject{{"name", "Русский"}, {"locale", "ru_RU"}, {"order", 0}}}};
        // This theme shows the header's picture as a logo.
        const QDir pictures(folder.filePath("img"));
        QFile::remove(pictures.filePath("headerLogo.png"));
        QFile::copy(pictures.filePath("logo.png"), pictures.filePath("headerLogo.png"));
    }

    /// The scanner does not rest after a code, as it does for a guest's hand.
    void scan(Guest &guest, const QString &code)
    {
        spy.setDisabledTimeout(0);
        scanAs(ScanMode::Barcode, *this, guest, code);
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
        awaitReceipt(*this, guest, place);
        if (!QTest::currentTestFailed())
            expire("showReceiptTimer");
        awaitIdle(place);
    }
};
