#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// Asks what to add to a map: water, a picture or a background. The next screen replaces this one.
class Screen_LocationMapEditorAddScreen final : public WidgetScreen {
public:
    Screen_LocationMapEditorAddScreen() : WidgetScreen(kScreenLocationMapEditorAddScreen) {}

    void enter() override { loadLayout("/Fluvo/Data/SN_LocationMapEditorAddScreen.xml"); }

private:
    void buttonPressed(int id) override;
    void _replaceBy(ScreenId id, const PropertyList& properties = {});
};

}
