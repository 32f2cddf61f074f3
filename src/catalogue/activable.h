#pragma once

#include "entity.h"

/// An entity that can be switched on and off.
class Activable : public Entity
{
    Q_OBJECT
    Q_PROPERTY(bool active READ active NOTIFY activeChanged)

public:
    using Entity::Entity;

    virtual bool active() const = 0;

signals:
    void activeChanged();
};
