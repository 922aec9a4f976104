#include "engine/ui/GameScreen.h"

namespace Tessaro {

GameScreen::GameScreen(int screenId) : mScreenId(screenId) {}

void GameScreen::runScreenActions(float dt) {
    mScreenActions.execute(dt);
    mScreenActions.afterStep(dt);
    if (mScreenActions.isFinished())
        mScreenActions.clear();
}

}
