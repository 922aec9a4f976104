/*
 * Counts the attempts at a level, charges energy for them and stores what a win earns. Attempts
 * and wins add up until close(), which hands them to a bonus challenge if one is being played and
 * then resets them, while saveWin() writes a win's progress at once. giveUp() or lose() has to
 * come before retry(), because retry() reports the count that they change.
 */
#include "game/play/AttemptRecords.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/CurrentLevel.h"
#include "game/data/DataTableManager.h"
#include "game/data/EnergySystem.h"
#include "game/data/Inventory.h"
#include "game/data/LevelProgress.h"
#include "game/data/PowerupTutorial.h"
#include "game/play/PlayEvents.h"
#include "game/play/Stage.h"

#include <string>
#include <utility>

namespace Fluvo {

using namespace GameSettings;

namespace {

// `price` names a row of the energy settings. A first play is free, whichever price is asked for.
void spendEnergy(const char* price) {
    if (!currentLevel().isFirstPlay)
        energySystem().spendEnergy(
            DataTableManager::getInstance()->energySettings.getRow(price).getColumn("Value").asFloat());
}

}

void AttemptRecords::attemptBegins() {
    ++mAttempts;
    powerupTutorial().setRetryCount(mRetries);
}

void AttemptRecords::close() {
    if (currentLevel().isBonusChallenge)
        _countBonusChallenge(currentLevel().bonusChallenge);
    mAttempts = mWins = 0;
    mStage.playTime = 0;
}

void AttemptRecords::_countBonusChallenge(int id) {
    Tessaro::DatabaseManager::executeQuery(
        kGameDatabase,
        "UPDATE VexoChallengeInfo SET TimesPlayed = TimesPlayed + ?1, TimesCompleted = TimesCompleted + ?2,"
        " Completed = Completed OR ?2 > 0 WHERE ID = ?3",
        {mAttempts, mWins, id});
}

void AttemptRecords::saveWin() {
    ++mWins;
    mRetries = 0;
    hints().setInUse(false);
    // A level without an ID still counts as won, but nothing about its progress is stored.
    if (const std::string& id = currentLevel().id; !id.empty())
        _saveLevel(id);
}

void AttemptRecords::_saveLevel(const std::string& id) {
    const CurrentLevel& level = currentLevel();
    DataTableRow& row = DataTableManager::getInstance()->getLevelProgressRow(id);
    Tessaro::Property& finished = row.getColumn("TimesFinished");
    finished = finished.asInt() + 1;
    row.save();

    if (!level.isMystery && level.rewardPack < 0)
        addNewDucks(setLevelCompleted(id, mStage.ducks));
    setLevelBestTime(id, int(mStage.playTime));
    constexpr int kBabies = 10;
    // A mystery level needs the exact number of ducks here: ten if the guest is a baby, otherwise
    // one. With nine babies this step is skipped, yet the levels after it are unlocked.
    if (!level.isMystery || mStage.ducks == (mStage.guest == StarSeed::Baby ? kBabies : 1))
        updateLevelProgress(id);
    unlockLevelsAfter(id);
    if (mStage.collectible >= 0)
        unlockCollectible(mStage.collectible);
}

void AttemptRecords::update(float dt) {
    mSeconds += dt;
    // Before the player digs, && skips the exchange, so the flag stays false. Later it stays true,
    // and further attempts don't pay PlayCost again.
    if (mStage.hasPlayerDug() && !std::exchange(mIsPlayCharged, true))
        spendEnergy("PlayCost");
}

void AttemptRecords::giveUp() {
    PlayEvents::failed();
    ++mTimesGivenUp;
}

void AttemptRecords::retry() {
    PlayEvents::retried(mTimesGivenUp);
    powerups().setAllSelected(false);
    ++mRetries;
    spendEnergy("RetryCost");
}

void AttemptRecords::tellDuration() { PlayEvents::lasted(std::exchange(mSeconds, 0.0f)); }

}
