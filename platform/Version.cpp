/*
 * Compares versions number by number, not letter by letter.
 */
#include "platform/Version.h"

#include "engine/core/StringHelper.h"

#include <cstdlib>
#include <vector>

namespace Fluvo {

bool isOlder(const std::string& version, const std::string& than) {
    const auto numbers = [](const std::string& text) {
        std::vector<int> result;
        for (const std::string& part : Tessaro::StringHelper::split(text, '.'))
            result.push_back(std::atoi(part.c_str()));
        // Without its zeros at the end "1.0" becomes {1}, just like "1", so neither is older.
        while (!result.empty() && result.back() == 0)
            result.pop_back();
        return result;
    };
    return numbers(version) < numbers(than);
}

}
