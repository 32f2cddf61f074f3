#pragma once

/// From now on every Qt message of the program goes to the logger.
void installMessageHandler();
