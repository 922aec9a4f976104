#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <compare>
#include <cstdint>
#include <set>

namespace Fluvo {

class Ground;

// Measures how long nothing in a level has moved on: fluid has reached no new place, and soil is as it was.
class Standstill {
public:
    float measure(const Ground& ground, float dt);   // in seconds; `dt` since the last time

private:
    struct Sight {
        std::array<int, kFluidTypeCount> drops{};
        std::size_t reached = 0;   // places, by any fluid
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
