#pragma once

#include <QList>
#include <QString>

/// One thing that a guest does. A plain path is a tap.
struct Step {
    enum Kind { Tap, Type, Scan, See };

    Step(const char *path, Kind kind = Tap, const QString &text = {})
        : path(QString::fromUtf8(path))
        , kind(kind)
        , text(text)
    {
    }

    QString path; ///< for a scan, what must be on the screen first
    Kind kind;
    QString text;
};

using Steps = QList<Step>;

/// The stretches of a visit in one theme. A stretch that the theme does not have is empty.
struct Route {
    QString layout;
    QString startButton;
    QString dishPage;

    Steps leaveMenu = {}; ///< with an empty basket, to the idle screen
    Steps plainDish = {}; ///< from the top of the menu, and back to it
    Steps dishWithOptions = {};
    Steps checkOut = {}; ///< from the menu to "Pay"
    Steps showAge = {};
    Steps skipAccount = {};
    Steps spendPoints = {}; ///< in place of `skipAccount`

    // From the choice of payment
    Steps payByCard = {};
    Steps payByCardWithAccount = {};
    Steps payByCardWithMail = {};
    Steps payByQrCode = {};
    Steps tryAnotherCard = {};

    Steps refund = {}; ///< from the code to the idle screen
};

const QList<Route> &routes();
