/*
 * Plays a skeleton's animations by the names and groups of a description, and carries out the
 * sounds, prop changes, emitter changes and further animations tied to them. _play() starts a clip
 * on the skeleton's AnimationManager, whose events come back through _animationEvent() to _run(),
 * where an action may call _play() again. update() advances the skeleton, props and emitters, then
 * settles whether the animation has ended, which may restart it, tell the callbacks and start a
 * follow-up. The skeleton has to be loaded before the description, because markers, props and
 * emitters are attached to the skeleton that exists at that time.
 */
#include "engine/scene/SkeletonActor.h"

#include "engine/core/Logger.h"
#include "engine/core/Random.h"
#include "engine/core/StringHelper.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/ActorDescription.h"
#include "engine/scene/ActorProps.h"
#include "engine/scene/ParticleEmitter.h"
#include "engine/scene/Skeleton.h"
#include "engine/sound/SoundManager.h"

#include <cmath>
#include <utility>

namespace Tessaro {

namespace {

constexpr float kFadeSeconds = 0.5f;

std::set<std::string> filterOf(const std::string& list) {
    std::vector<std::string> names = StringHelper::split(list, '|');
    return {names.begin(), names.end()};
}

}

SkeletonActor::SkeletonActor()
    : mDescription(std::make_unique<ActorDescription>()), mProps(std::make_unique<ActorProps>()) {}
SkeletonActor::~SkeletonActor() = default;

bool SkeletonActor::load(const std::string& name, const std::string& skeletonFile,
                         const std::string& descriptionFile) {
    bool loaded = loadSkeleton(name, skeletonFile);
    // The description is loaded first in this expression, so that a missing skeleton doesn't skip
    // it and the names and groups are still known.
    return loadAnimationDescription(descriptionFile) && loaded;
}

bool SkeletonActor::loadSkeleton(const std::string& name, const std::string& file) {
    mProps->clear();
    // The emitters were added to nodes of the old skeleton, so they go before it is replaced. If
    // the new file can't be loaded, the old skeleton is gone as well.
    mEmitters.clear();
    mSkeleton = Skeleton::load(file, name);
    if (!mSkeleton)
        return false;
    mSkeleton->getAnimations().onEvent = [this](const AnimationEvent& event) { _animationEvent(event); };
    _place();
    return true;
}

bool SkeletonActor::loadAnimationDescription(const std::string& file, const std::string& groups,
                                             const std::string& scenes) {
    mProps->clear();
    mEmitters.clear();
    // The index counts in the old description and could be out of range in the new one.
    mCurrent = -1;
    mFinished = false;
    bool found = mDescription->load(file, filterOf(groups), filterOf(scenes));
    mDescribed = true;   // even if the file is missing
    if (!mSkeleton)
        return false;

    std::set<std::string> armatures;
    for (const ActorAnimation& animation : mDescription->animations)
        armatures.insert(animation.armature);
    AnimationManager& manager = mSkeleton->getAnimations();
    if (!mDescription->animationFiles.empty())
        manager.clearAnimations();
    for (const std::string& animations : mDescription->animationFiles)
        manager.loadAnimations(animations, armatures);
    // Entry i belongs at firstMarker + i, and -1 means that there is no marker. With firstMarker
    // 10, the list {5, -1, 7} adds 5 at 10 and 7 at 12.
    for (const ActorAnimation& animation : mDescription->animations)
        for (std::size_t i = 0; i < animation.markers.size(); ++i)
            if (animation.markers[i] != -1)
                if (Animation* clip = manager.getAnimation(animation.armature))
                    clip->addEvent(animation.firstMarker + int(i), animation.markers[i]);
    mProps->create(mDescription->props, *mSkeleton);
    _createEmitters();
    // The scene may have been set before the description was known. Its props can only enter it
    // now.
    if (mPlaced)
        setScene(mPosition, mScene, mScale, mFlipped);
    return found;
}

void SkeletonActor::_createEmitters() {
    for (const ActorEmitter& description : mDescription->emitters) {
        auto emitter = std::make_unique<ParticleEmitter>(description.file);
        for (const EmitterZone& zone : description.zones)
            emitter->addZone(zone);
        if (Node* node = mSkeleton->getNode(description.node))
            node->addChild(emitter.get());
        // Kept even if its node wasn't found, since an EmitterAction picks its emitter by the
        // index in this list. The list owns the emitter; the node was given a plain pointer.
        mEmitters.push_back(std::move(emitter));
    }
}

void SkeletonActor::_place() {
    if (!mSkeleton)
        return;
    mSkeleton->setLocalPosition(mPosition);
    mSkeleton->setLocalAngle(mAngle);
    mSkeleton->setLocalScale(mScale);
    mSkeleton->setFlipped(mFlipped);
}

void SkeletonActor::setScene(Vector2 position, const std::string& scene, Vector2 scale, bool flipped) {
    mPosition = position;
    mScale = scale;
    mFlipped = flipped;
    mScene = scene;
    mPlaced = true;
    _place();
    if (mDescribed)
        mProps->enterScene(mDescription->getScene(mScene), position, scale);
}

void SkeletonActor::setPosition(Vector2 position) {
    mPosition = position;
    if (mSkeleton)
        mSkeleton->setLocalPosition(position);
}

void SkeletonActor::setAngle(float angle) {
    mAngle = angle;
    if (mSkeleton)
        mSkeleton->setLocalAngle(angle);
}

void SkeletonActor::setColor(Color color) {
    if (mSkeleton)
        mSkeleton->setColor(color);
}

void SkeletonActor::playAnimation(const std::string& name, const ActorPlay& how) {
    int index = mDescription->indexOf(name);
    if (index < 0) {
        Logger::printf("Tessaro", Logger::Warn, "%s has no animation [%s]\n", mDescription->file.c_str(),
                       name.c_str());
        return;
    }
    // An animation played by name has no current group, so _chooseNextGroup() finds no follow-up
    // when it ends.
    mCurrentGroup.clear();
    _play(index, how);
}

void SkeletonActor::playAnimationFromGroup(const std::string& group, const ActorPlay& how) {
    auto found = mDescription->groups.find(group);
    if (found == mDescription->groups.end()) {
        Logger::printf("Tessaro", Logger::Warn, "%s has no animation group [%s]\n",
                       mDescription->file.c_str(), group.c_str());
        return;
    }
    if (found->second.animations.empty())
        return;
    // Scenes are bits: an animation whose mask is 6 fits a scene whose mask is 2, but not one
    // whose mask is 1.
    const SceneMask scene = mDescription->getScene(mScene);
    std::vector<int> fitting;
    for (int index : found->second.animations)
        if (mDescription->animations[index].scenes & scene)
            fitting.push_back(index);
    if (fitting.empty()) {
        _play(mCurrent, how);
        return;
    }
    // Set before _play(), because the start may trigger an action that plays from another group.
    // Set afterwards, it would overwrite that group.
    mCurrentGroup = group;
    _play(fitting[Chance::show().below(int(fitting.size()))], how);
}

std::string SkeletonActor::stepAnimation(bool forward, const ActorPlay& how) {
    int count = int(mDescription->animations.size());
    if (count == 0)
        return {};
    // Wraps at both ends: with 3 animations, 2 is followed by 0, and going back from 0 or from the
    // initial -1 gives 2. The index is separate from mCurrent, so other calls don't change where
    // stepping continues.
    mStepIndex = forward ? (mStepIndex + 1) % count : mStepIndex > 0 ? mStepIndex - 1 : count - 1;
    Logger::printf("Tessaro", Logger::Debug, "Play Animation %d/%d\n", mStepIndex, count - 1);
    _play(mStepIndex, how);
    return mDescription->animations[mStepIndex].armature;
}

void SkeletonActor::_play(int index, const ActorPlay& how) {
    constexpr int kMostStarts = 16;
    // Starting a clip can trigger actions that start another one before this call returns. mStarts
    // counts all those starts: 16 are carried out, the 17th is logged and refused, and later ones
    // return here. Only the outermost call sets it back to 0.
    if (!mSkeleton || index < 0 || mStarts > kMostStarts)
        return;
    const bool isFirst = mStarts++ == 0;
    if (mStarts > kMostStarts) {
        if (!std::exchange(mHasCircle, true))
            Logger::printf("Tessaro", Logger::Error, "%s: animation [%s] starts itself again and again\n",
                           mDescription->file.c_str(), mDescription->animations[index].name.c_str());
        return;
    }
    // The old animation's props and emitters are ended before the new clip starts, since the
    // actions at its beginning may switch on the ones it needs.
    mProps->leaveAnimation();
    for (auto& emitter : mEmitters)
        emitter->active = false;

    // kAsBefore keeps the earlier choice: after kNoSounds, a follow-up that says nothing about
    // sounds is silent too.
    const int sounds = how.sounds == ActorPlay::kAsBefore ? mHow.sounds : how.sounds;
    mHow = how;
    mHow.sounds = sounds;
    // The state must be complete before the manager is called, because events sent during that
    // call already read mCurrent and mHow. After it, nothing but mStarts may be written here, as a
    // nested start may have replaced the rest.
    mCurrent = index;
    mFinished = false;
    mNextGroup.clear();

    const ActorAnimation& animation = mDescription->animations[index];
    // With kRepeat, the actor itself restarts the animation after each loop, so that all its actions happen
    // again.
    auto mode =
        how.mode == ActorPlay::kRepeat ? AnimationManager::kOnce : AnimationManager::PlayMode(how.mode);
    AnimationManager& manager = mSkeleton->getAnimations();
    if (animation.canCrossFade && how.crossFade)
        manager.crossFade(animation.armature, mode, how.loops, how.startTime, kFadeSeconds);
    else
        manager.playAnimation(animation.armature, mode, how.loops, how.startTime);
    if (isFirst)
        mStarts = 0;
}

void SkeletonActor::_animationEvent(const AnimationEvent& event) {
    if (mCurrent < 0)
        return;
    // Markers are left out so that kSoundsOfBeginning can judge a marker's sound by the phase it
    // lies in: it is played after kBegan, but not once another event such as kLooped has followed.
    if (event.code != AnimationEvent::kMarker)
        mLastEvent = event.code;
    if (event.code == AnimationEvent::kFinished)
        mFinished = true;   // unless an action below starts another animation
    // Fetched once, before the loop. An action may change mCurrent, but the remaining actions
    // still have to be those of the animation that the event was for.
    const std::vector<ActorAction>& actions = mDescription->animations[mCurrent].actions;
    for (const ActorAction& action : actions)
        if (action.code == event.code && action.marker == event.value)
            _run(action);
}

void SkeletonActor::_endWhenAllHave() {
    if (!mFinished || mProps->isAnyAwaited())
        return;
    // Cleared so that one end is handled once, not in every update that follows.
    mFinished = false;
    bool again = mHow.mode == ActorPlay::kRepeat && mHow.loops != 0;
    // Has to come before stop(): if that triggers a new animation, _play() empties mNextGroup
    // again and the follow-up is dropped.
    if (!again)
        _chooseNextGroup();
    // Copied now, because mCurrent may be a different animation after stop().
    const std::string name = mDescription->animations[mCurrent].name;
    mSkeleton->getAnimations().stop();   // this may trigger actions that start another animation
    mEvents.push_back({name, again ? ActorEvent::kLooped : ActorEvent::kFinished});
}

void SkeletonActor::_chooseNextGroup() {
    auto group = mDescription->groups.find(mCurrentGroup);
    if (group == mDescription->groups.end())
        return;
    int sum = 0;
    for (const auto& next : group->second.next)
        sum += next.probability;
    // A weighted choice: with probabilities 30 and 70, a chance of 45 becomes 15 after the first
    // entry and -55 after the second, which is taken. A chance of 29 becomes -1 at once and takes
    // the first.
    int chance = Chance::show().below(sum);
    for (const auto& next : group->second.next) {
        chance -= next.probability;
        if (chance >= 0)
            continue;
        mNextGroup = next.name;
        mNextHow = {next.loops != 0 ? ActorPlay::kRepeat : ActorPlay::kOnce, next.loops, next.crossFade};
        return;
    }
}

void SkeletonActor::update(float dt) {
    if (!mSkeleton)
        return;
    // The skeleton's events set mFinished, and the props must have moved on as well before
    // _endWhenAllHave() asks whether one is still awaited.
    mSkeleton->update(dt);
    mProps->update(dt);
    for (auto& emitter : mEmitters)
        emitter->update(dt);
    _endWhenAllHave();

    const std::weak_ptr<int> alive = mLifetime.watch();
    // A local list keeps the event valid for the callbacks even if one of them destroys the actor.
    // After that, no member may be touched.
    std::vector<ActorEvent> events;
    events.swap(mEvents);
    for (const ActorEvent& event : events) {
        if (event.code == ActorEvent::kLooped) {
            // Restarted before the callbacks are told, so an animation that they start isn't
            // replaced. The count goes down to 0, so 2 loops give three runs in all, while -1
            // stays -1 and never ends.
            ActorPlay again = mHow;
            again.loops -= again.loops > 0;
            again.crossFade = false;
            again.startTime = 0;
            _play(mCurrent, again);
        }
        _tell(event);
        if (alive.expired())
            return;
    }
    // mNextGroup is empty if a callback has started another animation.
    if (std::string next = std::exchange(mNextGroup, {}); !next.empty())
        playAnimationFromGroup(next, ActorPlay(mNextHow));
}

void SkeletonActor::draw(SpriteBatch& batch, int parts) {
    if (!mSkeleton)
        return;
    // The actor's depths and layers are only compared with each other, not with those of the screen.
    // Particles are in front.
    const BatchMode mode = batch.getMode();
    // What was batched so far belongs to the caller's mode, so it is flushed before the mode
    // changes. The same holds for the actor's own parts before the mode is restored.
    batch.flush();
    batch.start(BatchMode::Depths);
    if (parts & kSkeleton)
        mSkeleton->draw(batch);
    if (parts & kProps)
        mProps->draw(batch);
    if (parts & kEmitters)
        for (auto& emitter : mEmitters)
            emitter->draw(batch);
    batch.flush();
    batch.start(mode);
}

void SkeletonActor::_run(const ActorAction& action) {
    if (auto* sound = std::get_if<SoundAction>(&action.what)) {
        if (mHow.sounds == ActorPlay::kNoSounds ||
            (mHow.sounds == ActorPlay::kSoundsOfBeginning && mLastEvent != ActorEvent::kBegan))
            return;
        SoundManager* sounds = SoundManager::getInstancePtr();
        if (sound->group == -1)
            sounds->playSoundFile(sound->file, sound->isVoice);
        else if (sound->index == -1)
            sounds->playSound(sound->group);
        else
            sounds->playSound(sound->group, sound->index, 1, 1);
    } else if (auto* change = std::get_if<PropAction>(&action.what)) {
        int with = mDescription->indexOf(change->animation);
        mProps->apply(*change, with < 0 ? 0 : mDescription->animations[with].scenes);
    } else if (auto* next = std::get_if<AnimationAction>(&action.what)) {
        // The sounds are left at kAsBefore, so an animation started by an action inherits the
        // setting of the one that started it.
        ActorPlay how = {next->loops != 0 ? ActorPlay::kRepeat : ActorPlay::kOnce, next->loops,
                         next->crossFade};
        if (next->isGroup) {
            playAnimationFromGroup(next->name, how);
        } else {
            how.startTime = next->playOffset;
            playAnimation(next->name, how);
        }
    } else if (auto* change = std::get_if<EmitterAction>(&action.what)) {
        if (change->emitter < 0 || change->emitter >= int(mEmitters.size()))
            return;
        ParticleEmitter& emitter = *mEmitters[change->emitter];
        emitter.active = change->active;
        emitter.number = change->number.value_or(emitter.number);
        // The sign is replaced, not multiplied, so repeating the action doesn't turn gravity back:
        // when flipped, 2 becomes -2 and then stays -2.
        emitter.gravityScale = std::copysign(emitter.gravityScale, mFlipped ? -1.f : 1.f);
    }
}

bool SkeletonActor::hasAnimation(const std::string& name) const { return mDescription->indexOf(name) >= 0; }

bool SkeletonActor::hasGroup(const std::string& group) const {
    return mDescription->groups.count(group) != 0;
}

bool SkeletonActor::isCurrentAnimationInGroup(const std::string& group) const {
    // Looks at the animation's own groups, not at mCurrentGroup, so it also holds for an animation
    // that was played by name.
    return mCurrent >= 0 && mDescription->animations[mCurrent].groups.count(group) != 0;
}

std::string SkeletonActor::getCurrentAnimation() const {
    return mCurrent < 0 ? std::string() : mDescription->animations[mCurrent].name;
}

void SkeletonActor::addCallback(const void* key, std::function<void(const ActorEvent&)> callback) {
    mCallbacks[key] = std::move(callback);
}

void SkeletonActor::_tell(const ActorEvent& event) {
    const std::weak_ptr<int> alive = mLifetime.watch();
    // Callbacks may add or remove entries, so the loop walks a copy. An entry removed meanwhile is
    // skipped, and one added meanwhile waits for the next event.
    const auto callbacks = mCallbacks;
    for (const auto& [key, callback] : callbacks)
        if (!alive.expired() && mCallbacks.count(key))
            callback(event);
}

}
