#pragma once

#include "engine/scene/SkeletonActor.h"
#include "game/ui/WidgetScreen.h"

#include <memory>

namespace Fluvo {

// Shows each actor of the game, with all its animations.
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
    void _showActor(int step);   // 1: the next actor in the list, -1: the previous one, 0: the same one
    void _stepAnimation(bool forward);

    int mShown = 0;
    std::unique_ptr<Tessaro::SkeletonActor> mActor;
    bool mIsHeld = false;
};

}
