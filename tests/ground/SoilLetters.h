#pragma once

#include "game/ground/Material.h"

#include <array>
#include <cstdint>
#include <map>

// The letters of soil maps, and their colours in the picture of a level.
inline std::array<std::uint8_t, 4> colourOfSoil(char letter) {
    static const std::map<char, std::uint32_t> kColours = {
        {'.', 0xffffff}, {'d', 0x705b31}, {'r', 0x474747}, {'R', 0x5b503d}, {'a', 0x198b26}, {'c', 0xb20815},
        {'x', 0xffea00}, {'w', 0x2b21fe}, {'s', 0x00038f}, {'p', 0x8b1987}, {'o', 0xbe652f}, {'m', 0x3f321b}};
    const std::uint32_t colour = kColours.at(letter);
    return {std::uint8_t(colour >> 16), std::uint8_t(colour >> 8), std::uint8_t(colour), 255};
}

inline char letterOfSoil(Fluvo::Material material) { return ".drRacx"[material]; }
