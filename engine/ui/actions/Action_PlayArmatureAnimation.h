#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/Widget.h"

#include <string>

namespace Tessaro {

class SkeletonActor;

// Places a character at a widget and plays one of its animations to the end. The character stays there
// afterwards. In a loop, the animation is played again.
class Action_PlayArmatureAnimation : public IAction {
public:
    Action_PlayArmatureAnimation(Widget& positionReference, std::string armatureID, std::string skeletonFile,
                                 std::string animationFile, std::string idleAnimation, std::string animation);
    ~Action_PlayArmatureAnimation() override;

protected:
    void begin(float dt) override;
    void start(float dt) override;
    bool step(float dt) override;

private:
    LivePtr<Widget> mPlace;
    std::string mArmature;
    std::string mSkeletonFile;
    std::string mAnimationFile;
    std::string mIdleAnimation;
    std::string mAnimation;
    SharedPtr<SkeletonActor> mActor;
    bool mFinished = false;
};

}
