#pragma once

#include "enumholder.h"

#include <QVariantList>

// The enumerations that the menu names in its texts and that the screens compare with.

/// What the guest may do with a dish or combo.
class BehaviorFlags
{
    Q_GADGET
    FLAGS_HOLDER(NoMenuConfig = 1, NoBasketConfig = 2, NoEditAmount = 4, NoRemove = 8, HidePrice = 16,
                 HideInBasket = 32)

public:
    /// Unknown names are skipped.
    static Flags fromList(const QVariantList &names);
    /// The names of the set flags, in the order of their values.
    static QVariantList toList(Flags flags);
};
Q_DECLARE_OPERATORS_FOR_FLAGS(BehaviorFlags::Flags)

/// Whether a modifier group adds or removes ingredients.
class AddingType
{
    Q_GADGET
    ENUM_HOLDER(Add = 0, Remove = 1)

public:
    static std::optional<Type> fromString(const QString &name) { return enumFromName<Type>(name); }
};

/// How a modifier group is presented.
class VisualType
{
    Q_GADGET
    ENUM_HOLDER(Default = 0, Window = 1, Widget = 2, Popup = 3, Minimal = 4)

public:
    static std::optional<Type> fromString(const QString &name) { return enumFromName<Type>(name); }
};

/// Whether a dish shows its modifier groups together or one at a time.
class ModifiersDisplayType
{
    Q_GADGET
    ENUM_HOLDER(All = 0, Single = 1)

public:
    static std::optional<Type> fromString(const QString &name) { return enumFromName<Type>(name); }
};

/// How a combo is priced.
class ComboType
{
    Q_GADGET
    ENUM_HOLDER(FixedPrice = 0, FixedPositionPrice = 1)
};

class TagType
{
    Q_GADGET
    ENUM_HOLDER(Tag = 0, Allergen = 1, Filter = 2)
};

class TagDisplayType
{
    Q_GADGET
    ENUM_HOLDER(Text = 0, Image = 1)
};
