#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/Widget.h"

#include <string>
#include <vector>

namespace Tessaro {

class Sprite;
struct SpriteEvent;

// A lock that is opened with a key, on top of a widget. Two triggers of the layout control it: the first one
// starts the animation, the second one ends the action and leaves the picture as it is.
class Action_PlayUnlockAnimation : public IAction {
public:
    Action_PlayUnlockAnimation(Widget& positionReference, Vector2 offset, Vector2 scale,
                               std::string unlockTrigger, std::string finishTrigger);
    ~Action_PlayUnlockAnimation() override;

    void afterStep(float dt) override;

protected:
    void begin(float dt) override;
    void start(float dt) override;
    bool step(float) override { return mFinishTriggered || !mPlace; }

private:
    enum Part { kDuck, kDuckHat, kKey, kLockCombo, kHalfLockCombo, kUpperLock, kPartCount };

    void _follow();
    void _advance(float dt);
    void _onEvent(const SpriteEvent& event);
    void _replay(Part part, const char* animation);

    LivePtr<Widget> mPlace;
    Vector2 mOffset;
    Vector2 mScale;
    std::string mUnlockTrigger;
    std::string mFinishTrigger;
    bool mUnlockTriggered = false;
    bool mFinishTriggered = false;
    std::vector<SharedPtr<Sprite>> mSprites;   // indexed by Part
    Lifetime mLifetime;
};

}
