#pragma once

#include "engine/core/Vector2.h"
#include "game/data/Kinds.h"
#include "game/play/SpecialDuckEntrance.h"
#include "game/play/TuneLesson.h"

#include <functional>

namespace Fluvo {

enum ChallengeType : int;

// The presentation of a level before play: the ducks appear one by one, or the challenge is explained. Until
// it is over, the player can't dig, and fluid can't fill ducks.
class LevelIntro {
public:
    // `rebuildLevel` is called during the presentation if the challenge turns the level upside-down.
    LevelIntro(Stage& stage, std::function<void()> rebuildLevel)
        : mStage(stage), mRebuildLevel(std::move(rebuildLevel)), mSpecialDucks(stage), mTune(stage) {}

    void prepare();   // sets up what is visible before start()
    void start();
    void cutShort();   // call it if the player has seen this presentation before
    void skip();       // shows everything at once; only ducklings still come one by one
    bool isRunning() const { return mIsRunning; }

    void update(float dt) { mSpecialDucks.update(dt); }
    void draw(Tessaro::SpriteBatch& batch) const { mSpecialDucks.draw(batch); }   // in world coordinates
    float getVeil() const { return mVeil; }   // opacity of a dark cover over everything, 0 to 1

private:
    void _begin();
    void _showDucks();
    ChallengeType _challenge() const;
    void _showChallenge();
    void _turnOver();
    void _markForbidden(bool withCamera);
    void _showWanted();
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
