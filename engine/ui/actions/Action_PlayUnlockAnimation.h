#pragma once

#include "engine/actions/IAction.h"
#include "engine/ui/Widget.h"

#include <string>
#include <vector>

namespace Tessaro {

class Sprite;
struct SpriteEvent;

// A lock that a duck opens with a key, on top of a widget. Two triggers of the layout drive it: the first one
// sets it going, the second one ends the action; the scene stays as it is then.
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
    std::vector<SharedPtr<Sprite>> mSprites;   // by part
    Lifetime mLifetime;
};

}
