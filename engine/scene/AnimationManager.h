#pragma once

#include "engine/scene/Animation.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Tessaro {

// The animations of one skeleton. One plays at a time, or two while one fades into the other.
class AnimationManager {
public:
    enum PlayMode { kOnce = 0, kLoop = 1, kPingPong = 2 };

    explicit AnimationManager(Skeleton& skeleton) : mSkeleton(skeleton) {}
    ~AnimationManager() { clearAnimations(); }
    AnimationManager(const AnimationManager&) = delete;
    AnimationManager& operator=(const AnimationManager&) = delete;

    // An ".ani" file is an XML list, any other file is binary. With `names`, only these animations are
    // loaded.
    bool loadAnimations(const std::string& path, const std::set<std::string>& names = {});
    void clearAnimations();
    void addAnimation(std::unique_ptr<Animation> animation);   // replaces one with the same name
    Animation* getAnimation(const std::string& name);          // null if it is missing, which is logged

    // `loops` is how often the animation is repeated; below 0, endlessly. False if there is no such
    // animation.
    bool playAnimation(const std::string& name, PlayMode mode, int loops = 0, float startTime = 0);
    bool crossFade(const std::string& name, PlayMode mode, int loops, float startTime, float seconds);
    void pause();
    void resume();
    void stop();   // keeps the pose; resume() then starts from the beginning
    bool isPlaying() const { return mCurrent && mCurrent->playing; }
    const Animation* getCurrentAnimation() const { return mCurrent ? mCurrent->animation : nullptr; }

    void update(float dt);

    // The callback may start other animations, but it must not call clearAnimations().
    std::function<void(const AnimationEvent&)> onEvent;
    bool flipped = false;   // negates the values of numeric tracks
    float speed = 1;

private:
    // The progress of an animation that is being played. An animation that fades into itself has two of
    // these.
    struct Run {
        Animation* animation;
        PlayMode mode = kOnce;
        int loopsLeft = 0;
        float time = 0;
        bool playing = true;
        bool forward = true;
        bool stopped = false;   // keeps its pose, and resumes from the beginning
        std::size_t nextMarker = 0;
        std::vector<std::size_t> nextSpriteEvents = {};   // one for each sprite track
    };
    struct Happened {
        int code;
        int value = -1;
    };
    Animation* _find(const std::string& name, const char* caller);
    Run _begin(Animation& animation, PlayMode mode, int loops, float startTime);
    void _advance(Run& run, float dt);   // adds the events that happen during `dt` to mHappened
    void _apply(Run& run, float weight, AnimationBlend blend, bool withSprites);
    void _notify(const Animation& animation, Happened what);
    bool _loadBinary(const std::string& bytes, const std::set<std::string>& names);

    Skeleton& mSkeleton;
    std::map<std::string, std::unique_ptr<Animation>> mAnimations;
    std::vector<std::string> mCurveCollections;
    std::optional<Run> mCurrent;
    std::optional<Run> mFadingOut;
    int mRuns = 0;   // the number of animations that have been started
    float mFadeTime = 0;
    float mFadeDuration = 0;
    std::vector<Happened> mHappened;
};

}
