/*
 * Gathers the news of a win into a list of at most two popups, the found thing before the new
 * place. Each finder returns an empty optional when it has nothing to tell, so many wins give an
 * empty list. The place is judged by stored finish counts, so the win must be recorded before
 * findNews runs.
 */
#include "game/screens/results/ResultNews.h"

#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelChoice.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"

#include <algorithm>
#include <optional>

namespace Fluvo {

using Tessaro::TextManager::getString;

namespace {

enum Popups { kFoundThing = 10000, kSecondPlace = 10001, kNewPlace = 10004 };

constexpr const char* kTextures = "/Fluvo/Textures/";

// Empty: the thing isn't part of the collection.
std::optional<News> findThing(int id) {
    using GameSettings::CollectionText;
    const auto ask = [id](CollectionText text) {
        return GameSettings::getCollectionText(text, std::to_string(id));
    };
    const std::string texture = ask(CollectionText::CollectibleTexture);
    // Only the texture decides whether the thing is known; the name and the description aren't
    // checked.
    if (texture.empty())
        return {};
    return News{.id = kFoundThing,
                .heading = getString(ask(CollectionText::CollectibleName)),
                .words = getString(ask(CollectionText::CollectibleDescription)),
                .picture = kTextures + texture};
}

// Empty, unless this was the first win in a new location.
std::optional<News> findPlace(const LevelChoice& choice) {
    constexpr Tessaro::Vector2 kScale = {2.4f, 1.72f};   // the picture is smaller than that of a thing
    const std::optional<LevelPlacementRecord> level = GameSettings::findLevel(choice.id);
    // Finished exactly once means that this win was the level's first. Replaying it raises the
    // count to 2 and ends here, even if it is still the only level won in its location.
    if (!level || level->location == "location1" || level->levelType == kChallengeLevel ||
        choice.version != LevelVersion::Normal ||
        GameSettings::getLevelProgress(choice.id).timesFinished != 1)
        return {};
    const auto isWon = [](const LevelPlacementRecord& any) {
        return any.levelType != kChallengeLevel && GameSettings::isLevelCompleted(any.id);
    };
    // The level just won is counted too, so 1 means that no other normal level of the location has
    // been won.
    if (std::ranges::count_if(GameSettings::getLevelsOfLocation(level->location), isWon) != 1)
        return {};
    Tessaro::DatabaseIterator place(
        kGameDatabase, "SELECT LocationID, BackgroundTexture FROM OverworldMapInfo WHERE LocationName = ?",
        {level->location});
    if (!place.next())
        return {};
    // A LocationID of 3 gives the text keys LOCATION3 and LOCATION3_NEWS.
    const std::string name = "LOCATION" + place.getStringAtIndex(0);
    return News{.id = level->location == "location2" ? kSecondPlace : kNewPlace,
                .heading = getString(name),
                .words = getString(name + "_NEWS"),
                .picture = kTextures + place.getStringAtIndex(1),
                .pictureScale = kScale};
}

}

std::vector<News> findNews(const LevelChoice& level, int foundThing) {
    std::vector<News> all;
    // The order in the braces is the order in which the popups appear.
    for (const std::optional<News>& news : {findThing(foundThing), findPlace(level)})
        if (news)
            all.push_back(*news);
    return all;
}

}
