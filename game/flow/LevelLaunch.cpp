#include "game/flow/LevelLaunch.h"

#include "engine/core/Message.h"
#include "engine/files/FileManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/CurrentLevel.h"
#include "game/data/Inventory.h"
#include "game/data/LevelInfo.h"
#include "game/data/LevelProgress.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"

namespace Fluvo {

using namespace Tessaro;

bool GameSettings::loadLevelFromInfo(const std::string& levelID, PropertyList properties) {
    if (!selectLevel(levelID, properties))
        return false;
    playLevel(properties);
    return true;
}

void GameSettings::playLevel(const PropertyList& properties) {
    hints().clearShown();   // it was paid for the level before
    const bool playing = ScreenManager::getScreenWithName(kScreenGame) != nullptr;
    for (int i = 0; i < ScreenManager::getStackSize(); i++)
        if (auto* watcher = dynamic_cast<LevelLaunchWatcher*>(ScreenManager::getScreenAt(i)))
            watcher->levelLaunched();
    ScreenSettings::goGameScreen(properties, playing);
}

void GameSettings::playFirstLevel() {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation("location1");
    if (levels.empty())
        return ScreenSettings::goLocationMap({{"Location", "location1"}});
    unlockLevel(levels.front().id);
    setVideoPlayed(levels.front().id);
    loadLevelFromInfo(levels.front().id);
}

void ScreenSettings::goGame(const std::string& movieName, bool goGame, const std::string& levelID) {
    const std::string movie = "/Fluvo/Movies/" + movieName + ".mp4";
    PropertyList properties = {{"MovieURL", movie}, {"goGame", goGame}};
    if (!levelID.empty())
        properties.setValueForKey("levelID", levelID);
    if (!FileManager::getInstancePtr()->fileExists(movie) ||
        !startFade(true, 0.5f, {.closesAll = !goGame, .opens = {{kScreenVideo, properties}}}))
        goOn(goGame, Cover::Fade);
}

void ScreenSettings::goOn(bool goGame, Cover cover) {
    if (GameSettings::currentLevel().isFirstPlay)
        GameSettings::playFirstLevel();
    else if (goGame)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kStartChosenLevel);
    else
        goLocationMap({{"Location", GameSettings::currentLevel().location}}, cover);
}

}
