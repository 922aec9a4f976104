/*
 * Puts a film button beside each level whose film the player has already seen and whose file
 * exists, and remembers which film belongs to which button id.
 */
#include "game/screens/map/FilmButtons.h"

#include "engine/files/FileManager.h"
#include "game/data/progress/LevelProgress.h"
#include "game/flow/LevelLaunch.h"

namespace Fluvo {

void FilmButtons::build() {
    constexpr int kTemplate = 3600;
    constexpr Vector2 kBeside = {62, -46};   // offset from the middle of the basin
    for (const LevelPlacementRecord& level : mLocation.levels) {
        const std::string film = level.location + "_" + level.videoType;
        // Counts the buttons made so far, so skipped levels leave no gaps in the ids.
        const int id = kFirstId + int(mFilms.size());
        const bool wasSeen = mLocation.isEdited || GameSettings::getLevelProgress(level.id).hasPlayedVideo;
        if (level.videoType.empty() || id > kLastId || !wasSeen ||
            !Tessaro::FileManager::getInstancePtr()->fileExists(ScreenSettings::movieFile(film)))
            continue;
        if (mGround.addCopy(kTemplate, id, mLocation.placeOf(level) + kBeside))
            mFilms[id] = film;
    }
}

}
