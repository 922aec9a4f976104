/*
 * Picks the text that explains a power-up or the visual hint, and gives the player one of it the
 * first time. For power-ups, the inventory's gift flag decides; for hints, a row of the player
 * together with the number of retries.
 */
#include "game/data/rewards/PowerupTutorial.h"

#include "game/data/Kinds.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/PlayerSettings.h"

namespace Fluvo {

using namespace GameSettings;

namespace {

constexpr const char* kHintDone = "HintTutorialDone";
constexpr const char* kNames[kPowerupTypeCount] = {"VACUUM", "DROPPER", "ABSORBER"};

}

PowerupTutorial::Words PowerupTutorial::showPowerup(int powerup) {
    mIsShown = false;
    if (!powerups().isUnlocked(powerup))
        return {"POWERUP_TUTORIAL_LOCKED"};
    const std::string name = kNames[powerup];
    if (!powerups().hasGift(powerup))
        return {name + "_DESC"};
    powerups().addCount(powerup, 1);
    // Ends the gift. Otherwise each further call would add another power-up.
    powerups().setTutorialEnabled(powerup, false);
    mIsShown = true;
    return {name + "_TUTORIAL_DESC", true};
}

PowerupTutorial::Words PowerupTutorial::showHint() {
    // Must be read before kHintDone is set below, since isHintDue() is false from then on.
    mIsShown = isHintDue();
    if (!mIsShown)
        return {"VISUAL_HINT_DESC"};
    hints().addCount(1);
    setPlayerValue(kHintDone, 1);
    return {"VISUAL_HINT_TUTORIAL_DESC", true};
}

bool PowerupTutorial::_hasRetriedEnough() const {
    // Only the exact number counts: with a threshold of 3, it is true at 3 retries, but not at 2
    // or 4.
    return mRetryCount == int(getTuningValue("HintTutorialRetryThreshold", 1));
}

bool PowerupTutorial::isHintDue() const { return !getPlayerValue(kHintDone).asBool() && _hasRetriedEnough(); }

bool PowerupTutorial::isHintDueFor(const std::string& levelID) const {
    return _hasRetriedEnough() && !isLevelCompleted(levelID);
}

PowerupTutorial& GameSettings::powerupTutorial() {
    static PowerupTutorial sTutorial;
    return sTutorial;
}

}
