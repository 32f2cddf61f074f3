/*
 * Lets a random guest roam through the quelm theme with both quick-add modes set, leaving the
 * checks to letGuestRoam().
 */
#include "randomguest.h"
#include "shownkiosk.h"

#include <QtTest>

class QuelmRandomTest : public QObject
{
    Q_OBJECT

private slots:
    void survivesARandomGuest();
};

void QuelmRandomTest::survivesARandomGuest()
{
    ShownKiosk kiosk({{"Menu/quickAddMode", "Sufficient"}, {"Menu/scanQuickAddMode", "Simple"}}, "quelm");
    letGuestRoam(kiosk, 7, 250, "idlePage");
}

QTEST_MAIN(QuelmRandomTest)
#include "quelmrandomtest.moc"
