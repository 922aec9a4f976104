#pragma once

#include "engine/core/Message.h"
#include "game/ui/ResizablePopupScreen.h"

namespace Fluvo {

// Switches for music and sound, and buttons that open the other pages of the settings.
class Screen_Settings : public ResizablePopupScreen, private Tessaro::MessageReceiver {
public:
    Screen_Settings();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void dismiss() override;
    void buttonPressed(int id) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;

private:
    bool messageRx(Tessaro::Message& message) override;
    void _switchSound();
    void _showMarks();

    bool mReturnWithAgeGate = false;
};

}
