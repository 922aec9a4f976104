#pragma once

#include "game/ui/ScreenIds.h"

namespace Fluvo {

struct LevelDescription;
struct LevelResult;

// What happens when the player leaves a level.
namespace LevelExits {

// Opens the screen that follows after a win.
void toResults(const LevelDescription& level, const LevelResult& result);

// Places where an advertisement may be shown. The platform code decides whether one is shown.
enum AdPlaces {
    kBelowLevel = kScreenGame,
    kAfterGift = 592,
    kAfterWin = 597,
    kAfterFirstWin,
    kAfterLoss,
    kAfterGivingUp
};
void offerAds(AdPlaces place);

}

}
