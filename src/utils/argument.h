#pragma once

#include <QList>
#include <QLoggingCategory>
#include <QVariantMap>

Q_DECLARE_LOGGING_CATEGORY(VeskArgumentLogCat)

/// One setting of a payment-terminal or fiscal-device class. Each class has a list of them and checks its settings
/// against it.
struct Argument {
    QString name;
    int type = 0; ///< Qt meta-type id
    QString description;
    bool mandatory = false;
    QVariant defaultValue;

    /// Whether `args` has every mandatory setting and nothing of a type that cannot be converted. Settings that the
    /// list does not name are ignored.
    static bool validateArgs(const QVariantMap &args, const QList<Argument> &list);

    QString repr() const;
};
