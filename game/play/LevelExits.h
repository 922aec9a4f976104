#pragma once

#include "game/ui/ScreenIds.h"

namespace Fluvo {

struct LevelDescription;
struct LevelResult;

// What follows a level, and the places where advertisements may come.
namespace LevelExits {

// After a win: opens the results, or what takes their place for levels that no map shows.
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
