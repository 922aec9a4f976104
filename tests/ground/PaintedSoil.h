#pragma once

#include "game/ground/Soil.h"
#include "game/ground/SoilImage.h"

#include <string>
#include <string_view>
#include <vector>

// A level painted with letters, for tests: '.' air, '#' dirt, 'R' rock, 'D' driller rock, 'a' algae, 'c'
// coal, 'X' where the friend stands; w s p o m are seeds of water, steam, poison, ooze and mud.
inline Fluvo::SoilImage paintSoil(const std::vector<std::string_view>& rows) {
    struct {
        char letter;
        std::uint8_t colour[3];
    } constexpr palette[] = {
        {'.', {255, 255, 255}}, {'d', {112, 91, 49}},  {'r', {71, 71, 71}},   {'R', {91, 80, 61}},
        {'a', {25, 139, 38}},   {'c', {178, 8, 21}},   {'x', {255, 234, 0}},  {'w', {43, 33, 254}},
        {'s', {0, 3, 143}},     {'p', {139, 25, 135}}, {'o', {190, 101, 47}}, {'m', {63, 50, 27}},
    };
    std::vector<std::uint8_t> pixels;
    const int width = rows.empty() ? 0 : int(rows[0].size());
    for (std::string_view row : rows)
        for (char letter : row)
            for (const auto& entry : palette)
                if (entry.letter == letter)
                    pixels.insert(pixels.end(), {entry.colour[0], entry.colour[1], entry.colour[2], 255});
    return Fluvo::SoilImage(pixels.data(), width, int(rows.size()), width);
}

inline std::vector<std::string> rowsOf(const Fluvo::Soil& soil) {
    std::vector<std::string> rows;
    for (int row = 0; row < soil.grid().rows(); ++row) {
        rows.emplace_back();
        for (int column = 0; column < soil.grid().columns(); ++column)
            rows.back() += ".drRacx"[soil.at({column, row})];
    }
    return rows;
}
