#include "engine/app/GameFlowManager.h"

namespace Tessaro {

void GameFlowManager::flowEvent(int event) {
    if (event >= 0 && event <= 6)
        mModules.tell(&GameFlowModule::onGameFlowEvent, event);
    else
        Logger::printf(kTag, Logger::Warn, "Unknown flow event: '%d'\n", event);
}

}
