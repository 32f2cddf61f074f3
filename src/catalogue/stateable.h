#pragma once

/// What the guest can configure and then leave without accepting.
class Stateable
{
public:
    /// Remembers the configuration.
    virtual void saveState() = 0;
    /// Returns to the remembered configuration, once.
    virtual void restoreState() = 0;

protected:
    ~Stateable() = default;
};
