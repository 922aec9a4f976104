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

// What hides the view while the screens change: transitions that run together. None: it happens in plain
// sight.
struct ScreenCover {
    std::vector<int> types;   // see ScreenTransition::Type
    PropertyList parameters = {};
    float duration = 0;   // seconds
};

// Which screens go, which come, and under which cover. It runs as a whole, or, when one of the new screens
// doesn't exist, not at all.
//
//     ScreenManager::change({.closes = {this}});
//     ScreenManager::change({.closesAll = true, .opens = {{kScreenSettings}}, .cover =
//     {{ScreenTransition::kFade}, {}, 0.5f}});
struct ScreenChange {
    std::vector<LivePtr<GameScreen>> closes = {};   // who has gone already takes nobody with him
    bool closesAll = false;              // also those that came meanwhile, and that can't be popped
    std::vector<NewScreen> opens = {};   // on top of those that stay, the last one highest
    ScreenCover cover = {};

    bool isEmpty() const { return closes.empty() && !closesAll && opens.empty(); }
};

}
