#include "game/flow/LevelLaunch.h"

#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/Navigation.h"

namespace Fluvo::GameSettings {

using Tessaro::ScreenManager;

void playLevel(const PropertyList& properties) {
    bool playing = ScreenManager::getScreenWithName(kScreenGame) != nullptr;
    for (int i = 0; i < ScreenManager::getStackSize(); i++)
        if (auto* watcher = dynamic_cast<LevelLaunchWatcher*>(ScreenManager::getScreenAt(i)))
            watcher->levelLaunched();
    ScreenSettings::goGameScreen(properties, playing);
}

}
