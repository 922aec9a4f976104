#include "engine/core/Random.h"

namespace Tessaro {

void Random::seed(std::uint64_t seed) {
    mState = seed * 2 + 1;
    next();
}

std::uint32_t Random::next() {
    std::uint64_t old = mState;
    mState = old * 6364136223846793005ull + 1442695040888963407ull;
    auto mixed = static_cast<std::uint32_t>(((old >> 18) ^ old) >> 27);
    auto turn = static_cast<std::uint32_t>(old >> 59);
    return (mixed >> turn) | (mixed << ((32 - turn) & 31));
}

int Random::below(int limit) {
    return limit > 0 ? static_cast<int>((std::uint64_t(next()) * std::uint64_t(limit)) >> 32) : 0;
}

float Random::uniform() { return static_cast<float>(next() >> 8) / 16777216.0f; }

namespace Chance {

Random& level() {
    static Random sLevel;
    return sLevel;
}

Random& show() {
    static Random sShow;
    return sShow;
}

}

}
