/*
 * Starts levels, and leads through a film to what follows it. goGame() opens the film, or goes
 * straight to goOn() if it can't. goOn() then chooses between a message, the first level and the
 * map. Levels started here go through playLevel(), which records the player's place and tells the
 * watchers before the screens change.
 */
#include "game/flow/LevelLaunch.h"

#include "engine/core/Message.h"
#include "engine/files/FileManager.h"
#include "engine/scene/MoviePlayer.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelDescription.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"

namespace Fluvo {

using namespace Tessaro;

bool GameSettings::playLevel(const LevelChoice& choice, const PlayOptions& options) {
    // A draft is accepted without a lookup of its ID.
    if (!choice.draft && !levelExists(choice.id))
        return false;
    playerPlace().level = LevelDescription::of(choice).id;
    // If a game screen is already open, popToScreen() would only uncover it and ignore the new
    // choice. Passing `playing` as popAll makes a new one replace it.
    const bool playing = ScreenManager::getScreenWithName(kScreenGame) != nullptr;
    // The watchers are found on the stack, so they must be told before the change can close them.
    for (int i = 0; i < ScreenManager::getStackSize(); i++)
        if (auto* watcher = dynamic_cast<LevelLaunchWatcher*>(ScreenManager::getScreenAt(i)))
            watcher->levelLaunched();
    ScreenSettings::goGameScreen(choice, options, playing);
    return true;
}

void GameSettings::playFirstLevel() {
    const std::vector<LevelPlacementRecord> levels = getLevelsOfLocation("location1");
    // front() needs at least one level. Without any, the map opens instead.
    if (levels.empty())
        return ScreenSettings::goLocationMap({.location = "location1"});
    unlockLevel(levels.front().id);
    setVideoPlayed(levels.front().id);
    playLevel({.id = levels.front().id, .from = LevelOrigin::Intro});
}

std::string ScreenSettings::movieFile(const std::string& movieName) {
    return "/Fluvo/Movies/" + movieName + ".mp4";
}

void ScreenSettings::goGame(const Film& film) {
    const bool exists = FileManager::getInstancePtr()->fileExists(film.file);
    if (exists)
        MoviePlayer::getInstancePtr()->expect(film.file);
    // For a chosen level, the screens below stay open: goOn() will then only send
    // kStartChosenLevel and open nothing itself.
    const bool staysBelow = film.next == Film::kChosenLevel;
    // If the file is missing, no fade is tried. If the fade is refused, the film's screen won't
    // open, so goOn() has to continue from here.
    if (!exists || !startFade(true, kFadeSeconds,
                              {.closesAll = !staysBelow, .opens = {{kScreenVideo, toProperties(film)}}}))
        goOn(film, Cover::Fade);
}

void ScreenSettings::goOn(const Film& film, Cover cover) {
    if (film.next == Film::kChosenLevel)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kStartChosenLevel);
    else if (film.next == Film::kFirstLevel)
        GameSettings::playFirstLevel();
    else
        // A film without a level was chosen on the map, and leads back to where the map was left.
        goLocationMap({.location = film.location, .showsReached = !film.level.empty()}, cover);
}

}
