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

// Through this interface, objects ask about their level and report what happens.
class LevelServices {
public:
    virtual ~LevelServices() = default;

    virtual FluidSimulation& fluid() = 0;
    virtual Material materialAt(Vector2 point) const = 0;
    virtual float cellSize() const = 0;
    virtual AABB cameraBounds() const = 0;
    virtual Character character() const = 0;   // the friend of this level
    virtual LevelType type() const { return kNormalLevel; }
    virtual ChallengeType challenge() const { return {}; }
    virtual bool isNight() const { return false; }

    // Finds the first obstacle for wind: an object, or soil that is not in `open` and at least `minimum`
    // away. Ignores `asker`, its parent, ducks, and objects that let wind through.
    virtual bool castWind(const InteractiveObject& asker, Vector2 from, Vector2 to, MaterialSet open,
                          float minimum, RayHit& hit) const = 0;

    // A drop left the spout, or went on through a splitter.
    virtual void fluidPoured(const Spout& spout, FluidType kind, Vector2 at) = 0;
    // Fluid has reached a goal. Returns how many drops then pour over the friend. 0: the goal refuses the
    // fluid.
    virtual int goalReached(Spout& goal, FluidType kind, int amount) = 0;

    virtual void duckDid(const DuckEvent& event) = 0;
    virtual void duckEnded(StarSeed& duck, bool isFull) = 0;   // false: it was spoiled
    virtual void duckTransformed(StarSeed& duck) = 0;
    virtual bool isLost() const = 0;   // the attempt has already failed

    virtual void slides(float) {}             // an object has moved this far on its rail in this step
    virtual void switched(Switch&, bool) {}   // true: a button was pressed; false: the switch went off
    virtual void switchKnocked(Switch&) {}    // a finger tapped it
    virtual void collected(Collectible&) {}
    virtual void bombLit(Bomb&) {}
    virtual void bombExploded(Bomb&) {}
    virtual void algaeEaten(Algae&, GridCell, bool) {}   // true: by ooze, which may leave stone
    // A drop of the first kind became one of the second.
    virtual void fluidTurned(FluidType, FluidType, Vector2) {}
    virtual void fluidDrained(FluidType) {}   // one drop left the level through a drain
    virtual void icicleDripped() {}
    virtual void balloonFilled(FluidBalloon&, FluidType) {}   // with one drop from its spout
    virtual void balloonLetGo(FluidBalloon&) {}               // it left its spout
    virtual void balloonPopped(FluidBalloon&, int) {}         // FluidBalloon::PopReason
    // The object is the source of the wind: the fan itself, or the object that it is connected to.
    virtual void windTurned(InteractiveObject&, bool) {}
    virtual void windBlows(const InteractiveObject&) {}   // called in each step
};

}
