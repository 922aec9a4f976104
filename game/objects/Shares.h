#pragma once

#include "engine/core/Random.h"

#include <algorithm>
#include <vector>

namespace Fluvo {

// Picks one of several items at random, by their probabilities in whole percent.
class Shares {
public:
    void add(float probability) {   // 0 to 1; a level file may contain anything
        mPercent.push_back(probability > 0 ? int(std::min(probability, 1.0f) * 100) : 0);
    }

    int pick() const {   // -1: none; happens only if the sum is below 100 percent
        int rest = Tessaro::Chance::level().below(100);
        for (std::size_t i = 0; i < mPercent.size(); ++i)
            if ((rest -= mPercent[i]) < 0)
                return int(i);
        return -1;
    }

private:
    std::vector<int> mPercent;
};

}
