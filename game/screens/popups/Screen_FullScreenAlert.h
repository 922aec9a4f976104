#pragma once

#include "game/ui/WidgetScreen.h"

#include <string>

namespace Fluvo {

// Shows the property "Text" above everything until the player taps it.
class Screen_FullScreenAlert : public WidgetScreen {
public:
    Screen_FullScreenAlert();

    void loadPropertyList(const PropertyList& properties) override { mText = properties.getString("Text"); }
    void enter() override;
    void back() override;

protected:
    void buttonPressed(int id) override;

private:
    void _show(float t, float side);

    std::string mText;
    float mBaseY = 0;
};

}
