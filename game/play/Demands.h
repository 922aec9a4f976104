#pragma once

#include <string>

namespace Fluvo {

class World;

// What a level demands besides filling its goal: at night, and in many challenges.
struct Demands {
    Demands() = default;
    explicit Demands(World& world);

    // Returns the keys of texts, separated by commas, without those in `told`.
    std::string describe(const std::string& told) const;

    bool allDucks = false;      // all ducks must be full before the goal is
    bool allNotes = false;      // all notes of a melody must be full before the goal is
    bool noDuck = false;        // no duck may be filled
    bool noExplosion = false;   // no explosion is allowed
};

}
