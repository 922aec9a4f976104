#pragma once

#include "engine/core/AABB.h"
#include "game/data/Kinds.h"
#include "game/ground/Material.h"

#include <memory>
#include <string>

namespace Tessaro {
class PropertyList;
class SpriteBatch;
}

namespace Fluvo {

using Tessaro::AABB;
using Tessaro::Vector2;

class FluidSimulation;
class FriendMood;
class Ground;
class IntroEffects;
class LevelChallenges;
class LevelFingers;
class LevelFriend;
class LevelObjects;
class LevelPowerups;
class LevelSounds;
class ObjectPlacement;
class Outlook;
class SoilImage;
class SoilCutter;
class WorldListener;
struct GroundEdge;
struct LevelFile;
struct LevelParts;
struct LevelRules;
struct LevelStart;

// A level while it is played. It owns everything in the level and the classes that run it, and calls them in
// a fixed order. The gameplay screen uses it like this:
//
//     mWorld->setCamera(camera.getPosition(), camera.getSize());
//     mWorld->preUpdate();   // handles the touches
//     for (mDue += World::kSpeed * dt; mDue >= World::kStep; mDue -= World::kStep)
//         mWorld->update(World::kStep);
//     mWorld->postUpdate(dt);
class World final {
public:
    static constexpr float kStep = 0.016666668f;   // seconds per step
    static constexpr float kSpeed = 1.5f;          // a level runs faster than the clock by this factor

    // Builds the level, even if its files are missing or broken.
    explicit World(const LevelStart& start, WorldListener* listener = nullptr);
    // For the editor, whose level may not be saved yet.
    World(const LevelStart& start, WorldListener* listener, const LevelFile& file);
    ~World();

    void setCamera(Vector2 centre, Vector2 size);   // what the player sees; call it in every frame
    void preUpdate();
    void update(float dt);
    void postUpdate(float dt);
    void standStill(float dt);   // instead of these three: only the friend goes on, and sounds fade away
    // `layers` are those of WorldPainter; -1: all. An open batch is drawn first, then opened again.
    void draw(Tessaro::SpriteBatch& batch, int layers = -1);

    // Touches, in world units. The next preUpdate() handles them.
    void queueTouchDown(int finger, Vector2 position);
    void queueTouchMoved(int finger, Vector2 position, Vector2 previous);
    void queueTouchUp(int finger, Vector2 position);
    // For a touch that the game interrupts. A new touch near this position continues it.
    void queueTouchTaken(int finger, Vector2 position);

    const LevelStart& getStart() const;
    const LevelRules& getRules() const;
    const Tessaro::PropertyList& getProperties() const;
    int getParSeconds() const;
    std::string getLevelTag() const;
    const AABB& getBounds() const;
    Vector2 getFocus() const;                               // the middle of the friend; {-1, -1} without one
    Vector2 getStartPoint() const { return mStartPoint; }   // just above the first fluid
    int getStepCount() const { return mSteps; }
    Character character() const;   // the friend of this level
    LevelType type() const;
    float cellSize() const;
    Material materialAt(Vector2 point) const;

    void setGroundEdge(const GroundEdge& edge);   // what is drawn above the ground
    void rebuildGraphics();                       // after the graphics context was lost
    void stopAllSounds();

    // Another friend moves in, with other pipes, drains and food.
    void setMainCharacter(Character who);

    // The parts of the level.
    Ground& ground();
    FluidSimulation& fluid();
    LevelObjects& objects();         // ducks and everything else
    LevelChallenges& challenges();   // won or lost, and why
    const LevelChallenges& challenges() const;
    Outlook& outlook();         // whether it can still be won
    LevelFriend* getFriend();   // null without one
    LevelPowerups& powerups();
    IntroEffects& introEffects();   // effects before and after play
    LevelFingers& fingers();
    const FriendMood& friendMood() const;
    LevelSounds& sounds();
    SoilCutter& cutter();
    ObjectPlacement& placement();

private:
    struct Helpers;

    World(const LevelStart& start, WorldListener* listener, const LevelFile& file, const SoilImage& image);
    void _placeFriend();
    void _greet();
    void _addShower(Vector2 place);
    void _serveFood();
    void _exchangeThings(Character who);
    void _closeGround();
    void _startRegions();
    Vector2 _turned(Vector2 place) const;
    float _lowestInRush() const;

    const std::unique_ptr<LevelParts> mLevel;
    const std::unique_ptr<Helpers> mHelpers;
    Vector2 mStartPoint;
    int mSteps = 0;
};

}
