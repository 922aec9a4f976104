#pragma once

#include "engine/core/Message.h"
#include "game/ui/ResizablePopupScreen.h"

namespace Fluvo {

// Lets the player open the gate "gateID" at once by watching a video. It replaces Screen_GateLockedPopup
// while a video is available.
class Screen_KeyGateLockedPopup : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_KeyGateLockedPopup();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void buttonPressed(int id) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _layOut();
    void _showPicture(const std::string& name);
    void _showWait();

    int mGateId = -1;
};

}
