#pragma once

#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"
#include "game/play/SpecialDuckEntrance.h"
#include "game/play/TuneLesson.h"

#include <functional>

namespace Fluvo {

enum ChallengeType : int;

// What a level shows before it is played: its ducks pop in one by one, or it explains what its challenge is
// about. Until that is over nobody digs and no fluid reaches a duck.
class LevelIntro {
public:
    // Some challenges change the ground: `rebuildLevel` sets it up anew on the way.
    LevelIntro(Stage& stage, std::function<void()> rebuildLevel)
        : mStage(stage), mRebuildLevel(std::move(rebuildLevel)), mSpecialDucks(stage), mTune(stage) {}

    void prepare();   // what is seen before it starts
    void start();
    void cutShort();   // what the player has seen before
    void skip();       // everything is there at once, but ducklings come one by one
    bool isRunning() const { return mIsRunning; }

    void update(float dt) { mSpecialDucks.update(dt); }
    void draw(Tessaro::SpriteBatch& batch) const { mSpecialDucks.draw(batch); }   // in the level
    float getVeil() const { return mVeil; }                                       // over everything, 0 to 1

private:
    void _begin();
    void _showDucks();
    ChallengeType _challenge() const;
    void _showChallenge();
    void _turnOver();
    void _markForbidden(bool withCamera);
    void _showWanted();
    void _showTool();
    void _swapGoal();
    void _finish();

    void _wait(float seconds);
    void _then(std::function<void()> action);
    void _fadeVeil(float from, float to, float seconds);
    Tessaro::Vector2 _focus() const;

    Stage& mStage;
    std::function<void()> mRebuildLevel;
    SpecialDuckEntrance mSpecialDucks;
    TuneLesson mTune;
    bool mIsRunning = false;
    float mVeil = 0;
};

}
