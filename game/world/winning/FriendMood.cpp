/*
 * Compares the state of the level in each frame with that of the frame before, and turns the
 * differences into movements of the friend, a lasting worry, and timers that tell how long nothing
 * has happened. update() takes one snapshot, which the helpers compare with mLast, so mLast may be
 * replaced only after they have run. Worry builds up slowly from the answers of the Outlook, while
 * danger is searched for only four times a second.
 */
#include "game/world/winning/FriendMood.h"

#include "game/objects/Spout.h"
#include "game/world/LevelParts.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/Outlook.h"

#include <algorithm>

namespace Fluvo {

namespace {

// Movements, by the names that the friends' files have for them.
constexpr const char* kHop = "ChallengeStart";
constexpr const char* kStretch = "Waiting";
constexpr const char* kFlinch = "Explosion";
constexpr const char* kWorry = "Worried";

}

FriendMood::Progress FriendMood::_measure() const {
    Progress now{.work = mFingers.getWorkCount(),
                 .fullDucks = mChallenges.countCollectedDucks(),
                 .lostDucks = mChallenges.countLostDucks()};
    for (const LevelChallenges::Goal& goal : mChallenges.getGoals())
        now.dropsForFriend += int(goal.filled);
    for (const auto& duck : mLevel.objects.ducks())
        if (duck)
            now.dropsForDucks += duck->getCollected();
    return now;
}

bool FriendMood::isWaiting() const {
    constexpr float kPatience = 8;                         // seconds
    const bool hasBegun = mFingers.getStrokeCount() > 0;   // before that, the player may look and think
    return hasBegun && mStill > kPatience && !mChallenges.isWon() && !mChallenges.hasFailed();
}

// Whether a harmful fluid is on its way to a goal.
bool FriendMood::_isDangerNear() {
    constexpr float kNear = 9, kFast = 6;   // units, units per second
    const FluidSimulation& fluid = mLevel.ground.fluid;
    return std::any_of(mChallenges.getGoals().begin(), mChallenges.getGoals().end(), [&](const auto& goal) {
        const Vector2 place = goal.spout->getWorldPosition2D(), reach(kNear, kNear);
        mNear.clear();
        fluid.findIn({place - reach, place + reach}, mNear);
        return std::any_of(mNear.begin(), mNear.end(), [&](int particle) {
            const Vector2 way = (place - fluid.position(particle)).normalized();
            // The dot product is the part of the velocity that points at the spout. A drop that
            // moves at 10 units per second, but at 60 degrees to the way there, counts with 5 and
            // is no danger.
            return mChallenges.isHarmful(fluid.kindOf(particle)) && !fluid.fromCharacter(particle) &&
                   dot(fluid.velocity(particle), way) > kFast;
        });
    });
}

void FriendMood::_show(const char* movement, float pause) {
    LevelFriend* resident = mLevel.resident.get();
    // A movement that can't be played now is dropped, not queued: the next snapshot no longer
    // shows what caused it.
    if (mPause > 0 || !resident || !resident->isIdle())
        return;
    resident->play(movement);
    mPause = pause;
}

// Whether the ones who have to drink next have got a drop: ducks that must wake up, or else the friend.
bool FriendMood::_givesHope(const Progress& now) const {
    return mChallenges.lacksDucks()
               ? now.dropsForDucks > mLast.dropsForDucks || now.fullDucks > mLast.fullDucks
               : now.dropsForFriend > mLast.dropsForFriend;
}

// Waves and moving things may change the answer for a moment, but not the mood. Neither does a single drop.
void FriendMood::_worry(const Progress& now, float dt) {
    constexpr float kMostDoubt = 2.5f, kHopeOfDrop = 1;   // seconds
    // A frame with a helpful drop takes away 1 second, so full doubt needs three of them: 2.5,
    // 1.5, 0.5, 0. In other frames doubt changes only while the fingers' work stays the same, and
    // not before their first change.
    if (_givesHope(now))
        mDoubt = std::max(mDoubt - kHopeOfDrop, 0.0f);
    else if (now.work > 0 && now.work == mLast.work)
        mDoubt =
            std::clamp(mDoubt + (mOutlook.findAnswer() == Outlook::CanBeWon ? -dt : dt), 0.0f, kMostDoubt);
    // Between the two ends the old mood stays, which keeps the friend from switching to and fro.
    if (mDoubt == 0 || mDoubt == kMostDoubt)
        mIsWorried = mDoubt > 0;
}

void FriendMood::update(float dt) {
    constexpr float kBetweenLooks = 0.25f;
    constexpr float kMostDrought = 12, kReliefOfDrop = 3;   // seconds
    LevelFriend* resident = mLevel.resident.get();
    if (mChallenges.isWon() || mChallenges.hasFailed()) {
        mIsWorried = mIsWorried && mChallenges.hasFailed();
        if (resident)
            resident->setWorried(mChallenges.hasFailed());
        return;
    }
    mPause -= dt;
    const Progress now = _measure();
    mStill = now == mLast ? mStill + dt : 0;
    const bool givesHope = _givesHope(now);
    mThirsty = givesHope ? 0 : mThirsty + dt;
    // After 12 seconds or more without a helpful drop, four frames with one bring this back to 0.
    mDrought = std::clamp(mDrought + (givesHope ? -kReliefOfDrop : dt), 0.0f, kMostDrought);
    _worry(now, dt);
    if (resident)
        resident->setWorried(mIsWorried);
    if (now.fullDucks > mLast.fullDucks)
        _show(kHop, 0);
    else if (now.lostDucks > mLast.lostDucks)
        _show(kWorry, 3);
    else if (now.dropsForFriend > mLast.dropsForFriend || now.dropsForDucks > mLast.dropsForDucks)
        _show(kStretch, 5);
    mLast = now;
    if ((mLookIn -= dt) <= 0) {
        mLookIn = kBetweenLooks;
        const bool wasFrightened = mIsFrightened;
        mIsFrightened = _isDangerNear();
        // Only the change to danger makes the friend flinch, so a lasting stream of harmful fluid
        // doesn't repeat it.
        if (mIsFrightened && !wasFrightened)
            _show(kFlinch, 3);
    }
}

}
