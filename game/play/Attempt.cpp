/*
 * Keeps the state of a level across its tries and turns reports of digging, wins, losses and
 * retries into payments, saved results and log entries. Many steps exchange a flag while they test
 * it, so a repeated call doesn't pay or count twice. arrive() wipes everything, whereas again()
 * ends the old try with tell() and lets _begin() reset what belongs to one try. A win is saved at
 * once by win(), but logged by tell().
 */
#include "game/play/Attempt.h"

#include "engine/data/DatabaseManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/rewards/PowerupTutorial.h"
#include "game/play/PlayEvents.h"

#include <utility>

namespace Fluvo {

using namespace GameSettings;

// The assignment also sets guest back to Normal, so a special guest has to be set after this call.
void Attempt::arrive() {
    *this = Attempt(mLevel);
    PlayEvents::started(mLevel);
    _begin();
}

void Attempt::_begin() {
    mPhase = Phase::Arriving;
    mIsWon = mIsLost = false;
    mSeconds = 0;
    mDucks = 0;
    mCollectible = -1;
    powerupTutorial().setRetryCount(mRetries);
    if (mIsBonusAccepted)
        _countBonusChallenge(false);
}

void Attempt::update(float dt, bool hasDug) {
    if (mPhase != Phase::Told || !mIsWon)   // time on the results screen isn't logged
        mUnloggedSeconds += dt;
    if (!mIsWon)
        mSeconds += dt;
    // The first dig pays for the play. turnBack() shares the flag, so digging and then leaving
    // costs only once.
    if (hasDug && !std::exchange(mIsPlayCharged, true))
        _pay(Try::First);
}

bool Attempt::canPayForRetry() const {
    return canPay(mLevel.choice, mIsPlayCharged ? Try::Further : Try::First);
}

void Attempt::_pay(Try which) const {
    if (const float price = getPrice(mLevel.choice, which); price > 0)
        energySystem().spendEnergy(price);
}

void Attempt::turnBack() {
    if (!std::exchange(mIsPlayCharged, true))
        _pay(Try::First);
}

// Winning and losing

void Attempt::win(int ducks) {
    if (mIsLost)
        return;
    const bool isNew = !std::exchange(mIsWon, true);
    if (isNew) {
        mPhase = Phase::Won;
        // Read before _saveWin() stores the new ducks, or the first win wouldn't be recognised.
        mIsFirstWin = getLevelDucksCollected(mLevel.id) == 0;
        mRetriesOfWin = std::exchange(mRetries, 0);
        hints().setInUse(false);
        if (mIsBonusAccepted)
            _countBonusChallenge(true);
    }
    // Later calls save only a higher count: win(1), win(3), win(2) saves twice, with 1 and then 3.
    // Once tell() has ended the win, they save nothing.
    if (mPhase == Phase::Won && (isNew || ducks > mDucks)) {
        mDucks = ducks;
        _saveWin(isNew);
    }
}

void Attempt::lose(const LevelChallenges::Loss& loss) {
    if (isDecided())
        return;
    mIsLost = true;
    mPhase = Phase::Lost;
    if (loss.why)
        PlayEvents::lost(mLevel, loss.type, loss.why);
}

void Attempt::_saveWin(bool isNew) const {
    if (mLevel.isTestPlay())
        return;
    if (mCollectible >= 0)
        unlockCollectible(mCollectible);
    if (mLevel.id.empty())
        return;
    constexpr int kBabies = 10;
    // A mystery level is complete only with its guest: exactly 10 ducks if that is Baby, otherwise
    // exactly 1.
    const bool isGuestWon = mLevel.isMystery() && mDucks == (guest == StarSeed::Baby ? kBabies : 1);
    if (isGuestWon && !isLevelCompleted(mLevel.id))
        if (const SynergyDuck season = getSynergyDuck(); season.id >= 0)
            addSynergyDuckStamp(season.id);
    const bool countsDucks = !mLevel.isMystery() && !mLevel.isGift();
    winLevel(mLevel.id, {.ducks = countsDucks ? mDucks : 0,
                         .seconds = int(mSeconds),
                         .isComplete = isGuestWon || !mLevel.isMystery(),
                         .isNew = isNew});
}

// The player keeps the collectible if they win the level, even if they pick it up after the win.
void Attempt::pick(int collectible) {
    mCollectible = collectible;
    if (mPhase == Phase::Won && !mLevel.isTestPlay())
        unlockCollectible(collectible);
}

void Attempt::tell() {
    // The phase changes for a loss too, but only a win is logged here; an undecided try keeps its
    // phase. The seconds of a loss stay unlogged for again().
    if (!isDecided() || std::exchange(mPhase, Phase::Told) == Phase::Told || !mIsWon)
        return;
    PlayEvents::won(mLevel, mDucks);
    if (mCollectible >= 0)
        PlayEvents::foundCollectible(mLevel, mCollectible);
    PlayEvents::lasted(mLevel, std::exchange(mUnloggedSeconds, 0.0f));
}

// Further tries

void Attempt::giveUp() {
    PlayEvents::gaveUp(mLevel);
    ++mTimesGivenUp;
}

void Attempt::again() {
    tell();
    PlayEvents::retried(mLevel, mTimesGivenUp);
    if (mIsLost)
        mTimesGivenUp = 0;
    if (mUnloggedSeconds > 0)
        PlayEvents::lasted(mLevel, std::exchange(mUnloggedSeconds, 0.0f));
    powerups().setAllSelected(false);
    // Counted before _begin(), which passes the number to the tutorial.
    ++mRetries;
    _pay(Try::Further);
    _begin();
}

// Bonus challenges

void Attempt::acceptBonusChallenge() {
    const bool exists =
        Tessaro::DatabaseIterator(kGameDatabase, "SELECT 1 FROM VexoChallengeInfo WHERE ID = ?",
                                  {mLevel.choice.bonusChallenge})
            .next();
    // The present try has already begun, so it is counted here; _begin() counts the further ones.
    if (exists && !std::exchange(mIsBonusAccepted, true))
        _countBonusChallenge(false);
}

// Called with false when a try begins, and with true when it is won.
void Attempt::_countBonusChallenge(bool isWon) const {
    if (mLevel.isTestPlay())
        return;
    DataTableRow& row = DataTableManager::getInstance()->bonusProgress.getRow(mLevel.choice.bonusChallenge);
    Tessaro::Property& count = row.getColumn(isWon ? "TimesCompleted" : "TimesPlayed");
    count = count.asInt() + 1;
    if (isWon)
        row.getColumn("Completed") = true;
    row.save();
}

}
