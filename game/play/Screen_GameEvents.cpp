// How the gameplay screen reacts to touches and messages.

#include "engine/ui/widgets/Widget_FingerCatcher.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"
#include "game/play/LevelExits.h"
#include "game/play/PlayEvents.h"
#include "game/play/Screen_Game.h"
#include "game/world/LevelFriend.h"
#include "game/world/LevelPowerups.h"
#include "game/world/winning/FriendMood.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/Outlook.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum DeveloperButtons { kWin = 199, kWinAnyway = 217 };

}

void Screen_Game::onWidgetUpdated(int id, WidgetUpdateRecord& record, Widget& widget) {
    if (!mStage.world || mIsCovered)
        return;
    mTalk.somebodyActs();
    if (id == HeadsUpDisplay::kDigArea) {
        if (!mDisplay.isExplaining())   // a finger may have been down before
            mDigArea.update(static_cast<Widget_FingerCatcher&>(widget));
        if (record.gesture == Widget_FingerCatcher::kDown)
            mOutcome.hurry();
        if (mIntro.isRunning() && std::exchange(mStage.options.hasSeenEntrance, false))
            mIntro.cutShort();
        if (!mStage.isInputLocked)
            mRush.start();
    } else if (id == HeadsUpDisplay::kScrollBar) {
        if (!mStage.camera.isMoving())
            mStage.camera.scrollTo(record.value);
    } else {
        WidgetScreen::onWidgetUpdated(id, record, widget);
    }
}

// Called by the pause button and the back key.
void Screen_Game::back() {
    if (mStage.attempt.level().isTestPlay())   // the editor is below this screen
        return close();
    mIsPauseWanted = true;
}

void Screen_Game::buttonPressed(int id) {
    switch (id) {
    case HeadsUpDisplay::kPauseButton:
        PlayEvents::wentTo("pause", "screen_pause");
        return back();
    case HeadsUpDisplay::kRetryButton:
        mStage.attempt.giveUp();
        if (!mStage.attempt.level().isTestPlay())
            LevelExits::offerAds(LevelExits::kAfterGivingUp);
        return tryAgain();
    case HeadsUpDisplay::kHintButton:
        PlayEvents::wentTo("help", "screen_help");
        mDisplay.setHint(mHint.exists(), false);
        if (mStage.attempt.level().isTestPlay())   // hints are free there
            return mHint.start();
        return ScreenSettings::goHelp();
    case HeadsUpDisplay::kFriend:
        return _tapFriend();
    case kWin:
        if (!mStage.isInputLocked)
            mOutcome.forceWin();
        return;
    case kWinAnyway:
        return mOutcome.forceWin();
    }
    if (!mHint.buttonPressed(id))
        mRush.buttonPressed(id);
}

// If the player has left the hint's way or is stuck at its end, or the level may be impossible to win by now,
// the hint shows how to win a new attempt. At night, it always does so once the player has dug: the hint
// needs all the time, and water that has run past a duck is missing later.
void Screen_Game::_showHint() {
    constexpr float kLongestWay = 12;   // seconds; by then, the fluid has arrived after the last stroke
    World& world = *mStage.world;
    const FriendMood& mood = world.friendMood();
    const bool isQuiet = mood.getStillSeconds() > kLongestWay;
    const bool isLate = mStage.attempt.level().isExpert() && world.fingers().getStrokeCount() > 0;
    if (!world.challenges().allowsAnotherTouch() && !world.fingers().isDrawing()) {
        // The last line may still win. If not, the hint appears in the next attempt.
        if (!isQuiet && world.outlook().findAnswer() == Outlook::CanBeWon)
            return;
    } else if (!isLate && mHint.isFollowed() && !mood.isWorried() && !(isQuiet && mHint.isUsedUp())) {
        return mHint.start();
    }
    tryAgain();
    mOpening.skipNextOffer();
}

void Screen_Game::_tapFriend() {
    LevelFriend* friendly = mStage.world->getFriend();
    if (friendly && !mStage.attempt.isDecided())
        friendly->tap();
}

void Screen_Game::collectiblePicked(const CollectibleReport& thing) {
    mStage.attempt.pick(thing.id);
    mDisplay.pickup.start(thing);
}

bool Screen_Game::messageRx(Message& message) {
    switch (message.id) {
    case Messages::kMagnetWorks:
    case Messages::kDropWorks:
    case Messages::kAdapterWorks:
        if (mStage.world)
            mStage.world->powerups().activate(PowerupType(message.id - Messages::kMagnetWorks));
        return true;
    case Messages::kYes:
        if (message.properties.getInt("ID") == Messages::kBonusQuestion) {
            mStage.attempt.acceptBonusChallenge();
            return true;
        }
        if (message.properties.getInt("ID") != Messages::kTextHintQuestion)
            return false;
        ScreenSettings::goHint(getChoice());
        return true;
    case Messages::kBonusAccepted:
        mStage.attempt.acceptBonusChallenge();
        return true;
    case Messages::kShowTextHint:
        ScreenSettings::goHint(getChoice());
        return false;
    case Messages::kShowHint:
        _showHint();
        return false;
    case Messages::kHideHint:
        mHint.stop();
        return false;
    case Messages::kOfferPowerups:
        mOpening.offerPowerups();
        return false;
    }
    return false;
}

}
