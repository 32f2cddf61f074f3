#pragma once

#include <QStringList>

class Report;

/// Fails for each place in the code that has logged one of the secrets or a warning of QML, and lists all other
/// warnings.
void checkLog(const QString &path, const QStringList &secrets, Report &report);
