#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <map>
#include <string>

namespace Fluvo {

// Lists the pictures of a location, for the form of a new one.
class Screen_LocationMapEditorTextureSelect final : public WidgetScreen {
public:
    Screen_LocationMapEditorTextureSelect() : WidgetScreen(kScreenLocationMapEditorTextureSelect) {}

    void enter() override;

private:
    void _list(const std::vector<std::string>& names);
    void buttonPressed(int id) override;

    std::map<int, std::string> mChoices;   // by the IDs of their buttons
};

}
