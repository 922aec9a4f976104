#pragma once

#include "game/ui/ScreenIds.h"

namespace Fluvo {

struct LevelDescription;
struct LevelResult;

// Where the ways lead out of a level, or above it, and what is told there of it.
namespace LevelExits {

// What lies behind a level that was won.
void toResults(const LevelDescription& level, const LevelResult& result);

// Where advertisements may come. The shell decides whether there is one.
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
