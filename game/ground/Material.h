#pragma once

#include <cstdint>

namespace Fluvo {

// What a cell of soil is made of. The numbers stand in level files.
enum Material : std::uint8_t {
    kEmpty = 0,
    kDirt = 1,          // every finger digs it
    kRock = 2,          // only drills and blasts break it
    kDrillerRock = 3,   // rock for levels with the drill
    kAlgae = 4,         // grows on water, lets fluid in
    kCoal = 5,          // boils fluid to steam
    kFixed = 6,         // under the friend and under solid objects: nothing digs it
    kMaterialCount
};

// A set of materials, for what a tool may dig.
using MaterialSet = unsigned;
constexpr MaterialSet only(Material m) { return 1u << m; }
constexpr bool has(MaterialSet set, Material m) { return set >> m & 1; }

constexpr MaterialSet kRocks = only(kRock) | only(kDrillerRock);
constexpr MaterialSet kOpenGround = only(kEmpty) | only(kAlgae) | only(kCoal);   // nothing leans on these
constexpr MaterialSet kWallGround = only(kDirt) | kRocks | only(kFixed);         // keeps fluid out

}
