#pragma once

#include "engine/core/Message.h"
#include "game/ui/ResizablePopupScreen.h"

namespace Fluvo {

// A gate, "gateID", that opens at once for whoever watches a film. It comes in place of the other popup where
// somebody has a film to offer.
class Screen_KeyGatePopup : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_KeyGatePopup();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;

protected:
    void buttonPressed(int id) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _layOut();
    void _showWait();

    int mGateId = -1;
};

}
