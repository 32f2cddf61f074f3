#pragma once

#include <QList>
#include <QLoggingCategory>
#include <QVariantMap>

#include <optional>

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

    /// `args` as a device reads them: a missing setting has its default, and a switch is a true bool. A switch whose
    /// text means neither on nor off is logged and has its default too.
    static QVariantMap values(QVariantMap args, const QList<Argument> &list);

    /// What a text of a settings file says of a switch. Qt's own conversion takes "no" and "off" for true.
    static std::optional<bool> switchValue(const QString &text);

    QString repr() const;
};
