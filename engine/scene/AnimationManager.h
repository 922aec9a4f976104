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

    // An ".ani" file is an XML list, any other a binary one. With `names`, only these animations are made.
    bool loadAnimations(const std::string& file, const std::set<std::string>& names = {});
    void clearAnimations();
    void addAnimation(std::unique_ptr<Animation> animation);   // takes the place of one with the same name
    Animation* getAnimation(const std::string& name);          // null, and an error in the log, when missing

    // `loops` counts how often it starts again; below 0 without end. They tell whether there is such an
    // animation.
    bool playAnimation(const std::string& name, PlayMode mode, int loops = 0, float startTime = 0);
    bool crossFade(const std::string& name, PlayMode mode, int loops, float startTime, float seconds);
    void pause();
    void resume();
    void stop();   // the pose stays; resume starts again from the beginning
    bool isPlaying() const { return mCurrent && mCurrent->playing; }
    const Animation* getCurrentAnimation() const { return mCurrent ? mCurrent->animation : nullptr; }

    void update(float dt);

    // May start other animations at once, but not clear them.
    std::function<void(const AnimationEvent&)> onEvent;
    bool flipped = false;   // for numeric tracks
    float speed = 1;

private:
    // A way through a clip. A clip that fades into itself has two.
    struct Run {
        Animation* animation;
        PlayMode mode = kOnce;
        int loopsLeft = 0;
        float time = 0;
        bool playing = true;
        bool forward = true;
        bool stopped = false;   // holds its pose, and resumes from the beginning
        std::size_t nextMarker = 0;
        std::vector<std::size_t> nextSpriteEvents = {};   // one for each sprite track
    };
    struct Happened {
        int code;
        int value = -1;
    };
    Animation* _find(const std::string& name, const char* caller);
    Run _begin(Animation& animation, PlayMode mode, int loops, float startTime);
    void _advance(Run& run, float dt);   // notes in mHappened what it passed
    void _apply(Run& run, float weight, AnimationBlend blend, bool withSprites);
    void _notify(const Animation& animation, Happened what);
    bool _loadBinary(const std::string& bytes, const std::set<std::string>& names);

    Skeleton& mSkeleton;
    std::map<std::string, std::unique_ptr<Animation>> mAnimations;
    std::vector<std::string> mCurveCollections;
    std::optional<Run> mCurrent;
    std::optional<Run> mFadingOut;
    int mRuns = 0;   // how many have begun
    float mFadeTime = 0;
    float mFadeDuration = 0;
    std::vector<Happened> mHappened;
};

}
