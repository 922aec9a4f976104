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
    float uniform();        // 0 up to, never reaching, 1
    float between(float low, float high) { return low + (high - low) * uniform(); }

private:
    std::uint64_t mState = 0;
};

// The two streams of the game. `level` is seeded when the program starts, and drawn only inside the fixed
// step, by what moves fluid, soil or objects. What is only seen or heard draws from `show`, and nothing that
// counts reads that one: so the same touches give the same level, whatever sparkles.
namespace Chance {

Random& level();
Random& show();

}

}
