#pragma once

namespace Fluvo {

class FluidFate;
class LevelChallenges;
struct GroundEvent;
struct LevelParts;

// Shows pictures and plays sounds when soil and fluids react to each other.
class GroundEffects {
public:
    GroundEffects(LevelParts& level, LevelChallenges& challenges, FluidFate& fates)
        : mLevel(level), mChallenges(challenges), mFates(fates) {}

    void run(float dt);   // reads the events of the last step, and clears them

private:
    void _splash(const GroundEvent& event);

    LevelParts& mLevel;
    LevelChallenges& mChallenges;
    FluidFate& mFates;
    float mSinceSplash = 0;
};

}
