/*
 * Checks a fixed table of conditions in order and opens the popup of the first one that isn't met.
 */
#include "game/screens/menu/FirstQuestions.h"

#include "game/data/FluvoGame.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"

namespace Fluvo {

namespace {

struct Question {
    bool (*isAnswered)();
    ScreenId popup;
};
// The order is the order of asking. An age of 0 or less counts as unanswered.
constexpr Question kQuestions[] = {
    // This popup can't be closed, so that nobody plays an outdated version.
    {[] { return !FluvoGame::getInstancePtr()->isOutdated(); }, kScreenForceUpdate},
    {GameSettings::hasSeenNewPublisher, kScreenPelloriaTerms},
    {[] { return GameSettings::loadAge() > 0; }, kScreenAgeVerification},
    {GameSettings::hasSeenTrackingPermission, kScreenTrackingPermission},
};

}

bool FirstQuestions::ask() {
    // Opens one popup at most, so the caller must ask again after each answer.
    for (const Question& question : kQuestions)
        if (!question.isAnswered()) {
            ScreenSettings::goPopup(question.popup);
            return true;
        }
    return false;
}

}
