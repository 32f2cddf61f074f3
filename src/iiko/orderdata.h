#pragma once

#include <QList>
#include <QMetaType>
#include <QString>

class Action;

/// The back office's answer to a placed order.
struct OrderData {
    QString number;
    /// The kitchen must prepare something.
    bool requiresProduction = false;
    /// The receiver of the record owns them.
    QList<Action *> actions;
    /// The picture of the final screen as a data URL; empty when there is none.
    QString finalScreenImageData;
};

Q_DECLARE_METATYPE(OrderData)
