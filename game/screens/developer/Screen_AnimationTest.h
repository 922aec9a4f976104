#pragma once

#include "engine/scene/SkeletonActor.h"
#include "game/ui/WidgetScreen.h"

#include <memory>

namespace Fluvo {

// Every actor of the game, one after another, with all that he can do.
class Screen_AnimationTest : public WidgetScreen {
public:
    Screen_AnimationTest();
    ~Screen_AnimationTest() override;

    void enter() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;

protected:
    void buttonPressed(int id) override;

private:
    void _showActor(int step);   // so many further in the list
    void _stepAnimation(bool forward);

    int mShown = 0;
    std::unique_ptr<Tessaro::SkeletonActor> mActor;
    bool mIsHeld = false;
};

}
