#pragma once

#include "game/data/Kinds.h"

#include <array>
#include <deque>

namespace Tessaro {
class PropertyList;
}

namespace Fluvo {

// The drops that wait inside a spout. They leave it at a constant rate.
class SpoutQueue {
public:
    static constexpr int kEndless = -1;   // as a number of drops
    struct Drop {
        FluidType kind;
        float temperature;
    };

    void readProperties(const Tessaro::PropertyList& properties);
    void fill(Drop drop, int count);   // replaces its contents
    void add(Drop drop, int count);    // ends an endless supply

    // Returns how many drops may leave in this step. The queue may hold fewer. `share` is the part of the
    // usual rate, from 0 to 1.
    int countDue(float dt, float share = 1);
    const Drop& next() const { return mDrops.front(); }
    void removeNext();   // keeps the drop if the supply is endless

    bool isEmpty() const { return mDrops.empty(); }
    bool isFull() const { return int(mDrops.size()) >= mLimit; }
    bool isEndless() const { return mIsEndless; }
    int size() const { return int(mDrops.size()); }   // 1 if the supply is endless
    int sizeWhenFilled() const { return mFilled; }
    std::array<int, kFluidTypeCount> countKinds(int most) const;   // among the first drops

private:
    std::deque<Drop> mDrops;
    bool mIsEndless = false;
    int mFilled = 0;
    int mLimit = 1000000;
    int mPerSecond = 1;
    float mCarry = 0;   // fraction of a drop that is left over from the last step
};

}
