/*
 * Turns rows of letters into the pixels of a soil image, four bytes a cell, and turns soil back
 * into such rows, so that tests can paint soil and read it as text.
 */
#pragma once

#include "game/ground/Soil.h"
#include "game/ground/SoilImage.h"
#include "tests/ground/SoilLetters.h"

#include <string>
#include <string_view>
#include <vector>

// Makes soil from rows of letters, as in the soil maps of levels.
inline Fluvo::SoilImage paintSoil(const std::vector<std::string_view>& rows) {
    std::vector<std::uint8_t> pixels;
    // The first row sets the width. The others must be as long, since the pixels follow each other
    // without gaps.
    const int width = rows.empty() ? 0 : int(rows[0].size());
    for (std::string_view row : rows)
        for (char letter : row) {
            const auto colour = colourOfSoil(letter);
            pixels.insert(pixels.end(), colour.begin(), colour.end());
        }
    return Fluvo::SoilImage(pixels.data(), width, int(rows.size()), width);
}

inline std::vector<std::string> rowsOf(const Fluvo::Soil& soil) {
    std::vector<std::string> rows;
    for (int row = 0; row < soil.grid().rows(); ++row) {
        rows.emplace_back();
        for (int column = 0; column < soil.grid().columns(); ++column)
            rows.back() += letterOfSoil(soil.at({column, row}));
    }
    return rows;
}
