/*
 * Shows the state of the player's energy and carries on with whatever was waiting for it.
 * _showEnergy() sets up the whole popup, while update() refreshes the numbers on each call and
 * notices when energy is no longer empty. _goOn() starts nothing itself: it notes the wish in
 * mGoesOn and closes the towel, and onAnimationFinished() then acts on mRequest. Leaving for the
 * map goes through _leave() and skips that step.
 */
#include "game/screens/popups/Screen_Energy.h"

#include "engine/files/TextManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/rewards/EnergySystem.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Navigation.h"
#include "game/play/Screen_Game.h"
#include "game/ui/TowelColumn.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;
using GameSettings::energySystem;

namespace {

enum Widgets {
    kTowelArea = 1,
    kBand = 2,
    kGoOn = 3,
    kHeading = 7,
    kTimer = 8,
    kWords = 9,
    kMap = 25,
    kNone = 50,
    kHalf = 51,
    kFull = 52,
    kCount = 61,
    kClose = 1000
};

}

void Screen_Energy::loadPropertyList(const PropertyList& properties) {
    ResizablePopupScreen::loadPropertyList(properties);
    mRequest = fromProperties<EnergyRequest>(properties);
}

void Screen_Energy::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_fail"}});
    // The calls below need widgets from the layout, so without it the popup closes at once.
    if (!loadLayout("/Fluvo/Data/SN_Fail.xml"))
        return close();
    _showEnergy();
    openTowel(false, kTowelArea);
}

void Screen_Energy::_showEnergy() {
    // mIsOut is stored here as well, because update() compares the next check with it.
    const bool isOut = mIsOut = energySystem().isEmpty(), isFull = energySystem().isFull();
    const auto show = [this](int id, bool shown) { mWidgets.neededWidget(id).setVisible(shown); };
    show(kNone, isOut);
    show(kHalf, !isOut && !isFull);
    show(kFull, isFull);
    show(kTimer, !isFull);
    show(kGoOn, !isOut && mRequest.next != EnergyRequest::kNothing);
    // The map button and the close button exclude each other, which is why they can share a row in
    // the column below.
    show(kMap, _leadsToMap());
    show(kClose, !_leadsToMap());
    mWidgets.neededWidget<Widget_Label>(kHeading).setText(TextManager::getString(isOut    ? "ENERGY_OUT"
                                                                                 : isFull ? "ENERGY_FULL"
                                                                                          : "ENERGY"));
    _showTimer();
    TowelColumn{kTowelArea,
                kHeading,
                kBand,
                {{kNone, kHalf, kFull, kCount}, {kTimer}, {kWords}, {kGoOn}, {kMap, kClose}}}
        .layOut(mWidgets);
    // This method also runs while the popup is open, when rows such as the timer may have come or
    // gone, so the towel is fitted again.
    refitTowel();
}

void Screen_Energy::_showTimer() {
    // The casts drop fractions: 2.9 of 5 would read "2/5".
    mWidgets.neededWidget<Widget_Label>(kCount).setText(std::to_string(int(energySystem().getEnergy())) +
                                                        "/" +
                                                        std::to_string(int(energySystem().getMaxEnergy())));
    mWidgets.neededWidget<Widget_Label>(kTimer).setText(TextManager::getString("ENERGY_TIMER") + " " +
                                                        energySystem().getTimeRemainingText());
}

void Screen_Energy::update(bool isTop, float dt) {
    ResizablePopupScreen::update(isTop, dt);
    // While the popup isn't open, mIsOut keeps its old value, so energy that arrives in the
    // meantime is noticed at the first check afterwards.
    if (!isOpen())
        return;
    _showTimer();
    const bool wasOut = std::exchange(mIsOut, energySystem().isEmpty());
    // The second branch uses the timer's visibility as its memory: _showEnergy() hides the timer
    // when energy is full, so the branch doesn't run again on the next update.
    if (wasOut && !mIsOut)
        _goOn();
    else if (energySystem().isFull() && mWidgets.neededWidget(kTimer).isVisible())
        _showEnergy();   // the last drop has just come back
}

// Closes the popup, and then starts the level that was waiting for energy, if there is one.
void Screen_Energy::_goOn() {
    // If nothing was waiting, mGoesOn stays false and the popup merely closes.
    mGoesOn = mRequest.next != EnergyRequest::kNothing;
    closeTowel();
}

void Screen_Energy::_leave() { ScreenSettings::goLocationMap({}); }

// If the level below the popup is over, there is nothing to go back to.
bool Screen_Energy::_leadsToMap() const {
    const Screen_Game* game = Screen_Game::find();
    // The comparison relies on the order of the values in EnergyRequest: kRetry and those after it
    // count as coming from a level. A missing game screen is treated like a level that is over.
    return mRequest.next >= EnergyRequest::kRetry && !(game && game->isUndecided());
}

void Screen_Energy::dismiss() {
    if (_leadsToMap())
        _leave();
    else
        closeTowel();
}

void Screen_Energy::buttonPressed(int id) {
    if (id == kGoOn)
        _goOn();
    else if (id == kMap)
        _leave();
    else if (id == kClose)
        dismiss();
}

void Screen_Energy::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    // A popup closed through dismiss() ends here, as mGoesOn was never set.
    if (!closed || !mGoesOn)
        return;
    Screen_Game* game = Screen_Game::find();
    // Starting a level works without a game screen. The other two cases need one, and nothing
    // happens if it is gone.
    if (mRequest.next == EnergyRequest::kStart)
        GameSettings::playLevel(mRequest.level);
    else if (game && mRequest.next == EnergyRequest::kRetry)
        game->tryAgain();
    else if (game) {
        // Reached for requests other than kStart and kRetry. kNothing can't get here, since
        // _goOn() leaves mGoesOn false for it.
        game->retryFromResults();
        ScreenSettings::goBackToGameScreen();
    }
}

bool Screen_Energy::messageRx(Message& message) {
    // Every dialogue answers with the same messages, so the ID has to show that this answer
    // belongs to the energy notice.
    const bool isAnswer = message.id == Messages::kYes || message.id == Messages::kLater;
    if (isAnswer && message.properties.getInt("ID") == Messages::kEnergyNotice &&
        mRequest.next != EnergyRequest::kNothing)
        _goOn();
    else if ((message.id == Messages::kEnergyRestored || message.id == Messages::kFriendsOpened) && isOpen())
        _showEnergy();
    return false;
}

}
