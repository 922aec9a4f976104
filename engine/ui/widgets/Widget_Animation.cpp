/*
 * Plays skeleton animations inside a widget: an idle animation that keeps coming back, and a
 * tapped one that interrupts it. Each start goes through _start(), which also sets the callback
 * for the end. The actor's events arrive in _onEvent(), which calls that callback and then starts
 * the next queued entry. update() advances the actor and fills a pause with an idle animation.
 * loadActor() has to come first: without an actor, updating and painting do nothing.
 */
#include "engine/ui/widgets/Widget_Animation.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/scene/AnimationManager.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"
#include "engine/ui/WidgetType.h"

#include <utility>

namespace Tessaro {

Widget_Animation::Widget_Animation(int id, Vector2 position, Vector2 size)
    : Widget(id, WT_ANIMATION, position, size) {}

// Defined here because the unique_ptr needs the complete SkeletonActor, which the header only
// declares.
Widget_Animation::~Widget_Animation() = default;

Widget_Animation::Widget_Animation(const Widget_Animation& other)
    : Widget(other), idleGroup(other.idleGroup), tappedGroup(other.tappedGroup) {
    // The groups are copied before this, since loadActor() starts idleGroup. The queue and the
    // pending callback are not copied.
    if (other.mActor)
        loadActor(other.mFiles.skeleton, other.mFiles.animation, other.mFiles.scene, other.mFiles.scenes,
                  other.mFiles.groups);
}

bool Widget_Animation::loadActor(const std::string& skeletonFile, const std::string& animationFile,
                                 const std::string& scene, const std::string& scenesToLoad,
                                 const std::string& groupsToLoad) {
    mFiles = {skeletonFile, animationFile, scene, scenesToLoad, groupsToLoad};
    // These entries were meant for the old actor, which is replaced even if loading the new one
    // fails.
    mQueue.clear();
    mWhenOver = nullptr;
    mActor = std::make_unique<SkeletonActor>();
    if (!mActor->loadSkeleton("Rattlebox", skeletonFile) ||
        !mActor->loadAnimationDescription(animationFile, groupsToLoad, scenesToLoad))
        return false;
    _placeActor();
    // Must come before the first playAnimation(), so that the end of that animation is heard.
    mActor->addCallback(this, [this](const AnimationEvent& event) { _onEvent(event); });
    if (!idleGroup.empty())
        playAnimation(idleGroup);
    return true;
}

// Characters are made for a world where y points up, and for a screen of 320 x 480 pixels.
void Widget_Animation::_placeActor() {
    // The ratio of the diagonals: a screen of 640 x 960 pixels gives 2.
    const float scale = screenMetrics().size.length() / Vector2(320, 480).length();
    mActor->setScene(getWorldPosition2D(), mFiles.scene, getWorldScale2D() * Vector2(scale, -scale), true);
}

void Widget_Animation::setLocalScale(const Vector3& scale) {
    Widget::setLocalScale(scale);
    // The actor got its scale through setScene(), so it is placed again once the base class holds
    // the new scale.
    if (mActor)
        _placeActor();
}

// Drops what was queued. The callback of the interrupted animation is replaced without being
// called.
bool Widget_Animation::playAnimation(const std::string& name, Callback whenOver) {
    mQueue.clear();
    return _start({name, std::move(whenOver)});
}

// Starts nothing itself: the entry waits until _onEvent() hears of the next loop or end.
void Widget_Animation::queueAnimation(const std::string& name, Callback whenOver) {
    mQueue.push_back({name, std::move(whenOver)});
}

bool Widget_Animation::_start(Play play) {
    // The old callback goes even if the name turns out to be unknown.
    mWhenOver = std::move(play.whenOver);
    if (!mActor)
        return false;
    if (mActor->hasGroup(play.name))
        mActor->playAnimationFromGroup(play.name);
    else if (mActor->hasAnimation(play.name))
        mActor->playAnimation(play.name);
    else
        return false;
    return true;
}

void Widget_Animation::_onEvent(const AnimationEvent& event) {
    // The end of a loop counts as an end, so a queued animation can follow one that loops.
    if (event.code != AnimationEvent::kLooped && event.code != AnimationEvent::kFinished)
        return;
    // Calls a copy, because the callback may call playAnimation(), which overwrites mWhenOver. The
    // queue is examined afterwards, so an entry that the callback adds to an empty queue starts at
    // once.
    if (const Callback whenOver = mWhenOver)
        whenOver();
    if (mQueue.empty())
        return;
    Play next = std::move(mQueue.front());
    mQueue.pop_front();
    _start(std::move(next));
}

// idleGroup may name a group or a single animation, as _start() allows, so both are compared.
bool Widget_Animation::_idles() const {
    return mActor && !idleGroup.empty() &&
           (mActor->isCurrentAnimationInGroup(idleGroup) || mActor->getCurrentAnimation() == idleGroup);
}

bool Widget_Animation::acceptNewFingerDown(const FingerInfo&) {
    if (!isEnabled())
        return false;
    // While something other than an idle animation plays, a tap is accepted but changes nothing.
    if (_idles() && !tappedGroup.empty()) {
        playAnimation(tappedGroup);
        queueAnimation(idleGroup);
    }
    return true;
}

bool Widget_Animation::update(WidgetUpdateRecord&, float dt) {
    if (!mActor || !mActor->isReady())
        return false;
    mActor->update(dt);
    // The description may tell which animation comes next. If it doesn't, an idle animation starts again.
    Skeleton* skeleton = mActor->getSkeleton();   // update() may have loaded a new one
    // _start() keeps the queue, which playAnimation() would clear.
    if (skeleton && !skeleton->getAnimations().isPlaying() && _idles())
        _start({idleGroup, {}});
    return false;
}

void Widget_Animation::paint(const WidgetPainter& painter) const {
    if (!mActor || !mActor->isReady())
        return;
    mActor->setPosition(painter.centre);
    mActor->draw(painter.batch);
}

void Widget_Animation::readLayout(const LayoutElement& element) {
    // Both groups are read before loadActor(), which already plays idleGroup.
    element.read("idleAnimationGroup", idleGroup);
    element.read("tappedAnimationGroup", tappedGroup);
    if (element.has("skeleton") && element.has("animationFile"))
        loadActor(element.getText("skeleton"), element.getText("animationFile"), element.getText("scene"),
                  element.getText("scenesToLoad"), element.getText("groupsToLoad"));
}

}
