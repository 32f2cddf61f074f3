/*
 * Defines the log category CORE, which drops debug messages by default.
 */
#include "corelog.h"

Q_LOGGING_CATEGORY(CORE, "zet.core", QtInfoMsg)
