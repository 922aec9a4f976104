#pragma once

#include <cstdint>

namespace Fluvo {

// What a cell of soil consists of.
enum Material : std::uint8_t {
    kEmpty = 0,
    kDirt = 1,          // can be dug with a finger
    kRock = 2,          // only drills and explosions break it
    kDrillerRock = 3,   // rock for levels with the drill
    kAlgae = 4,         // grows when water touches it, lets fluid in
    kCoal = 5,          // boils fluid to steam
    kFixed = 6,         // under the friend and solid objects; can't be dug
    kMaterialCount
};

// A set of materials, for what a tool may dig.
using MaterialSet = unsigned;
constexpr MaterialSet only(Material m) { return 1u << m; }
constexpr bool has(MaterialSet set, Material m) { return set >> m & 1; }

constexpr MaterialSet kRocks = only(kRock) | only(kDrillerRock);
// These materials don't support soil, and let fluid in.
constexpr MaterialSet kOpenGround = only(kEmpty) | only(kAlgae) | only(kCoal);
constexpr MaterialSet kWallGround = only(kDirt) | kRocks | only(kFixed);   // keeps fluid out

}
