#pragma once

#include "engine/core/Message.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// The browser of locations. Tapping a location opens it in the map editor.
class Screen_LocationMapSelect final : public WidgetScreen, private Tessaro::MessageReceiver {
public:
    Screen_LocationMapSelect()
        : WidgetScreen(kScreenLocationMapSelect), MessageReceiver(Tessaro::kGameMessages) {}

    void enter() override;
    void back() override;

private:
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    std::vector<std::string> mLocations;
};

}
