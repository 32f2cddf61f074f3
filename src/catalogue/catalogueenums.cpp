/*
 * Converts behaviour flags between lists of names and a bit set by way of FlagsMetaEnum, so a
 * newly declared flag needs no change in either function.
 */
#include "catalogueenums.h"

BehaviorFlags::Flags BehaviorFlags::fromList(const QVariantList &names)
{
    Flags flags;
    for (const QVariant &name : names)
        flags |= enumFromName<Flag>(name.toString(), FlagsMetaEnum).value_or(Flag());
    return flags;
}

QVariantList BehaviorFlags::toList(Flags flags)
{
    QVariantList names;
    for (int i = 0; i < FlagsMetaEnum.keyCount(); ++i) {
        if (flags.testFlag(Flag(FlagsMetaEnum.value(i))))
            names.append(QString::fromLatin1(FlagsMetaEnum.key(i)));
    }
    return names;
}
