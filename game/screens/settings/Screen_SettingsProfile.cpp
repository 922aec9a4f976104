/*
 * Switches between a profile panel and a reset panel on one towel. buttonPressed() slides between
 * them, opens the nickname popup, and hands the remaining ids to mResetLock. The kLater message
 * for the reset notice closes the towel, and once it has closed after a reset,
 * onAnimationFinished() sends kProfileClosed, which Screen_Settings remembers for its return to
 * the main menu.
 */
#include "game/screens/settings/Screen_SettingsProfile.h"

#include "engine/actions/Action_Tween.h"
#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"

#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kProfile = 3,
    kReset = 5,
    kName = 7,
    kResetPanel = 51,
    kBackToProfile = 52,
    kFirstFriend = 56,
    kFirstMark = 70,
    kNickname = 103
};
constexpr int kSlideTrack = 1;
constexpr float kSlideSeconds = 0.3f;
constexpr float kWay = 120;   // pixels that a panel moves while it fades

}

Screen_SettingsProfile::Screen_SettingsProfile()
    : SettingsPage({kScreenSettingsProfile, "screen_settings_profile", "/Fluvo/Data/SN_SettingsProfile.xml"}),
      MessageReceiver(kGameMessages), mResetLock(mWidgets, mTimeline, {kFirstFriend, kFirstMark}) {}

void Screen_SettingsProfile::prepare() {
    mWidgets.neededWidget(kResetPanel).setVisible(false);
    mResetLock.restart();
    _showName();
}

void Screen_SettingsProfile::exit() {
    // With cloud sync on, this is sent at each exit, whether or not there was a reset.
    if (GameSettings::isCloudSyncEnabled())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kCompareDevices);
}

void Screen_SettingsProfile::_showName() {
    const std::string name = GameSettings::getPlayerText("NickName");
    // The stored name can also be the word "null", which counts as no name.
    if (auto* label = mWidgets.getWidget<Widget_Label>(kName))
        label->setText(name.empty() || name == "null" ? TextManager::getString("NICKNAME_NONE") : name);
}

// Slides one panel out, then the other one in.
void Screen_SettingsProfile::_slide(int out, int in, float direction) {
    // A press during a slide starts no second one, since both would move the same panels.
    if (mTimeline.getActionUnitsForTrack(kSlideTrack) > 0)
        return;
    // At offset 0 the panel is in its own place and opaque; at 1 or -1 it is 120 pixels away and
    // hidden. At -0.5, its x is 60 less and its opacity 0.5.
    const auto show = [this](int id, float offset) {   // `offset` is a fraction of kWay
        Widget& panel = mWidgets.neededWidget(id);
        panel.setLocalPosition(panel.getAuthoredPosition() + Vector2(kWay * offset, 0));
        panel.setOpacity(1 - std::abs(offset));
        panel.setVisible(std::abs(offset) < 1);
    };
    // Both tweens are on one track, so they run one after the other, 0.6 seconds in all. They
    // capture copies, since they run after this method has returned.
    mTimeline.add<Action_Tween>(kSlideTrack, kSlideSeconds, [=](float t) { show(out, -direction * t); });
    mTimeline.add<Action_Tween>(kSlideTrack, kSlideSeconds, [=](float t) { show(in, direction * (1 - t)); });
}

void Screen_SettingsProfile::buttonPressed(int id) {
    if (id == kReset) {
        FluvoGame::getInstancePtr()->logEvent("navigation_action",
                                              {{"button_pressed", "reset_button"},
                                               {"from_location", "screen_settings_profile"},
                                               {"to_location", "screen_settings_reset"}});
        _slide(kProfile, kResetPanel, 1);
    } else if (id == kBackToProfile) {
        // Going back discards what was done on the lock so far.
        mResetLock.restart();
        _slide(kResetPanel, kProfile, -1);
    } else if (id == kNickname) {
        ScreenSettings::goPopup(kScreenNickname, mWidgets.neededWidget(id).getWorldPosition2D());
    } else {
        mResetLock.tap(id);
    }
}

// Closes the page when the notice about the reset has been read.
bool Screen_SettingsProfile::messageRx(Message& message) {
    if (message.id == Messages::kLater && message.properties.getInt("ID", -1) == Messages::kResetNotice)
        closeTowel();
    return false;
}

void Screen_SettingsProfile::onAnimationFinished(bool opened, bool closed) {
    SettingsPage::onAnimationFinished(opened, closed);
    if (closed && mResetLock.hasReset())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kProfileClosed);
}

}
