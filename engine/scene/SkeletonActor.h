#pragma once

#include "engine/core/Color.h"
#include "engine/core/Lifetime.h"
#include "engine/core/Vector2.h"
#include "engine/scene/AnimationEvent.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

class ActorProps;
class ParticleEmitter;
class Skeleton;
class SpriteBatch;
struct ActorAction;
struct ActorDescription;

using ActorEvent = AnimationEvent;   // with the game's name of the animation

// How an actor plays an animation.
struct ActorPlay {
    enum Mode { kOnce = 0, kRepeat = 1, kPingPong = 2 };
    enum Sounds { kAsBefore = -1, kAllSounds = 0, kNoSounds = 1, kSoundsOfBeginning = 2 };

    int mode = kOnce;
    int loops = 0;            // how often kRepeat starts again; -1 without end
    bool crossFade = false;   // in half a second, where the animation allows it
    float startTime = 0;
    int sounds = kAsBefore;
};

// A character: a skeleton, the names and groups under which the game knows its animations, and what comes
// with them, props, emitters and sounds. Without a skeleton or a description everything is allowed and
// nothing happens.
class SkeletonActor {
public:
    SkeletonActor();
    ~SkeletonActor();
    SkeletonActor(const SkeletonActor&) = delete;
    SkeletonActor& operator=(const SkeletonActor&) = delete;

    bool load(const std::string& name, const std::string& skeletonFile, const std::string& descriptionFile);
    bool loadSkeleton(const std::string& name, const std::string& file);
    // Lists divided by "|" restrict what is loaded; empty ones don't.
    bool loadAnimationDescription(const std::string& file, const std::string& groups = {},
                                  const std::string& scenes = {});
    bool isReady() const { return mDescribed && mPlaced; }   // described, and in a scene

    // Places the actor and shows the props of that scene; all of them for the empty name. May come before the
    // description.
    void setScene(Vector2 position, const std::string& scene = {}, Vector2 scale = {1, 1},
                  bool flipped = false);
    void setPosition(Vector2 position);
    void setAngle(float angle);
    void setColor(Color color);

    void playAnimation(const std::string& name, const ActorPlay& how = {});
    // Any member of the group that belongs to the scene; the current one again when none does.
    void playAnimationFromGroup(const std::string& group, const ActorPlay& how = {});
    // The next one in the file, or the one before; gives its name in the skeleton.
    std::string stepAnimation(bool forward, const ActorPlay& how = {});

    bool hasAnimation(const std::string& name) const;
    bool hasGroup(const std::string& group) const;
    bool isCurrentAnimationInGroup(const std::string& group) const;
    std::string getCurrentAnimation() const;   // empty when none

    void update(float dt);
    enum Parts { kSkeleton = 1, kProps = 4, kEmitters = 8, kEverything = 13 };
    void draw(SpriteBatch& batch, int parts = kEverything);

    // One callback for each key, usually the address of who listens. They hear of ends and loops in update(),
    // and may then remove each other, or the actor.
    void addCallback(const void* key, std::function<void(const ActorEvent&)> callback);
    void removeCallback(const void* key) { mCallbacks.erase(key); }

    Skeleton* getSkeleton() { return mSkeleton.get(); }   // null when none was loaded

private:
    void _place();
    void _createEmitters();
    void _play(int index, const ActorPlay& how);
    void _animationEvent(const AnimationEvent& event);
    void _run(const ActorAction& action);
    void _endWhenAllHave();
    void _chooseNextGroup();
    void _tell(const ActorEvent& event);

    std::unique_ptr<Skeleton> mSkeleton;
    std::unique_ptr<ActorDescription> mDescription;
    std::unique_ptr<ActorProps> mProps;
    std::vector<std::unique_ptr<ParticleEmitter>> mEmitters;
    std::map<const void*, std::function<void(const ActorEvent&)>> mCallbacks;

    Vector2 mPosition;
    Vector2 mScale = {1, 1};
    float mAngle = 0;
    bool mFlipped = false;
    std::string mScene;
    bool mDescribed = false;
    bool mPlaced = false;

    int mCurrent = -1;   // in the description
    ActorPlay mHow;      // the current one; its loops are those left
    std::string mCurrentGroup;
    std::string mNextGroup;   // chosen when an animation has ended, played in the same update
    ActorPlay mNextHow;
    int mLastEvent = ActorEvent::kBegan;   // no marker
    bool mFinished = false;                // the skeleton has; a prop may still play
    std::vector<ActorEvent> mEvents;       // to be told in the next update
    int mStarts = 0;                       // of animations that have started each other, in one call
    bool mHasCircle = false;               // among them; the log has it
    int mStepIndex = -1;
    Lifetime mLifetime;
};

}
