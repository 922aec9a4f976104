/*
 * Turns each button into the screen that comes next, and passes on whether a background is wanted,
 * as both the picture and the background button lead to the same form.
 */
#include "game/editors/Screen_LocationMapEditorAddScreen.h"

#include "engine/ui/ScreenManager.h"

#include <utility>

namespace Fluvo {

namespace {

enum Button { kBack = 1, kThing, kWidget, kBackground };

}

// Closes and opens in a single change, and only once, however often buttons are pressed.
void Screen_LocationMapEditorAddScreen::_replaceBy(ScreenId id, const PropertyList& properties) {
    if (!std::exchange(mClosing, true))
        Tessaro::ScreenManager::change({.closes = {this}, .opens = {{id, properties}}});
}

void Screen_LocationMapEditorAddScreen::buttonPressed(int id) {
    if (id == kBack)
        back();
    else if (id == kThing)
        _replaceBy(kScreenLocationMapEditorObjectSelect);
    else if (id == kWidget)
        _replaceBy(kScreenLocationMapEditorAddWidgetScreen);
    else if (id == kBackground)
        _replaceBy(kScreenLocationMapEditorAddWidgetScreen, {{"AddState", "AS_BACKGROUND"}});
}

}
