#pragma once

#include "engine/core/Message.h"
#include "game/data/levels/LevelChoice.h"
#include "game/ui/ResizablePopupScreen.h"

#include <optional>

namespace Fluvo {

// Shown while the player waits for a reward, and closes when the reward arrives. If that takes too long, the
// popup says so, and the player can close it.
class Screen_RewardProcessingPopup : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_RewardProcessingPopup();

    void loadPropertyList(const PropertyList& properties) override { mId = properties.getInt("ID", -1); }
    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void dismiss() override;
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _giveUp();

    int mId = -1;   // sent as "ID" when the popup has closed
    float mSeconds = 0;
    bool mTookTooLong = false;
    std::optional<LevelChoice> mOffered;   // the level, if the reward is one
    bool mIsAccepted = false;
};

}
