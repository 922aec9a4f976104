#pragma once

#include "engine/core/Random.h"

#include <vector>

namespace Fluvo {

// Lets chance pick one of several, each by its share of a hundred.
class Shares {
public:
    void add(float probability) { mPercent.push_back(int(probability * 100)); }   // 0 to 1

    int pick() const {   // -1 when the shares don't fill the hundred, and chance falls beside them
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
