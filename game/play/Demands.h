#pragma once

#include <string>

namespace Fluvo {

class World;

// The conditions of a level besides filling its goal. Night levels and many challenges have some.
struct Demands {
    Demands() = default;
    explicit Demands(World& world);

    // Returns the keys of the texts that explain these conditions, separated by commas, without the keys in
    // `told`.
    std::string describe(const std::string& told) const;

    bool allDucks = false;      // all ducks must be full before the goal is
    bool allNotes = false;      // all notes of a melody must be full before the goal is
    bool noDuck = false;        // no duck may be filled
    bool noExplosion = false;   // no explosion is allowed
};

}
