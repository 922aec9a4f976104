/*
 * Default behaviour of screens: passes the mouse wheel on to the widgets and advances the screen
 * actions.
 */
#include "engine/ui/GameScreen.h"

#include "engine/ui/WidgetManager.h"

namespace Tessaro {

GameScreen::GameScreen(int screenId) : mScreenId(screenId) {}

void GameScreen::turnWheel(float notches) {
    if (WidgetManager* widgets = getWidgetManager())
        widgets->turnWheel(notches);
}

void GameScreen::runScreenActions(float dt) {
    mScreenActions.execute(dt);
    mScreenActions.afterStep(dt);
    // Once the container is empty, the screen's own update can run again.
    if (mScreenActions.isFinished())
        mScreenActions.clear();
}

}
