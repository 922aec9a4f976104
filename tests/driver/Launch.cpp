/*
 * Brings the game straight to a level or a layout, after running its start steps. playLevel()
 * prefers a level from the game's tables and otherwise puts a draft together from loose files,
 * baking the soil if necessary. showLayout() replaces all screens with the one for layouts. Both
 * let the game run on before they return.
 */
#include "tests/driver/Launch.h"

#include "content/baker/Rules.h"
#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/levels/LevelInfo.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "tests/driver/LayoutScreen.h"
#include "tests/driver/Player.h"

#include <filesystem>

using namespace Tessaro;
using namespace Fluvo;

namespace {

ScreenManager::ScreenMaker findLayoutScreen(int id) {
    if (id != LayoutScreen::kId)
        return nullptr;
    return [] { return std::unique_ptr<GameScreen>(std::make_unique<LayoutScreen>()); };
}

// The game finds a loose file by its full path, once the file's folder is registered.
std::string findFile(const Player& player, const std::string& path) {
    // The path is tried as it stands and then from the script's folder. If neither exists, it is
    // returned unchanged.
    for (const std::filesystem::path& loose :
         {std::filesystem::path(path), player.scriptFolder / std::filesystem::path(path)})
        if (std::filesystem::exists(loose)) {
            // The full path without links or dots, so that its parent is exactly the folder
            // registered below.
            const std::filesystem::path full = std::filesystem::canonical(loose);
            FileManager::getInstancePtr()->addFileSystemRoot(full.parent_path(), 100);
            return full;
        }
    return path;
}

// Turns a .soil file into the picture that the game reads.
std::string bakeSoil(const std::string& soil) {
    const std::filesystem::path path = soil;
    const Baker::Source source = {path.parent_path(), path.filename(), Baker::readFile(soil)};
    std::vector<Baker::Task> tasks;
    Baker::bakeSoilMap(source, tasks);
    // Named after the soil file alone, so baking another file of that name replaces this picture.
    const std::string picture = Host::folders().caches + "/" + path.stem().string() + ".png";
    if (!FileHelper::writeFile(picture, tasks.at(0).bake().at(0).bytes))
        throw Failure("can't write " + picture);
    return picture;
}

LevelVersion versionOf(const std::string& kind) {
    if (kind == "mystery")
        return LevelVersion::Mystery;
    // Other kinds, such as duckrush or the name of a challenge, count as Normal here.
    // chooseLoose() tells them apart.
    return kind == "expert" ? LevelVersion::Expert : LevelVersion::Normal;
}

// Chooses a level from loose files: one of a certain kind, or a challenge.
LevelChoice chooseLoose(const Player& player, const Launch::Level& level) {
    std::filesystem::path path = level.name;
    // Only these endings are cut off, because each file is looked up with its own ending below.
    if (const std::string end = path.extension(); end == ".png" || end == ".xml" || end == ".soil")
        path.replace_extension();
    const auto find = [&](const char* end) {
        const std::string file = findFile(player, path.string() + end);
        // findFile() also returns paths that lead nowhere, so this check turns them into "".
        return std::filesystem::exists(file) ? file : "";
    };
    // A mystery level has its own .xml file, but may use the picture of the normal level.
    const auto findGround = [&](const char* end) {
        const std::string own = find(end), name = path.string();
        const std::size_t mystery = name.rfind("_Myst");
        const std::string shared = findFile(player, name.substr(0, mystery) + end);
        // For pond_Myst without a picture of its own, this takes pond.png. A file of its own comes
        // first.
        return own.empty() && mystery != std::string::npos && std::filesystem::exists(shared) ? shared : own;
    };
    std::string ground = findGround(".png");
    // A .soil file wins over a .png, so a changed soil is seen without baking it by hand.
    if (const std::string soil = findGround(".soil"); !soil.empty())
        ground = findFile(player, bakeSoil(soil));
    if (ground.empty())
        throw Failure("neither a level of the game nor a file is called " + level.name);
    LevelDraft draft{.soil = ground, .things = find(".xml"), .character = stringToCharacter(level.character)};
    LevelChoice choice{.id = path.stem(), .version = versionOf(level.kind)};
    // A duckrush changes the type and a draft the origin. Any kind besides these, normal, mystery
    // and expert is the id of a challenge, which replaces the id from the file's name.
    if (level.kind == "duckrush") {
        draft.type = kDuckRush;
    } else if (level.kind == "draft") {
        choice.from = LevelOrigin::Editor;
    } else if (level.kind != "normal" && choice.version == LevelVersion::Normal) {
        draft.type = kChallengeLevel;
        choice.id = level.kind;
    }
    choice.draft = draft;
    return choice;
}

}

std::string Launch::findByFile(const std::string& ground) {
    for (DataTableRow* row : DataTableManager::getInstance()->levelInfo.getRows()) {
        const std::string& file = row->getColumn("FileName").asString();
        // Either side may have the longer path. The file meadow/pond.png matches both
        // /tmp/meadow/pond.png and plain pond.png. An empty file name would match everything,
        // hence the check below.
        const bool isIt = ground.ends_with(file) || file.ends_with("/" + ground);
        if (!file.empty() && isIt && row->getColumn("LevelType").asString() != "challenge")
            return row->getKey().asString();
    }
    return "";
}

void Launch::playLevel(Player& player, const Level& level, bool withIntro) {
    StartSteps::runAll();
    // Only a bare name that isn't an id is searched for among the pictures of the game's levels. A
    // name with a slash skips this search, so a loose file can be played even if a level uses a
    // picture of that name.
    const bool isFile = level.name.find('/') == std::string::npos && !GameSettings::levelExists(level.name);
    const std::string id = isFile ? findByFile(level.name) : level.name;
    GameSettings::playLevel(GameSettings::levelExists(id)
                                ? LevelChoice{.id = id, .version = versionOf(level.kind)}
                                : chooseLoose(player, level),
                            {.hasPresentation = withIntro, .skipsIntro = !withIntro});
    player.waitFor(kScreenGame, 10);
}

void Launch::showLayout(Player& player, const std::string& path) {
    StartSteps::runAll();
    // The loader comes first, because pushScreen() knows the screen only by its id.
    ScreenManager::addScreenLoader(findLayoutScreen, LayoutScreen::kId);
    ScreenManager::popAllScreens();
    ScreenManager::pushScreen(LayoutScreen::kId, {{"Layout", findFile(player, path)}});
    ScreenManager::commitScreenChanges();
    player.frame();
}
