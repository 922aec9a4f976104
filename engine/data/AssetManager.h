#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Tessaro {

// Files that are identified by a number, the hash of their path. Code gets the number from idOf, at compile
// time.
//
//     constexpr auto kLayout = AssetManager::idOf("/Fluvo/Data/SN_Hint.xml");
namespace AssetManager {

// MurmurHash3, 32 bits, x86.
constexpr std::uint32_t idOf(std::string_view path) {
    auto rotated = [](std::uint32_t value, int bits) { return value << bits | value >> (32 - bits); };
    std::uint32_t hash = path.empty() ? 0 : 8675309;
    for (std::size_t start = 0; start < path.size(); start += 4) {
        std::uint32_t block = 0;
        for (std::size_t i = 0; i < 4 && start + i < path.size(); ++i)
            block |= std::uint32_t(static_cast<unsigned char>(path[start + i])) << (8 * i);
        hash ^= rotated(block * 0xCC9E2D51, 15) * 0x1B873593;
        if (start + 4 <= path.size())
            hash = rotated(hash, 13) * 5 + 0xE6546B64;
    }
    hash ^= std::uint32_t(path.size());
    hash = (hash ^ hash >> 16) * 0x85EBCA6B;
    hash = (hash ^ hash >> 13) * 0xC2B2AE35;
    return hash ^ hash >> 16;
}

void addAsset(const std::string& path);

// Adds all files of a list. A line that begins with "/" contains one or more paths, and the names below it
// replace the "*" in them. A name with "{a,b}" or "{01..12}" stands for several names, one for each
// alternative. The list is only read when the first path is asked for, so it must exist until then.
//
//     /Skeletons/*.skeleton /Curves/*.bin
//         gubbo_{arm,leg} ferra
void addAssets(std::string_view list);

const std::string& getPathForId(std::uint32_t id);   // empty if no such file was added
int countAssets();

}

}
