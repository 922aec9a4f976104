#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <compare>
#include <cstdint>
#include <set>

namespace Fluvo {

class World;

// Ends an attempt whose last line is drawn, once nothing can happen any more: whatever flows has got as far
// as it gets by itself, and there is nothing else that a finger could use.
class Standstill {
public:
    explicit Standstill(World& world) : mWorld(world) {}

    void update(float dt);   // once a frame

private:
    struct Sight {
        std::array<int, kFluidTypeCount> drops{};
        std::size_t reached = 0;   // places, by any fluid since the line ended
        std::uint32_t soil = 0;
        bool operator==(const Sight&) const = default;
    };
    struct Place {
        int fluid, column, row;
        auto operator<=>(const Place&) const = default;
    };
    Sight _look();
    bool _mayChange() const;

    World& mWorld;
    std::set<Place> mReached;
    Sight mLast;
    float mQuiet = 0;   // seconds
};

}
