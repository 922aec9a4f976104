#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"

#include <vector>

namespace Tessaro {

class GameScreen;

struct NewScreen {
    int id;
    PropertyList properties = {};
};

// Transitions that hide the view while the screens change. Several transitions run at the same time. Without
// a transition, the player sees the change.
struct ScreenCover {
    std::vector<int> types;   // see ScreenTransition::Type
    PropertyList parameters = {};
    float duration = 0;   // seconds
};

// Which screens close, which ones open, and which transitions hide the change. If one of the new screens
// doesn't exist, nothing is changed at all.
//
//     ScreenManager::change({.closes = {this}});
//     ScreenManager::change({.closesAll = true, .opens = {{kScreenSettings}}, .cover =
//     {{ScreenTransition::kFade}, {}, 0.5f}});
struct ScreenChange {
    std::vector<LivePtr<GameScreen>> closes = {};   // screens that are gone already are ignored
    bool closesAll = false;                         // even screens that can't be popped
    std::vector<NewScreen> opens = {};              // on top of the others; the last one is the highest
    ScreenCover cover = {};

    bool isEmpty() const { return closes.empty() && !closesAll && opens.empty(); }
};

}
