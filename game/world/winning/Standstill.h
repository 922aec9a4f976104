#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <compare>
#include <cstdint>
#include <set>

namespace Fluvo {

class Ground;

// Measures for how long nothing has happened in a level: fluid has reached no new place, and the soil hasn't
// changed.
class Standstill {
public:
    float measure(const Ground& ground, float dt);   // returns seconds; `dt`: since the last call

private:
    struct Sight {
        std::array<int, kFluidTypeCount> drops{};
        std::size_t reached = 0;   // size of mReached
        std::uint32_t soil = 0;
        bool operator==(const Sight&) const = default;
    };
    struct Place {
        int fluid, column, row;
        auto operator<=>(const Place&) const = default;
    };
    Sight _look(const Ground& ground);

    std::set<Place> mReached;
    Sight mLast;
    float mQuiet = 0;
};

}
