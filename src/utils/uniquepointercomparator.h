#pragma once

#include <memory>

/// Sorts owning lists by the objects they point to.
template <class T> bool uniquePointerComparator(const std::unique_ptr<T> &a, const std::unique_ptr<T> &b)
{
    return *a < *b;
}
