#pragma once

#include "engine/core/AABB.h"
#include "game/data/Kinds.h"
#include "game/ground/Grid.h"
#include "game/ground/Material.h"

namespace Fluvo {

enum ChallengeType : int;
class Algae;
class Bomb;
class Collectible;
class FluidBalloon;
class FluidSimulation;
class InteractiveObject;
class Spout;
class StarSeed;
class Switch;
struct DuckEvent;

struct RayHit {
    float distance = 0;
    Vector2 point;
    Vector2 normal;
    InteractiveObject* object = nullptr;   // null: soil
};

// All that the things in a level know of the world around them: what they may ask, and whom they tell.
class LevelServices {
public:
    virtual ~LevelServices() = default;

    virtual FluidSimulation& fluid() = 0;
    virtual Material materialAt(Vector2 point) const = 0;
    virtual float cellSize() const = 0;
    virtual AABB cameraBounds() const = 0;
    virtual Character character() const = 0;   // whose level it is
    virtual LevelType type() const { return kNormalLevel; }
    virtual ChallengeType challenge() const { return {}; }
    virtual bool isNight() const { return false; }

    // The first thing on the way that stops wind: an object, or soil that is not in `open`, at least
    // `minimum` away. Whoever asks, its parent, ducks and what lets wind through are passed over.
    virtual bool castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open,
                          float minimum, RayHit& hit) const = 0;

    // A drop left the spout, or went on through a splitter.
    virtual void fluidPoured(const Spout& spout, FluidType kind, Vector2 at) = 0;
    // Fluid has reached a goal. Answers how much of it the goal lets in; 0 refuses it.
    virtual int goalReached(Spout& goal, FluidType kind, int amount) = 0;

    virtual void duckDid(const DuckEvent& event) = 0;
    virtual void duckEnded(StarSeed& duck, bool isFull) = 0;   // full, or else spoiled
    virtual void duckTransformed(StarSeed& duck) = 0;
    virtual bool isLost() const = 0;   // the attempt fails already

    virtual void slides(float) {}             // something moves on its rail, so far in this step
    virtual void switched(Switch&, bool) {}   // a button went down, or the switch went off
    virtual void switchKnocked(Switch&) {}    // by a finger
    virtual void collected(Collectible&) {}
    virtual void bombLit(Bomb&) {}
    virtual void bombExploded(Bomb&) {}
    virtual void algaeEaten(Algae&, GridCell, bool) {}           // true: by ooze, which leaves stone
    virtual void fluidTurned(FluidType, FluidType, Vector2) {}   // a drop of this into one of that
    virtual void icicleDripped() {}
    virtual void balloonFilled(FluidBalloon&, FluidType) {}   // by its spout
    virtual void balloonLetGo(FluidBalloon&) {}               // of its spout
    virtual void balloonPopped(FluidBalloon&, int) {}         // FluidBalloon::PopReason
    // What drives the wind, the fan itself or the object that it is connected to.
    virtual void windTurned(InteractiveObject&, bool) {}
    virtual void windBlows(const InteractiveObject&) {}   // each step
};

}
