#pragma once

#include <cstdint>

namespace Tessaro {

// A small generator whose numbers are the same on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed = 1) { this->seed(seed); }

    void seed(std::uint64_t seed);
    std::uint32_t next();   // all 32 bits are random
    int below(int limit);   // 0 to limit - 1; 0 when limit is 0 or less
    float uniform();        // from 0 up to, but not including, 1
    float between(float low, float high) { return low + (high - low) * uniform(); }

private:
    std::uint64_t mState = 0;
};

// The game's two streams of random numbers. `level` is only for code that moves fluid, soil or objects, which
// runs in steps of a fixed length. Effects that are only seen or heard use `show`, so they can't change how a
// level plays.
namespace Chance {

Random& level();
Random& show();

}

}
