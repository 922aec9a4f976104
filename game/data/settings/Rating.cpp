/*
 * Decides when to ask for a rating by comparing the number of completed locations with the number
 * stored at the last request. An answer stores a number too high to be exceeded.
 */
#include "game/data/settings/Rating.h"

#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/PlayerSettings.h"

namespace Fluvo::GameSettings {

namespace {

constexpr const char* kPlacesWhenAsked = "RatingAsked";
constexpr int kNeverAgain = 1000;

bool sHasPage = false;

// Counts from location 1 and stops at the first gap, so a location completed beyond it doesn't
// count.
int countWonPlaces() {
    int places = 0;
    while (isLocationCompleted(getLocationName(places + 1)))
        ++places;
    return places;
}

}

void setRatingPage(bool exists) { sHasPage = exists; }

bool isRatingDue() {
    // A player who was asked after 2 locations is due again at 3, since 3 > 2.
    return sHasPage && isAgeOver12() && countWonPlaces() > getPlayerValue(kPlacesWhenAsked).asInt();
}

void markRatingAsked() { setPlayerValue(kPlacesWhenAsked, countWonPlaces()); }
void markRatingAnswered() { setPlayerValue(kPlacesWhenAsked, kNeverAgain); }

}
