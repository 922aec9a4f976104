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

using ActorEvent = AnimationEvent;   // `animation` is the name that the game uses

struct ActorPlay {
    enum Mode { kOnce = 0, kRepeat = 1, kPingPong = 2 };
    enum Sounds { kAsBefore = -1, kAllSounds = 0, kNoSounds = 1, kSoundsOfBeginning = 2 };

    int mode = kOnce;
    int loops = 0;            // how often kRepeat repeats the animation; -1: endlessly
    bool crossFade = false;   // fades for half a second, if the animation allows it
    float startTime = 0;
    int sounds = kAsBefore;
};

// A character: a skeleton, the names and groups that the game uses for its animations, and the props,
// emitters and sounds that belong to them. If the skeleton or the description is missing, all calls are
// allowed but do nothing.
class SkeletonActor {
public:
    SkeletonActor();
    ~SkeletonActor();
    SkeletonActor(const SkeletonActor&) = delete;
    SkeletonActor& operator=(const SkeletonActor&) = delete;

    bool load(const std::string& name, const std::string& skeletonFile, const std::string& descriptionFile);
    bool loadSkeleton(const std::string& name, const std::string& file);
    // `groups` and `scenes` are lists separated by "|". They filter what is loaded, see
    // ActorDescription::load.
    bool loadAnimationDescription(const std::string& file, const std::string& groups = {},
                                  const std::string& scenes = {});
    bool isReady() const { return mDescribed && mPlaced; }

    // Places the actor and shows the props of that scene, or of all scenes if the name is empty. May be
    // called before the description is loaded.
    void setScene(Vector2 position, const std::string& scene = {}, Vector2 scale = {1, 1},
                  bool flipped = false);
    void setPosition(Vector2 position);
    void setAngle(float angle);
    void setColor(Color color);

    void playAnimation(const std::string& name, const ActorPlay& how = {});
    // Plays a random animation of the group, out of those that belong to the current scene. If none does, the
    // current animation is played again.
    void playAnimationFromGroup(const std::string& group, const ActorPlay& how = {});
    // Plays the next or the previous animation of the description, and returns its name in the skeleton.
    std::string stepAnimation(bool forward, const ActorPlay& how = {});

    bool hasAnimation(const std::string& name) const;
    bool hasGroup(const std::string& group) const;
    bool isCurrentAnimationInGroup(const std::string& group) const;
    std::string getCurrentAnimation() const;   // empty if there is none

    void update(float dt);
    enum Parts { kSkeleton = 1, kProps = 4, kEmitters = 8, kEverything = 13 };
    void draw(SpriteBatch& batch, int parts = kEverything);

    // One callback for each key, usually the listener's address. Callbacks are called in update() when an
    // animation ends or loops. They may remove each other or destroy the actor.
    void addCallback(const void* key, std::function<void(const ActorEvent&)> callback);
    void removeCallback(const void* key) { mCallbacks.erase(key); }

    Skeleton* getSkeleton() { return mSkeleton.get(); }   // null if none was loaded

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

    int mCurrent = -1;   // index in the description; -1: none
    ActorPlay mHow;      // how the current animation is played; `loops` counts down
    std::string mCurrentGroup;
    std::string mNextGroup;   // chosen when an animation has ended, played in the same update
    ActorPlay mNextHow;
    int mLastEvent = ActorEvent::kBegan;   // the last event that wasn't a marker
    bool mFinished = false;                // the skeleton has finished, but a prop may still play
    std::vector<ActorEvent> mEvents;       // reported in update()
    int mStarts = 0;                       // number of animations that have started each other in one call
    bool mHasCircle = false;               // whether an endless chain of such starts has been logged
    int mStepIndex = -1;
    Lifetime mLifetime;
};

}
