#include "engine/app/TessaroGame.h"

#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"

namespace Tessaro {

TessaroGame::TessaroGame() : MessageReceiver(kAllMessages) {}

void TessaroGame::update(float dt) {
    ScreenManager::update(dt);
    if (!ScreenManager::isLoading())
        SoundManager::getInstancePtr()->update();
}

void TessaroGame::draw() { ScreenManager::draw(); }

bool TessaroGame::messageRx(Message& message) {
    if (message.id != 0)
        return false;
    reportAchievement(message.properties);
    return true;
}

}
