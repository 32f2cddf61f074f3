#pragma once

#include <QVariantMap>

/// What the ATOL driver library wants to be told.
namespace fptrrules
{

/// Whether these inputs, by their numbers, are of the right types and enough for the command. What depends on the
/// device's state is not looked at.
bool accepts(const QByteArray &command, const QVariantMap &inputs);

} // namespace fptrrules
