#pragma once

#include "touchscreen.h"

#include <functional>
#include <source_location>

class QRandomGenerator;

/// Somebody in front of the kiosk, in whichever theme: looks at the window, touches it and holds codes to the scanner.
///
/// Each action waits until it is possible. If it never is, the test fails with the caller's line and a list of what
/// was on the screen, and the remaining actions do nothing. So a visit is written down without a check in each line.
///
/// With ZET_SHOTS=<folder> pictures of the screen are saved there, also of a failure.
class Guest : public TouchScreen
{
public:
    using Place = std::source_location;

    using TouchScreen::TouchScreen;

    /// Waits until the item stands still and is neither disabled nor covered, scrolls to it, and touches it.
    void tap(const QString &path, const Place &place = Place::current());
    /// Taps the key "key_<character>" within `path` for each character.
    void type(const QString &path, const QString &text, const Place &place = Place::current());
    /// Taps, and touches the same spot again after that time, whatever is there by then.
    void tapTwice(const QString &path, int milliseconds, const Place &place = Place::current());
    /// Touches at once, whatever is there. The position is the window's.
    void touch(const QPointF &position);
    /// Puts a finger on each of the two, and lifts that on `first` first.
    void tapBoth(const QString &first, const QString &second, const Place &place = Place::current());
    /// Lifts both fingers in the same instant, so that the chart has no time to answer `first`.
    void tapTogether(const QString &first, const QString &second, const Place &place = Place::current());
    /// Touches one of the things that can be touched now, moving or not.
    void tapAnything(QRandomGenerator &random);
    void scan(const QString &code);

    /// Waits until the item is on the screen, and photographs that as `shot` if one is named.
    void sees(const QString &path, const QString &shot = {}, const Place &place = Place::current());
    void seesNo(const QString &path, const Place &place = Place::current());
    /// Waits until the condition holds.
    void waits(const QString &what, const std::function<bool()> &condition, const Place &place = Place::current());
    /// Lets that much time pass for the animations and timers of QML.
    void lingers(int milliseconds);

    /// Saves "<test>-<name>.png" once all stands still, if pictures are wanted.
    void shoot(const QString &name);
    /// After that many milliseconds `tap()` touches the same spot again, as somebody does to whom nothing has seemed to
    /// happen. 0 for a patient guest.
    int tapsAgainAfter = 0;
    /// Calls its argument while the screen is in Russian, for a second picture.
    std::function<void(const std::function<void()> &)> inRussian;

private:
    QPointF aimAt(const QString &path, const Place &place);
    void save(const QString &name);
};
