#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector2.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Tessaro {

class Skeleton;
class SpriteBatch;

struct ActorEvent {
    enum Code { kBegan = 1, kPaused = 2, kStopped = 4, kLooped = 8, kFinished = 16, kMarker = 32 };

    std::string animation;
    int code;
    int value = -1;   // of a marker: its number within the animation
};

// How an actor plays an animation.
struct ActorPlay {
    enum Mode { kOnce = 0, kRepeat = 1, kPingPong = 2 };
    enum Sounds { kAsBefore = -1, kAllSounds = 0, kNoSounds = 1, kSoundsOfBeginning = 2 };

    int mode = kOnce;
    int loops = 0;           // how often kRepeat starts again; -1 without end
    bool crossFade = true;   // in half a second, where the animation allows it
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
    bool isReady() const;   // described, and in a scene

    // Places the actor and shows the props of that scene; all of them for the empty name. May come before the
    // description.
    void setScene(Vector2 position, const std::string& scene = {}, Vector2 scale = {1, 1},
                  bool flipped = false);
    void setPosition(Vector2 position);
    void setAngle(float angle);
    void setColor(Color color);

    void playAnimation(const std::string& name, const ActorPlay& how = {});
    // Any member of the group that belongs to the scene.
    void playAnimationFromGroup(const std::string& group, const ActorPlay& how = {});
    std::string stepAnimation(bool forward,
                              const ActorPlay& how = {});   // the next one in the file, and its name

    bool hasGroup(const std::string& group) const;
    bool isCurrentAnimationInGroup(const std::string& group) const;
    std::string getCurrentAnimation() const;   // empty when none

    void update(float dt);
    enum Parts { kSkeleton = 1, kProps = 4, kEmitters = 8, kEverything = 13 };
    void draw(SpriteBatch& batch, int parts = kEverything);

    // One callback for each key, usually the address of who listens.
    void addCallback(const void* key, std::function<void(const ActorEvent&)> callback);
    void removeCallback(const void* key);

    Skeleton* getSkeleton() { return mSkeleton.get(); }   // null when none was loaded

private:
    std::unique_ptr<Skeleton> mSkeleton;
    std::map<const void*, std::function<void(const ActorEvent&)>> mCallbacks;
};

}
