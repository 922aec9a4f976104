#pragma once

#include "engine/actions/IAction.h"
#include "engine/scene/SkeletonActor.h"

#include <string>
#include <utility>

namespace Tessaro {

// Starts a character's animation, or a random one of a group, and doesn't wait until the animation ends.
class Action_PlayAnimation : public IAction {
public:
    Action_PlayAnimation(SharedPtr<SkeletonActor> actor, std::string name, bool fromGroup,
                         int playMode = ActorPlay::kOnce)
        : mActor(std::move(actor)), mName(std::move(name)), mFromGroup(fromGroup), mPlayMode(playMode) {}

protected:
    bool step(float) override {
        const ActorPlay how = {.mode = mPlayMode, .crossFade = false, .sounds = ActorPlay::kAllSounds};
        if (mActor && mFromGroup)
            mActor->playAnimationFromGroup(mName, how);
        else if (mActor)
            mActor->playAnimation(mName, how);
        return true;
    }

private:
    SharedPtr<SkeletonActor> mActor;
    std::string mName;
    bool mFromGroup;
    int mPlayMode;
};

}
