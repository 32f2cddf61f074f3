#pragma once

#include <functional>

class QString;
class Tag;

/// Finds a menu tag by its uuid. The menu store installs it before the first menu is read; it answers null for an
/// unknown tag.
struct TagLookup {
    static inline std::function<Tag *(QString &)> *supplier = nullptr;
};
