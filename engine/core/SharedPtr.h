#pragma once

#include <memory>

namespace Tessaro {

// For objects with several owners: textures, curves, sounds. Everything else is a value or has one owner, a
// std::unique_ptr.
template <class T> using SharedPtr = std::shared_ptr<T>;

}
