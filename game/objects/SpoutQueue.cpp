/*
 * Stores waiting drops and limits how many leave in a step. An endless supply is a single drop
 * that removeNext() leaves in place.
 */
#include "game/objects/SpoutQueue.h"

#include "engine/core/PropertyList.h"

#include <algorithm>

namespace Fluvo {

void SpoutQueue::readProperties(const Tessaro::PropertyList& p) {
    constexpr int kMostPerSecond = 1000;   // a level file may contain any number
    mLimit = p.getInt("ParticleQueueThreshold", mLimit);
    mPerSecond = std::clamp(p.getInt("ParticlesPerSecond", mPerSecond), 0, kMostPerSecond);
}

void SpoutQueue::fill(Drop drop, int count) {
    constexpr int kMost = 1000000;   // enough for hours
    mIsEndless = count == kEndless;
    mFilled = mIsEndless ? 1 : std::clamp(count, 0, kMost);
    mDrops.assign(std::size_t(mFilled), drop);
}

void SpoutQueue::add(Drop drop, int count) {
    // Added drops replace an endless supply, which ends here.
    if (mIsEndless)
        mDrops.clear();
    mIsEndless = false;
    mDrops.insert(mDrops.end(), std::size_t(std::max(count, 0)), drop);
}

int SpoutQueue::countDue(float dt, float share) {
    // Carries the fraction over, so that slow rates still pour: 30 a second at steps of 1/60 s
    // gives 0.5, so 0 drops, then 1.0, so 1 drop.
    const float due = float(mPerSecond) * dt * share + mCarry;
    mCarry = due - float(int(due));
    return int(due);
}

void SpoutQueue::removeNext() {
    if (!mIsEndless && !mDrops.empty())
        mDrops.pop_front();
}

std::array<int, kFluidTypeCount> SpoutQueue::countKinds(int most) const {
    std::array<int, kFluidTypeCount> drops{};
    for (int i = 0; i < std::min(size(), most); ++i)
        ++drops[std::size_t(mDrops[std::size_t(i)].kind)];
    return drops;
}

}
