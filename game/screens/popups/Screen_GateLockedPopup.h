#pragma once

#include "engine/core/Message.h"
#include "game/ui/ResizablePopupScreen.h"

namespace Fluvo {

// Shows how many ducks the gate "gateID" of the map needs, or that it has opened.
class Screen_GateLockedPopup : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    explicit Screen_GateLockedPopup(int screenId);

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _layOut();

    int mGateId = -1;
};

}
