#pragma once

#include "engine/core/Lifetime.h"
#include "game/data/Kinds.h"
#include "game/ground/Grid.h"
#include "game/ground/Material.h"

#include <set>
#include <vector>

namespace Fluvo {

class Algae;
class Bomb;
class Collectible;
class FluidBalloon;
class FluidFate;
class InteractiveObject;
class LevelChallenges;
class Spout;
class Switch;
struct LevelParts;

// Responds to what objects do: plays sounds, shows pictures, makes holes in the soil, and reports to
// LevelChallenges.
class ObjectReactions {
public:
    ObjectReactions(LevelParts& level, LevelChallenges& challenges, FluidFate& fates)
        : mLevel(level), mChallenges(challenges), mFates(fates) {}

    void update(float dt);   // call it once per step

    void fluidPoured(const Spout& spout, FluidType kind, Vector2 at);
    void slides(float distance);
    void switched(Switch& button, bool on);
    void switchKnocked(Switch& button);
    void collected(Collectible& thing);
    void bombLit(Bomb& bomb);
    void bombExploded(Bomb& bomb);
    void algaeEaten(Algae& patch, GridCell cell, bool byOoze);
    void fluidTurned(FluidType from, FluidType into, Vector2 at);
    void fluidDrained(FluidType kind);
    void balloonFilled(FluidBalloon& balloon, FluidType kind);
    void balloonLetGo();
    void balloonPopped(FluidBalloon& balloon, bool byFinger);
    void windTurned(InteractiveObject& source, bool on);
    void windBlows(const InteractiveObject& source);

    // Removes soil and rock within `radius`, pushes fluid away, and hits the objects nearby. Between the two
    // radii, it only sets off bombs.
    void explode(Vector2 at, float radius, float power, float farRadius, const InteractiveObject* source);
    void blastObjects(Vector2 at, float radius, float farRadius, const InteractiveObject* source);

private:
    struct Pulse {
        Tessaro::LivePtr<InteractiveObject> source;
        float time = 0;
        int rings = 0;
    };
    MaterialSet _breakable() const;
    void _addRing(Vector2 at);

    LevelParts& mLevel;
    LevelChallenges& mChallenges;
    FluidFate& mFates;
    std::vector<Pulse> mPulses;
    std::vector<Tessaro::LivePtr<InteractiveObject>> mLitBombs;
    std::set<const Switch*> mSwitchesOn;
    int mWinds = 0;   // winds that blow now
};

}
