#pragma once

#include <QString>

/// Of a card number the first six and the last four characters may be kept; the others become "*".
QString maskedCardNumber(QString number);

/// For a log line that quotes a terminal: masks every run of digits that is long enough to hold a card number.
QString withoutCardNumbers(QString text);
