#pragma once

#include <cmath>
#include <stdexcept>
#include <string>

namespace Baker {

// The number at the start of a text. Throws if there is none, or if it is larger than any sensible value.
inline double readNumber(const std::string& text) {
    constexpr double kLargest = 1e6;
    double number = 0;
    try {
        number = std::stod(text);
    } catch (const std::exception&) {
        throw std::runtime_error("\"" + text + "\" isn't a number");
    }
    if (!(std::abs(number) <= kLargest))
        throw std::runtime_error(text + " is too large");
    return number;
}

}
