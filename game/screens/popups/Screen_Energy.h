#pragma once

#include "engine/core/Message.h"
#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// Shows how much energy the player has, and when they get more. If a level is waiting for energy, it starts
// by itself as soon as there is some.
class Screen_Energy : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    explicit Screen_Energy(int screenId)
        : ResizablePopupScreen(screenId), MessageReceiver(Tessaro::kGameMessages) {}

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void dismiss() override;
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    bool _leadsToMap() const;
    void _showEnergy();
    void _showTimer();
    void _goOn();
    void _leave();

    EnergyRequest mRequest;
    bool mIsOut = false;    // there was no energy at the last check
    bool mGoesOn = false;   // once closed, the popup starts the level that was waiting
};

}
