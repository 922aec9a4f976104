/*
 * Builds a table of screen names at compile time, one for each id from 500 to 599, and finds a
 * name's id by its place there: the first entry stands for 500.
 */
#include "tests/driver/ScreenNames.h"

#include "game/ui/ScreenIds.h"

#include <array>
#include <string_view>
#include <utility>

namespace {

constexpr int kFirst = 500, kCount = 100;

// The compiler writes the name of `id` at the end of this function's own name.
template <Fluvo::ScreenId id> constexpr std::string_view nameOf() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_suffix(name.size() - name.find_first_of(";]"));
    // An id without a name leaves text such as "ScreenId)507", which doesn't equal a plain name.
    return name.substr(name.find_last_of(": =") + 1);
}

template <int... offsets> constexpr auto listNames(std::integer_sequence<int, offsets...>) {
    return std::array{nameOf<Fluvo::ScreenId(kFirst + offsets)>()...};
}

constexpr std::array kNames = listNames(std::make_integer_sequence<int, kCount>());
static_assert(kNames[Fluvo::kScreenGame - kFirst] == "kScreenGame");
static_assert(Fluvo::kScreenForceUpdate < kFirst + kCount);

}

std::optional<int> findScreenId(const std::string& name) {
    for (std::size_t i = 0; i < kNames.size(); ++i)
        if (kNames[i] == name)
            return kFirst + int(i);
    return std::nullopt;
}
