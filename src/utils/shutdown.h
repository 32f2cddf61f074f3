#pragma once

// The ways in which the program is asked to end. Each ends the event loop with code 0.

/// Lets SIGINT and SIGTERM end the program. 1 or 2 when the first or the second could not be caught, else 0.
int setupUnixSignalHandlers();

/// For the staff's key chord. Stops the kiosk's service first, which would start the program again.
void shutDownManually();
