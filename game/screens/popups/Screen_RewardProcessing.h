#pragma once

#include "engine/core/Message.h"
#include "game/data/LevelChoice.h"
#include "game/ui/ResizablePopupScreen.h"

#include <optional>

namespace Fluvo {

// Shown while a reward is on its way. It can't be closed until the reward arrives or takes too long; then the
// player is told so, and can go on.
class Screen_RewardProcessing : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_RewardProcessing();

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

    int mId = -1;   // "ID" of the answer
    float mSeconds = 0;
    bool mTookTooLong = false;
    std::optional<LevelChoice> mOffered;   // a level that is a gift
    bool mIsAccepted = false;
};

}
