/*
 * Checks taps against a row of pictures and resets the game once the whole row has been matched
 * and the player has said yes. The layout holds the sequence: tap() compares the button's texture
 * with that of the next mark, and mRightTaps counts the matches. The answer to the question comes
 * back later through messageRx.
 */
#include "game/screens/settings/ResetLock.h"

#include "engine/actions/ActionTimeline.h"
#include "engine/data/AchievementManager.h"
#include "engine/files/TextManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Sounds { kRightSound = 10, kWrongSound = 12 };
constexpr int kButtons = 3;
// Button 20 has its picture in widget 50.
constexpr int kPicture = 30;   // the picture on a button has the button's id plus this
constexpr float kBounceSeconds = 0.3f;

void say(Dialogue::Type type, const char* heading, const char* words, int id) {
    ScreenSettings::goDialogue({.id = id,
                                .type = type,
                                .heading = TextManager::getString(heading),
                                .words = TextManager::getString(words)});
}

}

ResetLock::ResetLock(WidgetManager& widgets, ActionTimeline& timeline, Panel panel)
    : MessageReceiver(kGameMessages), mWidgets(widgets), mTimeline(timeline), mPanel(panel) {}

void ResetLock::restart() {
    mRightTaps = 0;
    _showMarks();
}

Widget* ResetLock::_mark(int index) const { return mWidgets.getWidget(mPanel.firstMark + index); }

void ResetLock::_showMarks() {
    // The number of marks isn't stored: the loop ends at the first id without a widget, so the id
    // after the last mark must stay unused.
    for (int i = 0; Widget* mark = _mark(i); ++i)
        mark->setVisible(i < mRightTaps);
}

bool ResetLock::tap(int widgetId) {
    const int button = widgetId - mPanel.firstButton;
    // Other ids are left to the caller.
    if (button < 0 || button >= kButtons)
        return false;
    mTimeline.add<Action_NodeScaleByCurve>(
        0, mWidgets.neededWidget(widgetId),
        CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml"), 1, kBounceSeconds);
    const Widget* wanted = _mark(mRightTaps);
    const bool isRight =
        wanted && wanted->getTexture(0) == mWidgets.neededWidget(widgetId + kPicture).getTexture(0);
    // A wrong tap clears the row and isn't taken as the first tap of a new try, even if it would
    // fit there.
    mRightTaps = isRight ? mRightTaps + 1 : 0;
    SoundManager::getInstancePtr()->playSound(isRight ? kRightSound : kWrongSound);
    _showMarks();
    if (isRight && !_mark(mRightTaps)) {
        // The count is cleared after the marks were drawn, so the full row stays bright behind the
        // question. Answering no redraws it empty.
        mRightTaps = 0;
        say(Dialogue::kYesOrNo, "ARE_YOU_SURE", "CANNOT_BE_UNDONE", Messages::kResetQuestion);
    }
    return true;
}

bool ResetLock::messageRx(Message& message) {
    const int id = message.properties.getInt("ID", -1);
    if (id == Messages::kResetQuestion && message.id == Messages::kNo)
        _showMarks();
    // Other dialogues answer with the same messages, so the id must match as well.
    if (id != Messages::kResetQuestion || message.id != Messages::kYes)
        return false;
    mHasReset = true;
    AchievementManager::getInstancePtr()->resetAllAchievements();
    GameSettings::resetProgress();
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kForgetDevices);
    say(Dialogue::kNotice, "RESET", "GAME_IS_RESET", Messages::kResetNotice);
    return false;
}

}
