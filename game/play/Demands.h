#pragma once

#include <string>

namespace Fluvo {

class World;

// What a level asks for besides a happy friend: by night, and in many dares.
struct Demands {
    Demands() = default;
    explicit Demands(World& world);

    // Keys of texts, divided by commas. Those in `told` are left out.
    std::string describe(const std::string& told) const;

    bool allDucks = false;   // must be full before the friend is
    bool allNotes = false;   // the same in a melody
    bool noDuck = false;     // may wake
    bool noBang = false;
};

}
