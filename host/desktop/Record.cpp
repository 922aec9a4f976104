/*
 * Keeps lines in memory in the order they were added.
 */
#include "host/Record.h"

namespace Host::Record {
namespace {

std::vector<std::string>& all() {
    static std::vector<std::string> sLines;
    return sLines;
}

}

void add(const std::string& line) {
    constexpr std::size_t kMost = 1000;
    // At 2000 lines the oldest 1000 go together, so that the rest is seldom moved.
    if (all().size() == 2 * kMost)
        all().erase(all().begin(), all().begin() + kMost);
    all().push_back(line);
}

const std::vector<std::string>& lines() { return all(); }
void clear() { all().clear(); }

}
