#pragma once

#include "game/data/levels/LevelDescription.h"
#include "game/ui/ResizablePopupScreen.h"

namespace Fluvo {

// Shown above a paused level, with the level's rules. The player can continue, start again, or leave for the
// map.
class Screen_Pause : public ResizablePopupScreen {
public:
    explicit Screen_Pause(int screenId) : ResizablePopupScreen(screenId) {}

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void update(bool isTop, float dt) override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    LevelDescription mLevel;
    bool mIsRetryWanted = false;
};

}
