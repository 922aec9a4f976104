#pragma once

#include "engine/core/Message.h"
#include "game/ui/WidgetScreen.h"

namespace Fluvo {

// The menu of developers, which can be opened on any screen: a panel that slides in from below.
class Screen_DebugMenu final : public WidgetScreen, private Tessaro::MessageReceiver {
public:
    Screen_DebugMenu();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;
    void back() override { mLeaves = true; }

private:
    void _apply();
    void _rebuildScreens(PropertyList properties, int dropTop, bool withLoadingText);
    void _nextLanguage();
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    bool mShowsVersion = false;
    bool mLeaves = false;
    float mIn = 0;   // how far the panel has come in, 0 to 1
};

}
