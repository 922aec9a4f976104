/*
 * Stands between the objects of a level and the classes that run it. Objects know only the
 * LevelServices interface; this class answers their questions straight from LevelParts and hands
 * their events on. What counts for winning goes to the challenges, while what is seen, heard or
 * blown up goes to the reactions. It keeps no state of its own, so an answer always reflects the
 * present moment.
 */
#pragma once

#include "game/objects/FluidBalloon.h"
#include "game/objects/LevelServices.h"
#include "game/world/LevelParts.h"
#include "game/world/effects/DuckReactions.h"
#include "game/world/effects/ObjectReactions.h"
#include "game/world/winning/LevelChallenges.h"

namespace Fluvo {

// Gives the objects of a level the information that they need, and passes on their events.
class WorldServices final : public LevelServices {
public:
    // May only store the references: World::Helpers builds this object before the other three.
    WorldServices(LevelParts& level, LevelChallenges& challenges, ObjectReactions& reactions,
                  DuckReactions& duckReactions)
        : mLevel(level), mChallenges(challenges), mReactions(reactions), mDuckReactions(duckReactions) {}

    FluidSimulation& fluid() override { return mLevel.ground.fluid; }
    Material materialAt(Vector2 point) const override { return mLevel.ground.soil.materialAt(point); }
    float cellSize() const override { return mLevel.cellSize(); }
    // The view as last set by World::setCamera(), which may have moved since the previous frame.
    AABB cameraBounds() const override { return mLevel.camera; }
    Character character() const override { return mLevel.character(); }
    LevelType type() const override { return mLevel.start.type; }
    ChallengeType challenge() const override;
    // Night is nothing separate: expert levels are the ones that play in it.
    bool isNight() const override { return mLevel.start.isExpert; }
    bool castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open, float minimum,
                  RayHit& hit) const override;

    void fluidPoured(const Spout& spout, FluidType kind, Vector2 at) override {
        mReactions.fluidPoured(spout, kind, at);
    }
    // The result comes from the challenges and is returned unchanged to the goal.
    int goalReached(Spout& goal, FluidType kind, int amount) override {
        return mChallenges.onFluidReachedGoal(goal, kind, amount);
    }
    // Leads to effects and sounds only. That a duck is finished reaches the challenges through
    // duckEnded(), so one call can't stand in for the other.
    void duckDid(const DuckEvent& event) override { mDuckReactions.duckDid(event); }
    void duckEnded(StarSeed& duck, bool isFull) override { mChallenges.onDuckEvent(duck, isFull); }
    void duckTransformed(StarSeed& duck) override;
    // True once the challenge has failed, not when a single duck is lost.
    bool isLost() const override { return mChallenges.hasFailed(); }
    void slides(float distance) override { mReactions.slides(distance); }
    void switched(Switch& button, bool on) override { mReactions.switched(button, on); }
    void switchKnocked(Switch& button) override { mReactions.switchKnocked(button); }
    void collected(Collectible& thing) override { mReactions.collected(thing); }
    void bombLit(Bomb& bomb) override { mReactions.bombLit(bomb); }
    void bombExploded(Bomb& bomb) override { mReactions.bombExploded(bomb); }
    void algaeEaten(Algae& patch, GridCell cell, bool byOoze) override {
        mReactions.algaeEaten(patch, cell, byOoze);
    }
    void fluidTurned(FluidType from, FluidType into, Vector2 at) override {
        mReactions.fluidTurned(from, into, at);
    }
    void fluidDrained(FluidType kind) override { mReactions.fluidDrained(kind); }
    // Needs no reaction besides a sound, so it goes directly to the sounds of the level.
    void icicleDripped() override { mLevel.sounds.playOneOf(LevelSounds::IcicleDrips); }
    void balloonFilled(FluidBalloon& balloon, FluidType kind) override {
        mReactions.balloonFilled(balloon, kind);
    }
    void balloonLetGo(FluidBalloon&) override { mReactions.balloonLetGo(); }
    // The reactions only need to know whether a finger popped it, so every other reason becomes
    // false.
    void balloonPopped(FluidBalloon& balloon, int why) override {
        mReactions.balloonPopped(balloon, why == FluidBalloon::Tapped);
    }
    void windTurned(InteractiveObject& source, bool on) override { mReactions.windTurned(source, on); }
    void windBlows(const InteractiveObject& source) override { mReactions.windBlows(source); }

private:
    // None of these are owned. They must live as long as the objects, which may still call while
    // they are destroyed.
    LevelParts& mLevel;
    LevelChallenges& mChallenges;
    ObjectReactions& mReactions;
    DuckReactions& mDuckReactions;
};

}
