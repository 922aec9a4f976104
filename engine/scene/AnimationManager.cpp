/*
 * Loads a skeleton's animations from XML or binary data and plays them, with at most two runs at
 * once: mCurrent and, during a cross-fade, mFadingOut. update() moves the runs forward with
 * _advance(), which collects events in mHappened, then writes the pose with _apply(), and only
 * then reports the events through _notify(). The runs point to animations that mAnimations owns,
 * so whatever removes or replaces an animation must first reset the runs that use it. mRuns counts
 * the starts and lets update() notice that a listener has begun another animation.
 */
#include "engine/scene/AnimationManager.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/Logger.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/scene/CurveManager.h"
#include "engine/scene/Skeleton.h"

#include <algorithm>

namespace Tessaro {

bool AnimationManager::loadAnimations(const std::string& path, const std::set<std::string>& names) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return false;
    // The length is tested first, because size() - 4 would wrap around for a shorter path and
    // compare() would then throw.
    if (path.size() < 4 || path.compare(path.size() - 4, 4, ".ani") != 0) {
        // Animations that were read before the damage stay loaded, although the result is false.
        const bool isWhole = _loadBinary(file.bytes, names);
        if (!isWhole)
            Logger::printf("TessaroAnimation", Logger::Error, "%s is damaged\n", path.c_str());
        return isWhole;
    }

    XMLDocument document(file, "Animations");
    if (!document)
        return false;
    auto root = document.getRootIterator();
    if (std::string collection = root.getAttribute("curveCollection").asString(); !collection.empty()) {
        CurveManager::getManager()->loadCurveCollection(collection, names);
        // Every load adds an entry, even for a repeated name, so that clearAnimations() unloads as
        // often as was loaded.
        mCurveCollections.push_back(collection);
    }
    for (auto element = root.getChildNamedIterator("Animation"); element; ++element)
        if (names.empty() || names.count(element.getAttribute("name").asString()))
            addAnimation(Animation::createFromXml(element, mSkeleton));
    return true;
}

bool AnimationManager::_loadBinary(const std::string& bytes, const std::set<std::string>& names) {
    constexpr std::uint32_t kMagic = 0xC081DA11;
    BinaryReader reader(bytes);
    if (reader.readUInt32() != kMagic || reader.readUInt16() != 1)
        return false;
    reader.skip(2);
    std::uint32_t count = reader.readUInt32();
    if (std::string collection = reader.readString(); !collection.empty()) {
        CurveManager::getManager()->loadCurveCollection(collection, names);
        mCurveCollections.push_back(collection);
    }
    for (; count && reader; --count) {
        const std::size_t start = reader.offset();
        std::string name = reader.readString();
        // The size counts from the start of the name, not from here: a record that starts at 100
        // with a size of 60 ends at 160. So seek(end) finds the next record even if this one was
        // filtered out or read only in part.
        const std::size_t end = start + reader.readUInt32();
        if (names.empty() || names.count(name))
            if (auto animation = Animation::createFromBinary(reader, name, mSkeleton))
                addAnimation(std::move(animation));
        if (end < reader.offset())   // a broken file could make this loop endless
            break;
        reader.seek(end);
    }
    // Leaving the loop early keeps count above 0, so a bad size, missing records and leftover
    // bytes all give false.
    return reader && reader.eob() && count == 0;
}

void AnimationManager::clearAnimations() {
    // The runs go first, since they point to the animations that are destroyed next.
    mCurrent.reset();
    mFadingOut.reset();
    mAnimations.clear();
    for (const std::string& collection : mCurveCollections)
        CurveManager::getManager()->unloadCurveCollection(collection);
    mCurveCollections.clear();
}

void AnimationManager::addAnimation(std::unique_ptr<Animation> animation) {
    std::unique_ptr<Animation>& place = mAnimations[animation->getName()];
    // The assignment at the end destroys the old animation, so a run that still points to it must
    // be dropped before. Under a new name, the place is empty and no run is touched.
    if (place && mCurrent && mCurrent->animation == place.get())
        mCurrent.reset();
    if (place && mFadingOut && mFadingOut->animation == place.get())
        mFadingOut.reset();
    place = std::move(animation);
}

Animation* AnimationManager::_find(const std::string& name, const char* caller) {
    auto found = mAnimations.find(name);
    if (found != mAnimations.end())
        return found->second.get();
    Logger::printf("PFD", Logger::Error, "Cannot %s. Animation [%s] does not exist!\n", caller, name.c_str());
    return nullptr;
}

Animation* AnimationManager::getAnimation(const std::string& name) { return _find(name, "getAnimation"); }

AnimationManager::Run AnimationManager::_begin(Animation& animation, PlayMode mode, int loops,
                                               float startTime) {
    ++mRuns;
    Run run{.animation = &animation, .mode = mode, .loopsLeft = loops, .time = startTime};
    run.nextSpriteEvents.resize(animation.getSpriteTracks().size());
    // Counts the markers before startTime, which is the index of the first one to report, provided
    // that they are sorted by time. With markers at 1, 2 and 3 and a start at 2, nextMarker
    // becomes 1, so the marker at 2 is still to come.
    for (const auto& marker : animation.getMarkers())
        run.nextMarker += marker.time < startTime;
    return run;
}

bool AnimationManager::playAnimation(const std::string& name, PlayMode mode, int loops, float startTime) {
    Animation* wanted = _find(name, "playAnimation");
    if (!wanted)
        return false;
    mFadingOut.reset();
    mCurrent = _begin(*wanted, mode, loops, startTime);
    _apply(*mCurrent, 1, AnimationBlend::Replace, true);
    _notify(*wanted, {AnimationEvent::kBegan});
    return true;
}

bool AnimationManager::crossFade(const std::string& name, PlayMode mode, int loops, float startTime,
                                 float seconds) {
    if (!mCurrent)
        return playAnimation(name, mode, loops, startTime);
    Animation* wanted = _find(name, "crossFade");
    if (!wanted)
        return false;
    // Only reached if the name exists, so a wrong name leaves the current animation alone. If a
    // fade is already running, its older animation is dropped here.
    mFadingOut = std::move(mCurrent);
    mCurrent = _begin(*wanted, mode, loops, startTime);
    mFadeTime = 0;
    mFadeDuration = seconds;
    _apply(*mCurrent, 0, AnimationBlend::Add, true);   // starts its sprites; its nodes fade in
    _notify(*wanted, {AnimationEvent::kBegan});
    return true;
}

void AnimationManager::pause() {
    mSkeleton.pauseSpriteAnimations();   // sprites may play without an animation of the skeleton
    if (!mCurrent)
        return;
    mCurrent->playing = false;
    _notify(*mCurrent->animation, {AnimationEvent::kPaused});
}

void AnimationManager::resume() {
    mSkeleton.resumeSpriteAnimations();
    if (!mCurrent)
        return;
    // A stopped run is replaced by a new one that keeps only the repetitions still left; a paused
    // one goes on from its time.
    if (mCurrent->stopped)
        mCurrent = _begin(*mCurrent->animation, mCurrent->mode, mCurrent->loopsLeft, 0);
    mCurrent->playing = true;
    _notify(*mCurrent->animation, {AnimationEvent::kBegan});
}

void AnimationManager::stop() {
    if (!mCurrent)
        return;
    mCurrent->playing = false;
    mCurrent->stopped = true;
    _notify(*mCurrent->animation, {AnimationEvent::kStopped});
}

void AnimationManager::update(float dt) {
    if (!mCurrent)
        return;
    if (mFadingOut) {
        mFadeTime += dt;
        // Dropping the finished fade before the division below keeps the weight under 1, and a
        // fade of 0 seconds never divides by 0.
        if (mFadeTime >= mFadeDuration)
            mFadingOut.reset();
    }
    const float in = mFadingOut ? mFadeTime / mFadeDuration : 1;
    if (mFadingOut) {
        _advance(*mFadingOut, dt);
        // The old animation must be applied first, because it replaces the values to which the
        // current one then adds. After 0.5 of 2 seconds, the weights are 0.75 and 0.25.
        _apply(*mFadingOut, 1 - in, AnimationBlend::Replace, false);
    }
    mHappened.clear();   // events of the animation that fades out aren't reported
    _advance(*mCurrent, dt);
    _apply(*mCurrent, in, mFadingOut ? AnimationBlend::Add : AnimationBlend::Replace, true);
    if (mHappened.empty())
        return;
    // Report the events last, because a listener may start another animation. The remaining events are then
    // dropped.
    std::vector<Happened> happened;
    // The loop gets a list of its own, which a listener that calls update() can't change.
    happened.swap(mHappened);
    const int run = mRuns;
    for (std::size_t i = 0; i < happened.size() && run == mRuns; ++i)
        _notify(*mCurrent->animation, happened[i]);
}

void AnimationManager::_advance(Run& run, float dt) {
    if (!run.playing)
        return;
    const auto& markers = run.animation->getMarkers();
    const float length = run.animation->getLength();
    run.time += run.forward ? dt * speed : -dt * speed;
    for (; run.nextMarker < markers.size() && run.time >= markers[run.nextMarker].time; ++run.nextMarker)
        mHappened.push_back({AnimationEvent::kMarker, markers[run.nextMarker].value});

    if (run.forward ? run.time <= length : run.time >= 0)
        return;
    if (run.forward && run.mode == kPingPong) {
        // Reflects the overshoot at the end: with a length of 2, a time of 2.1 becomes 1.9.
        run.time = 2 * length - run.time;
        run.forward = false;
    } else if (run.mode == kOnce || run.loopsLeft == 0) {
        run.playing = false;
        mHappened.push_back({AnimationEvent::kFinished});
    } else {
        // Carries the overshoot into the next round. With a length of 2, 2.1 becomes 0.1 after a
        // forward pass, and -0.1 becomes 0.1 after the way back.
        run.time = run.forward ? run.time - length : -run.time;
        if (run.forward)
            run.nextMarker = 0;
        run.forward = true;
        // Only a positive number counts down, so a negative one never reaches 0 and repeats
        // endlessly.
        run.loopsLeft -= run.loopsLeft > 0;
        std::fill(run.nextSpriteEvents.begin(), run.nextSpriteEvents.end(), 0);
        mHappened.push_back({AnimationEvent::kLooped});
    }
}

void AnimationManager::_apply(Run& run, float weight, AnimationBlend blend, bool withSprites) {
    const Animation& animation = *run.animation;
    const float time = animation.snapped(run.time);
    for (const auto& track : animation.getNumericTracks())
        track.apply(time, weight, blend, flipped);
    for (const auto& track : animation.getNodeTracks())
        track.apply(time, weight, blend);
    if (withSprites)
        for (std::size_t i = 0; i < run.nextSpriteEvents.size(); ++i)
            animation.getSpriteTracks()[i].apply(time, run.nextSpriteEvents[i], animation.getName());
}

void AnimationManager::_notify(const Animation& animation, Happened what) {
    AnimationEvent event = {animation.getName(), what.code, what.value};
    if (animation.onEvent)
        animation.onEvent(event);
    if (onEvent)
        onEvent(event);
}

}
