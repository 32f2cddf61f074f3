#pragma once

#include "routes.h"

#include <QStringList>

class QRandomGenerator;
class Restaurant;

/// What a guest has come for. As it stands, it is the visit that is measured.
struct Wish {
    enum Ending { PaysByCard, PaysByQrCode, LeavesAtOnce, WalksAway };

    static Wish random(const Route &route, QRandomGenerator &random);
    /// Its features in words.
    QStringList describe() const;

    Ending ending = PaysByCard;
    bool tapsDish = true;
    bool choosesOptions = false;
    bool scansSnack = true;
    bool scansBeer = false;
    bool spendsPoints = false;
    bool wantsMail = false;
    bool isDeclinedFirst = false;
};

/// A guest at the kiosk, from one idle screen to the next. False means that the guest got stuck or the kiosk died.
class Visit
{
public:
    Visit(Restaurant &restaurant, const Route &route);

    bool make(const Wish &wish);
    /// The staff give the money for that order back.
    bool refund(const QString &session);

private:
    bool enter();
    bool shop(const Wish &wish);
    bool scanGood(const QString &id);
    bool pay(const Wish &wish);
    bool take(const Steps &steps);

    Restaurant &m_restaurant;
    const Route &m_route;
};
