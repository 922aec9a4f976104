#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <map>
#include <string>

namespace Fluvo {

// Lists a location's pictures. The chosen one is entered in the form that adds a picture to the map.
class Screen_LocationMapEditorTextureSelect final : public WidgetScreen {
public:
    Screen_LocationMapEditorTextureSelect() : WidgetScreen(kScreenLocationMapEditorTextureSelect) {}

    void enter() override;

private:
    void _list(const std::vector<std::string>& names);
    void buttonPressed(int id) override;

    std::map<int, std::string> mChoices;   // names of the pictures, by the ID of the button
};

}
