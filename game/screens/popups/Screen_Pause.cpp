/*
 * Shows the rules of the paused level and carries out the player's choice. The music group is
 * paused again in each update, and exit lets all sound go on. Leaving for the map happens at once,
 * while a retry is only noted and runs after the towel has closed.
 */
#include "game/screens/popups/Screen_Pause.h"

#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/flow/Navigation.h"
#include "game/play/Screen_Game.h"
#include "game/play/TitleCard.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kResume = 1, kWords = 3, kRetry = 10, kMap = 11, kTowelArea = 20 };

}

void Screen_Pause::loadPropertyList(const PropertyList& properties) {
    mLevel = LevelDescription::of(LevelChoice::of(properties));
}

void Screen_Pause::enter() {
    // Without a layout there are no buttons to leave by, so the screen closes itself.
    if (!loadLayout(mLevel.type == kChallengeLevel ? "/Fluvo/Data/SN_PauseMenu_Challenge.xml"
                                                   : "/Fluvo/Data/SN_PauseMenu.xml"))
        return close();
    if (auto* words = mWidgets.getWidget<Widget_Label>(kWords))
        words->setText(TitleCard::joinTexts(Screen_Game::findRules(mLevel)));
    openTowel(false, kTowelArea);
}

void Screen_Pause::update(bool isTop, float dt) {
    // Done in every frame, since all sound resumes when the player returns to the program.
    SoundManager::getInstancePtr()->pauseMusicGroup(true);
    ResizablePopupScreen::update(isTop, dt);
}

void Screen_Pause::exit() { SoundManager::getInstancePtr()->pauseAll(false); }

void Screen_Pause::buttonPressed(int id) {
    if (id == kMap)
        return ScreenSettings::goLocationMap({});
    // Any button other than the map and retry just closes the towel, which continues the level.
    mIsRetryWanted = id == kRetry;
    closeTowel();
}

void Screen_Pause::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    // The game screen may be gone by now, so it is checked before the retry.
    Screen_Game* game = Screen_Game::find();
    if (closed && mIsRetryWanted && game)
        game->tryAgain();
}

}
