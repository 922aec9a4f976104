/*
 * Waits for a reward by counting seconds in update() while messageRx() listens for the outcome.
 * Messages can close the popup, or set mSeconds back to prolong the wait. When the time is up,
 * _giveUp() replaces the spinner with a text and a close button. If the reward is a level, the
 * offer and the player's yes arrive as separate messages, and update() starts the level once it
 * has both.
 */
#include "game/screens/popups/Screen_RewardProcessingPopup.h"

#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"
#include "game/flow/LevelLaunch.h"
#include "game/ui/ScreenIds.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kSpinner = 2, kHeader = 4, kBody = 5, kClose = 6 };
constexpr float kPatience = 7;
constexpr float kMorePatience = 100;
constexpr float kTurn = 180;   // degrees per second

}

Screen_RewardProcessingPopup::Screen_RewardProcessingPopup()
    : ResizablePopupScreen(kScreenRewardProcessingPopup), MessageReceiver(kGameMessages) {}

void Screen_RewardProcessingPopup::enter() {
    if (!loadLayout("/Fluvo/Data/SN_SimplePopup_RewardProcessing.xml"))
        return;
    for (int id : {kBody, kClose})
        mWidgets.neededWidget(id).setVisible(false);
    openTowel();
}

void Screen_RewardProcessingPopup::update(bool isTop, float dt) {
    ResizablePopupScreen::update(isTop, dt);
    mSeconds += dt;
    if (!mTookTooLong) {
        if (Widget* spinner = mWidgets.getWidget(kSpinner))
            spinner->setAngleDegrees(kTurn * mSeconds);
        if (mSeconds > kPatience)
            _giveUp();
    }
    // While another screen is on top, the yes is kept. The exchange clears it when it is used, so
    // the level is started once and not on each frame.
    if (isTop && std::exchange(mIsAccepted, false) && mOffered)
        GameSettings::playLevel(*mOffered);
}

// Each widget is checked before use, so this also works if the layout couldn't be loaded.
void Screen_RewardProcessingPopup::_giveUp() {
    mTookTooLong = true;
    mSeconds = 0;
    for (auto [id, key] : {std::pair{kHeader, "REWARD_CHECK_HDR"}, {kBody, "REWARD_CHECK_BODY"}})
        if (auto* label = mWidgets.getWidget<Widget_Label>(id))
            label->setText(TextManager::getString(key));
    for (auto [id, isShown] : {std::pair{kSpinner, false}, {kBody, true}, {kClose, true}})
        if (Widget* widget = mWidgets.getWidget(id))
            widget->setVisible(isShown);
}

void Screen_RewardProcessingPopup::dismiss() {
    if (mTookTooLong)
        closeTowel();
}

void Screen_RewardProcessingPopup::buttonPressed(int id) {
    if (id == kClose)
        closeTowel();
}

void Screen_RewardProcessingPopup::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    if (!closed)
        return;
    // Sent after every way of closing, also when the reward has arrived.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kNo, {{"ID", mId}});
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kRefused);
}

bool Screen_RewardProcessingPopup::messageRx(Message& message) {
    const bool isAnswer = message.properties.getInt("ID") == Messages::kGiftQuestion;
    switch (message.id) {
    case Messages::kLevelOffered:
        mOffered = LevelChoice::of(message.properties);
        break;
    case Messages::kYes:
        // Once set, it stays set: a yes to some other question doesn't undo it.
        mIsAccepted = mIsAccepted || isAnswer;
        break;
    case Messages::kNo:
    case Messages::kLater:
        if (isAnswer)
            closeTowel();
        break;
    case Messages::kPackGranted:
        if (!mOffered)   // if the reward is a level, the player is asked first
            closeTowel();
        break;
    case Messages::kVideoCanceled:
    case Messages::kVideoFailed:
        closeTowel();
        break;
    case Messages::kRewardComes:
        mSeconds = 0;
        break;
    case Messages::kRewardTakesLong:
        // Counting starts below zero, so the popup gives up after 100 + 7 seconds. kRewardComes
        // sets it to 0, which leaves 7.
        mSeconds = -kMorePatience;
        break;
    }
    return false;
}

}
