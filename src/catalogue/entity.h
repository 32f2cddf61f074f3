#pragma once

#include <QObject>

/// What has an id in the menu. An object whose map could not be read stays invalid and is dropped by whoever read it.
class Entity : public QObject
{
    Q_OBJECT
    Q_PROPERTY(QString uuid READ uuid CONSTANT)
    Q_PROPERTY(bool isValid READ isValid CONSTANT)

public:
    explicit Entity(QObject *parent = nullptr)
        : QObject(parent)
    {
    }

    const QString &uuid() const { return m_uuid; }
    bool isValid() const { return m_isValid; }

protected:
    QString m_uuid;
    bool m_isValid = false; ///< set as the last step of reading
};
