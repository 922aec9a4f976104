#pragma once

#include <memory>

namespace Tessaro {

// For what several owners really share: textures, curves, sounds. Everything else is a value or has one
// owner, a std::unique_ptr.
template <class T> using SharedPtr = std::shared_ptr<T>;

}
