#pragma once

#include "game/data/LevelScore.h"
#include "game/ground/Ground.h"
#include "game/objects/FluidBalloon.h"
#include "game/objects/LevelServices.h"
#include "game/world/DuckReactions.h"
#include "game/world/FingerTools.h"
#include "game/world/FriendGulps.h"
#include "game/world/FriendMood.h"
#include "game/world/GroundEdge.h"
#include "game/world/GroundEffects.h"
#include "game/world/IntroEffects.h"
#include "game/world/LevelChallenges.h"
#include "game/world/LevelEffects.h"
#include "game/world/LevelFile.h"
#include "game/world/LevelFingers.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelObjects.h"
#include "game/world/LevelPowerups.h"
#include "game/world/LevelSounds.h"
#include "game/world/LevelStart.h"
#include "game/world/ObjectContacts.h"
#include "game/world/ObjectPlacement.h"
#include "game/world/ObjectReactions.h"
#include "game/world/Outlook.h"
#include "game/world/SoftBodyContacts.h"
#include "game/world/SoilGrowthPainter.h"
#include "game/world/Spade.h"
#include "game/world/TrickleSound.h"
#include "game/world/WorldListener.h"
#include "game/world/WorldPainter.h"

#include <memory>
#include <optional>

namespace Fluvo {

class SoilImage;

// One level while it is played. It owns the ground, the things in it, the friend, sounds, sparks and the
// referee, lets them work in their order, and answers what the things ask. It never looks for a screen:
// that one drives it.
//
//     mWorld->setCamera(camera.getPosition(), camera.getSize());
//     mWorld->preUpdate();   // fingers
//     for (mDue += World::kSpeed * dt; mDue >= World::kStep; mDue -= World::kStep)
//         mWorld->update(World::kStep);
//     mWorld->postUpdate(dt);
class World final : public LevelServices {
public:
    static constexpr float kStep = 0.016666668f;   // seconds, of every fixed step
    static constexpr float kSpeed = 1.5f;          // a level runs so much faster than the clock
    static constexpr Vector2 kNowhere = {-1, -1};

    // The level is there when this returns, whatever its files lack.
    explicit World(const LevelStart& start, WorldListener* listener = nullptr);
    World(const LevelStart& start, WorldListener* listener, LevelFile file);   // that may not be saved yet
    ~World() override;

    void setCamera(Vector2 centre, Vector2 size);   // what is seen, in every frame
    void preUpdate();
    void update(float dt);
    void postUpdate(float dt);
    enum Layers { kSoil = 1, kFluids = 2, kObjects = 4, kBackground = 8, kFriendsRoom = 16, kAllLayers = 31 };
    // The batch may hold what lies behind the level; it is left open or closed, as it was.
    void draw(Tessaro::SpriteBatch& batch, int layers = kAllLayers);

    // In world units. They are carried out in the next preUpdate.
    void queueTouchDown(int finger, Vector2 position);
    void queueTouchMoved(int finger, Vector2 position, Vector2 previous);
    void queueTouchUp(int finger, Vector2 position);
    void queueTouchTaken(int finger, Vector2 position);   // it may go on there

    const LevelStart& getStart() const { return mStart; }
    const LevelRules& getRules() const { return mFile.rules; }
    const Tessaro::PropertyList& getProperties() const { return mFile.properties; }
    int getParSeconds() const { return mFile.properties.getInt("ParTime", GameSettings::kUsualParSeconds); }
    std::string getLevelTag() const { return mFile.properties.getString("LevelTag"); }
    const AABB& getBounds() const { return mGround.field.play; }
    Vector2 getFocus() const { return mFocus; }             // where the friend lives; kNowhere without one
    Vector2 getStartPoint() const { return mStartPoint; }   // just above the first fluid
    int getStepCount() const { return mSteps; }

    void setGroundEdge(const GroundEdge& edge) { mGroundEdge = edge; }   // what is drawn above the ground
    const GroundEdge& groundEdge() const { return mGroundEdge; }
    void rebuildGraphics();   // after the graphics context was lost
    void stopAllSounds() { mSounds.stopAll(); }

    // Another friend moves in, with all that is his.
    void setMainCharacter(Character who);

    // What it is made of.
    Ground& ground() { return mGround; }
    LevelObjects& objects() { return mObjects; }            // ducks first of all
    LevelChallenges& challenges() { return mChallenges; }   // won or lost, and why
    const LevelChallenges& challenges() const { return mChallenges; }
    Outlook& outlook() { return mOutlook; }              // whether it can still be won
    LevelFriend* getFriend() { return mFriend.get(); }   // null without one
    LevelPowerups& powerups() { return mPowerups; }
    IntroEffects& introEffects() { return mIntroEffects; }   // what is performed before play, and after it
    LevelFingers& fingers() { return mFingers; }
    const FriendMood& friendMood() const { return mFriendMood; }
    LevelSounds& sounds() { return mSounds; }
    LevelEffects& effects() { return mEffects; }
    Spade& spade() { return mSpade; }
    ObjectPlacement& placement() { return mPlacement; }
    ObjectReactions& reactions() { return mReactions; }
    const SoilGrowthPainter& growth() const { return *mGrowth; }
    WorldListener* listener() const { return mListener; }

    // For the things in the level.
    FluidSimulation& fluid() override { return mGround.fluid; }
    Material materialAt(Vector2 point) const override { return mGround.soil.materialAt(point); }
    float cellSize() const override { return mGround.soil.grid().absoluteCellSize().x; }
    AABB cameraBounds() const override { return mCamera; }
    Character character() const override { return getRules().guest.value_or(mStart.character); }
    LevelType type() const override { return mStart.type; }
    ChallengeType challenge() const override {
        return mStart.type == kChallengeLevel ? getRules().challenge.value_or(mStart.challenge)
                                              : ChallengeType();
    }
    bool isNight() const override { return mStart.isExpert; }
    bool castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open, float minimum,
                  RayHit& hit) const override;
    void fluidPoured(const Spout& spout, FluidType kind, Vector2 at) override {
        mReactions.fluidPoured(spout, kind, at);
    }
    int goalReached(Spout& goal, FluidType kind, int amount) override {
        return mChallenges.onFluidReachedGoal(goal, kind, amount);
    }
    void duckDid(const DuckEvent& event) override { mDuckReactions.duckDid(event); }
    void duckEnded(StarSeed& duck, bool isFull) override { mChallenges.onDuckEvent(duck, isFull); }
    void duckTransformed(StarSeed& duck) override;
    bool isLost() const override { return mChallenges.hasFailed(); }
    void slides(float distance) override { mReactions.slides(distance); }
    void switched(Switch& button, bool on) override { mReactions.switched(button, on); }
    void switchKnocked(Switch& button) override { mReactions.switchKnocked(button); }
    void collected(Collectible& thing) override { mReactions.collected(thing); }
    void bombExploded(Bomb& bomb) override { mReactions.bombExploded(bomb); }
    void algaeEaten(Algae& patch, GridCell cell, bool byOoze) override {
        mReactions.algaeEaten(patch, cell, byOoze);
    }
    void fluidTurned(FluidType from, FluidType into, Vector2 at) override {
        mReactions.fluidTurned(from, into, at);
    }
    void icicleDripped() override { mSounds.playOneOf(LevelSounds::IcicleDrips); }
    void balloonFilled(FluidBalloon& balloon, FluidType kind) override {
        mReactions.balloonFilled(balloon, kind);
    }
    void balloonLetGo(FluidBalloon&) override { mReactions.balloonLetGo(); }
    void balloonPopped(FluidBalloon& balloon, int why) override {
        mReactions.balloonPopped(balloon, why == FluidBalloon::Tapped);
    }
    void windTurned(InteractiveObject& source, bool on) override { mReactions.windTurned(source, on); }
    void windBlows(const InteractiveObject& source) override { mReactions.windBlows(source); }

private:
    World(const LevelStart& start, WorldListener* listener, const LevelFile& file, const SoilImage& image);
    void _placeFriend();
    void _addShower(Vector2 place);
    void _serveFood();
    void _exchangeThings(Character who);
    void _startRegions();
    Vector2 _turned(Vector2 place) const;
    float _lowestInRush() const;
    void _cullExpiredParticles();

    const LevelStart mStart;
    WorldListener* const mListener;
    const LevelFile mFile;
    Ground mGround;
    LevelSounds mSounds;
    TrickleSound mTrickle{mGround.fluid, mSounds};
    LevelEffects mEffects;
    Spade mSpade{mGround.soil, mEffects, mSounds};
    LevelObjects mObjects;
    ObjectPlacement mPlacement{mStart, mFile.rules, *this, mGround, mObjects};
    ObjectContacts mContacts{mGround, mObjects};
    SoftBodyContacts mSoftContacts{mGround, mObjects};
    Outlook mOutlook{*this};
    LevelChallenges mChallenges;
    LevelFingers mFingers{mObjects, mSpade, mChallenges, mListener};
    FingerTools mTools{*this};
    GroundEffects mGroundEffects{*this};
    ObjectReactions mReactions{*this};
    DuckReactions mDuckReactions{*this};
    LevelPowerups mPowerups{*this};
    IntroEffects mIntroEffects{*this};
    FriendMood mFriendMood{*this};
    FriendGulps mFriendGulps{character()};
    std::unique_ptr<LevelFriend> mFriend;
    std::unique_ptr<SoilGrowthPainter> mGrowth;
    std::unique_ptr<WorldPainter> mPainter;
    GroundEdge mGroundEdge;

    AABB mCamera;
    Vector2 mFocus = kNowhere;
    Vector2 mStartPoint;
    int mSteps = 0;
};

}
