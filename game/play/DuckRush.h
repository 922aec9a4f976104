#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/scene/ParticleSystem.h"
#include "game/data/Kinds.h"
#include "game/play/RushBath.h"
#include "game/play/VelocityCamera.h"

#include <vector>

namespace Tessaro {
class SkeletonActor;
class SpriteBatch;
class Texture;
}

namespace Fluvo {

class DuckRow;
struct Stage;

// Runs a duck rush: a level that scrolls by itself while the player leads fluid from duck to duck. The friend
// moves along on the screen. After a win, the ducks are counted with sparkles.
class DuckRush {
public:
    DuckRush(Stage& stage, const DuckRow& ducks);
    ~DuckRush();

    void levelStarted();
    void update(float dt, bool isWon);
    void start();   // call it at the first touch
    void fail();
    void buttonPressed(int id);
    bool isFinaleRunning() const { return mFinale == Finale::Running; }

    void drawBath(Tessaro::SpriteBatch& batch) const { mBath.draw(batch); }   // in world coordinates
    void drawFriend(Tessaro::SpriteBatch& batch) const;                       // in world coordinates
    void drawSparkles(Tessaro::SpriteBatch& batch) const;                     // in screen coordinates

private:
    enum class Finale { Ahead, Running, Over };

    bool _isRush() const;
    Character _rider() const;
    bool _runsUpwards() const;
    bool _isPlayerAhead() const;
    float _placeOnRun(float share) const;   // returns the camera's y; `share`: 0 at the start, 1 at the end
    void _loadFriend();
    void _placeFriend(float dt);
    void _showProgress() const;
    void _playFinale();
    void _sparkle(Tessaro::Vector2 from, int count);

    Stage& mStage;
    const DuckRow& mDucks;
    VelocityCamera mScroll;
    Finale mFinale = Finale::Ahead;
    RushBath mBath;
    Tessaro::SharedPtr<Tessaro::SkeletonActor> mFriend;
    Tessaro::ParticleSystem mSparkles;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mSparklePictures;
};

}
