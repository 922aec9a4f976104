/*
 * Shows a skeleton actor at a widget's place and plays one animation on it. begin() loads the
 * actor, lets it idle and hands it to the widget manager; start() switches to the real animation;
 * step() advances it until the callback reports its end.
 */
#include "engine/ui/actions/Action_PlayArmatureAnimation.h"

#include "engine/scene/SkeletonActor.h"
#include "engine/ui/WidgetManager.h"

#include <utility>

namespace Tessaro {

Action_PlayArmatureAnimation::Action_PlayArmatureAnimation(Widget& positionReference, std::string armatureID,
                                                           std::string skeletonFile,
                                                           std::string animationFile,
                                                           std::string idleAnimation, std::string animation)
    : mPlace(&positionReference), mArmature(std::move(armatureID)), mSkeletonFile(std::move(skeletonFile)),
      mAnimationFile(std::move(animationFile)), mIdleAnimation(std::move(idleAnimation)),
      mAnimation(std::move(animation)), mActor(std::make_shared<SkeletonActor>()) {}

// The callback holds `this`, and the shared actor can outlive the action, so it must be removed
// here.
Action_PlayArmatureAnimation::~Action_PlayArmatureAnimation() { mActor->removeCallback(this); }

void Action_PlayArmatureAnimation::begin(float) {
    if (!mPlace || !mPlace->getManager())
        return;
    mActor->load(mArmature, mSkeletonFile, mAnimationFile);
    mActor->setScene(mPlace->getWorldPosition2D(), {}, {1, 1}, true);
    mActor->playAnimation(mIdleAnimation, {.loops = -1});
    mActor->addCallback(this, [this](const ActorEvent& event) {
        // Only the end of mAnimation counts; events of the idle animation are ignored.
        mFinished = mFinished || (event.code == ActorEvent::kFinished && event.animation == mAnimation);
    });
    mPlace->getManager()->addActor(mActor);
}

void Action_PlayArmatureAnimation::start(float) {
    // Reset before playing, so that the end of an earlier run doesn't finish this one.
    mFinished = false;
    mActor->playAnimation(mAnimation);
}

bool Action_PlayArmatureAnimation::step(float dt) {
    if (!mFinished)
        mActor->update(dt);
    // Also ends if the widget is gone.
    return mFinished || !mPlace;
}

}
