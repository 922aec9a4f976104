#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// What can be added to a map: water, a picture or a background. The choice takes the place of this screen.
class Screen_LocationMapEditorAddScreen final : public WidgetScreen {
public:
    Screen_LocationMapEditorAddScreen() : WidgetScreen(kScreenLocationMapEditorAddScreen) {}

    void enter() override { loadLayout("/Fluvo/Data/SN_LocationMapEditorAddScreen.xml"); }

private:
    void buttonPressed(int id) override;
    void _replaceBy(ScreenId id, const PropertyList& properties = {});
};

}
