/*
 * Leads a level from its start to play, one phase after another. levelStarted() chooses the first
 * phase, and update() moves on as soon as the transition, the intro or the title is over; one call
 * can pass through several phases. The offer leads to Ready, and play starts from there at a later
 * call. While playing, update() changes nothing until offerPowerups() goes back a step.
 */
#include "game/play/Opening.h"

#include "engine/ui/ScreenManager.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/levels/ChallengeType.h"
#include "game/data/rewards/Inventory.h"
#include "game/flow/Navigation.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/LevelIntro.h"

namespace Fluvo {

void Opening::levelStarted(bool isRetry) {
    mIsRetry = isRetry;
    if (mStage.options.hasPresentation && !isRetry) {
        mIntro.prepare();
        mPhase = Phase::Arriving;
        return;
    }
    // Whether the intro still runs after skip() decides the phase, so skip() must come first.
    mIntro.skip();
    mPhase = mIntro.isRunning()                         ? Phase::Presenting
             : isRetry || mStage.options.offersPowerups ? Phase::Offering
                                                        : Phase::Ready;
}

void Opening::update() {
    // Ready is tested before the phases that lead to it. So play can't start in the call that
    // opens the popup, but only in the next one, when nothing covers the level.
    if (mPhase == Phase::Ready) {
        mDisplay.setVisible(true);
        mStage.attempt.play();
        mPhase = Phase::Playing;
    }
    if (mPhase == Phase::Arriving && !Tessaro::ScreenManager::isTransitionActive()) {
        mIntro.start();
        mPhase = Phase::Presenting;
    }
    if (mPhase == Phase::Presenting && !mIntro.isRunning())
        mPhase = Phase::Offering;
    if (mPhase == Phase::Offering && !mDisplay.title.isShown()) {
        const bool isOffered = mIsOfferDue && _hasPowerups();
        // The phase stays Offering, so this is tried again at each update until the attempt has
        // lasted 0.1 seconds.
        if (isOffered && mStage.attempt.getSeconds() < kUntilWaterFlows)
            return;
        // skipNextOffer() holds for one pass only; the next offer is due again.
        mIsOfferDue = true;
        mPhase = Phase::Ready;   // play begins when the popup is closed
        if (isOffered)
            ScreenSettings::goPreLevelPowerUps({.level = mStage.attempt.level().choice,
                                                .isRetry = mIsRetry,
                                                .isPaid = mStage.attempt.isPaid()});
    }
}

// True if the player has a power-up for this level, or could get one by watching a video. Where ducks must
// sleep, every power-up would only wake them.
bool Opening::_hasPowerups() const {
    const LevelDescription& level = mStage.attempt.level();
    const PowerupInventory& powerups = GameSettings::powerups();
    // With videos, the offer appears even if the player owns no power-up.
    const bool hasFilms =
        GameSettings::shouldShowAds() && powerups.isUnlocked(kMagnet);   // the first power-up to be unlocked
    return !level.isTestPlay() && !level.isMystery() && level.challenge != kZeroDuck &&
           !mStage.options.isPerformanceTest && (hasFilms || powerups.hasAny(level.choice.id, level.type));
}

}
