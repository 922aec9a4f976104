#pragma once

#include <cmath>
#include <stdexcept>
#include <string>

namespace Baker {

// Throws if a number in `text` is larger than any sensible value.
inline void checkNumber(double number, const std::string& text) {
    constexpr double kLargest = 1e6;
    if (!(std::abs(number) <= kLargest))
        throw std::runtime_error(text + " is too large");
}

// The number at the start of a text. Throws if there is none, or if it is too large.
inline double readNumber(const std::string& text) {
    double number = 0;
    try {
        number = std::stod(text);
    } catch (const std::exception&) {
        throw std::runtime_error("\"" + text + "\" isn't a number");
    }
    checkNumber(number, text);
    return number;
}

}
