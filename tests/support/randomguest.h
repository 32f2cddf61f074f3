#pragma once

#include <QtGlobal>

class ShownKiosk;

/// Opens the kiosk for a guest who taps and scans at random, walks away, and meets lost links and declined cards.
///
/// The test fails on a QML warning, when a good for adults is being paid for without the age question, and when at IDLE
/// anything but the item `idleScreen` is on the screen or something of the last guest is left. ZET_SEED and ZET_STEPS
/// replace the two numbers, for a longer search.
void letGuestRoam(ShownKiosk &kiosk, quint32 seed, int steps, const char *idleScreen = "idleScreen");
