#pragma once

#include "qmlproperty.h"

#include <QObject>
#include <QVariantMap>

/// One instruction that the back office attaches to a reply: print something on the receipt printer or show
/// something to the guest.
class Action : public QObject
{
    Q_OBJECT

public:
    enum class OpType { Print, Display };
    Q_ENUM(OpType)
    /// The receipt, or the kind of view that shows the data.
    enum class FormatType { Receipt, Popup, Page, Drawer, AwardProductPopup };
    Q_ENUM(FormatType)
    enum class DataType { Text, Qr, Image, Ean13, Product, Combo, Raw, None };
    Q_ENUM(DataType)

    QML_READONLY_AUTO_PROPERTY(Action::OpType, actionType)
    QML_READONLY_AUTO_PROPERTY(Action::FormatType, formatType)
    QML_READONLY_AUTO_PROPERTY(Action::DataType, actionDataType)
    QML_READONLY_AUTO_PROPERTY(QByteArray, actionData)
    QML_READONLY_AUTO_PROPERTY(QString, header)
    QML_READONLY_AUTO_PROPERTY(QString, footer)

public:
    /// Reads one element of an "additionalInfo" list; the caller drops the action when it is not valid.
    explicit Action(const QVariantMap &map, QObject *parent = nullptr);

    bool isValid() const { return m_valid; }

private:
    bool m_valid = true;
};
