#pragma once

#include "engine/core/Lifetime.h"
#include "game/ground/Material.h"
#include "game/objects/InteractiveObject.h"
#include "game/world/WorldListener.h"

#include <map>
#include <optional>
#include <vector>

namespace Fluvo {

class LevelChallenges;
class LevelObjects;
class SoilCutter;

// What fingers do in a level: each one digs, holds an object, or uses the tool of a challenge.
class LevelFingers {
public:
    // Half the width of what a finger digs, in world units (a phone's screen is 64 wide), normally and in
    // bonus levels.
    static constexpr float kFinger = 3, kWideFinger = 5;

    // Fingers leave this many columns of cells at the sides of a level, so that no fluid runs out there.
    // Where the channel beside them is very narrow, the soil may crumble down to the outermost column.
    static constexpr int kSides = 2;

    // They also leave this many rows at the top. Only a finger that goes out into the sky, or comes from
    // there, opens a shaft to it. A stroke along the surface would cut a wide piece out of it.
    static constexpr int kRoof = 1;

    // What fingers can do in this level.
    struct Skill {
        MaterialSet diggable;
        float radius;
        bool hasTool;              // fingers use a tool instead of digging
        bool removesDecorations;   // with a tap
        bool drawsLines;           // a finger only digs after it has moved
    };

    LevelFingers(LevelObjects& objects, SoilCutter& cutter, LevelChallenges& challenges,
                 WorldListener* listener)
        : mObjects(objects), mCutter(cutter), mChallenges(challenges), mListener(listener) {}

    void queue(const FingerReport& touch) { mQueue.push_back(touch); }
    void work(const Skill& skill);   // handles the queued touches

    // Returns the object that a finger there would hold. Null: it would dig.
    InteractiveObject* findAt(Vector2 point) const;
    bool isDrawing() const;                                 // a touch that counts hasn't ended yet
    int getStrokeCount() const { return mStrokeCount; }     // strokes that dug or used a tool
    int getWorkCount() const { return mWorkCount; }         // grows while a finger changes anything
    bool hasDugChannel() const { return mHasDugChannel; }   // taps only dig holes
    const std::map<int, Vector2>& getToolPlaces() const { return mTools; }   // by finger

private:
    struct Finger {
        bool holds = false;
        bool presses = false;   // the object reacts to it; not if the finger slid there from another one
        Tessaro::LivePtr<InteractiveObject> object;   // null when the object is gone; then the finger digs
        Vector2 start;                                // where the finger went down, or last held an object
        bool hasLeftStart = false;
        bool hasDug = false;
        bool isCounted = false;   // whether it was counted as a touch
        bool isOutside = false;   // in the sky above the ground
        float shaft = 0;          // horizontal place where it last passed the surface
    };
    void _down(const FingerReport& touch);
    void _move(const FingerReport& touch);
    void _up(const FingerReport& touch);
    void _take(const FingerReport& touch);
    InteractiveObject* _slide(Finger& finger, InteractiveObject& held, const FingerReport& touch);
    const Finger* _findLeader(const InteractiveObject& object) const;
    void _keepPressed(InteractiveObject& object);
    void _count(Finger& finger);
    bool _dig(Finger& finger, const FingerReport& touch);
    bool _passesSurface(Finger& finger, Vector2 from, Vector2 to) const;
    static bool _isBuried(const InteractiveObject& object);
    static Vector2 _digStart(const InteractiveObject& held, Vector2 finger);
    bool _pop(InteractiveObject* object);
    void _tell(const FingerReport& touch, bool hit);

    LevelObjects& mObjects;
    SoilCutter& mCutter;
    LevelChallenges& mChallenges;
    WorldListener* const mListener;
    Skill mSkill = {};
    std::vector<FingerReport> mQueue;
    std::map<int, Finger> mFingers;
    std::map<int, Vector2> mTools;
    std::optional<Vector2> mTaken;   // where the last stroke was interrupted; a finger may continue it there
    int mStrokeCount = 0, mWorkCount = 0;
    bool mHasDugChannel = false;
};

}
