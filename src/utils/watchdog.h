#pragma once

/// Tells the kiosk's service regularly that the event loop runs. The service ends a program that falls silent, for
/// instance in a vendor's library that never returns, and starts it again.
void reportToWatchdog();
