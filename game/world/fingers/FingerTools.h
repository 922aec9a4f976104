#pragma once

#include "engine/core/Vector2.h"

namespace Fluvo {

using Tessaro::Vector2;

class LevelFingers;
class ObjectReactions;
struct LevelParts;

// Applies the tool of a challenge wherever a finger touches the level.
class FingerTools {
public:
    FingerTools(LevelParts& level, const LevelFingers& fingers, ObjectReactions& reactions)
        : mLevel(level), mFingers(fingers), mReactions(reactions) {}

    void update(float dt);   // call it once per step

private:
    struct Spring;
    void _moveFluid(Vector2 place, const Spring& spring);
    bool _isSeparated(Vector2 finger, Vector2 drop) const;
    void _pour(Vector2 place, int drops);
    void _drill(Vector2 place);

    LevelParts& mLevel;
    const LevelFingers& mFingers;
    ObjectReactions& mReactions;
    float mDue = 0;   // drops that still have to be poured
};

}
