/*
 * Turns the pixel height of a banner into world units, on the scale at which the level's width
 * fills the screen's. The answer is 0 as soon as the device, the kind of level, the game or the
 * level's banner rule forbids one.
 */
#include "game/world/BannerRoom.h"

#include "engine/core/ScreenMetrics.h"
#include "game/data/FluvoGame.h"
#include "game/world/World.h"
#include "game/world/loading/LevelStart.h"
#include "game/world/winning/LevelRules.h"

#include <cmath>

namespace Fluvo {

namespace {

constexpr float kSmallScreen = 720;                           // width in pixels
constexpr float kSmallBanner = 50, kBanner = 90, kGap = 30;   // pixels
constexpr float kSparedRows = 3;                              // rows of a level that may be out of view

}

float getBannerRoom(World& world) {
    const Vector2 screen = Tessaro::screenMetrics().size;
    FluvoGame* game = FluvoGame::getInstancePtr();
    const BannerControl& control = game->getBannerControl();
    if (!Tessaro::screenMetrics().isPhone() || world.type() == kDuckRush || world.getRules().turnsOver ||
        !game->hasBanners() || !control.areBannersAllowed())
        return 0;
    const BannerControl::Rule rule = control.getRule(world.getStart().getThingsFile());
    const Vector2 level = world.getBounds().size();
    const float cell = world.cellSize(), pixel = level.x / screen.x;
    const float taken = (screen.x <= kSmallScreen ? kSmallBanner : kBanner) + kGap;
    const bool fits = (screen.y - taken) * pixel > level.y - kSparedRows * cell;
    if (rule == BannerControl::kForbid || (rule == BannerControl::kIfItFits && !fits))
        return 0;
    // Adding half before rounding goes up to whole cells: 2.2 cells become round(2.7) = 3, and
    // exactly 2 become 3 as well, since std::round takes 2.5 away from zero.
    return std::round(taken * pixel / cell + 0.5f) * cell;
}

}
