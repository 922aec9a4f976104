#include "tests/driver/Launch.h"

#include "engine/files/FileManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/WidgetHelper.h"
#include "engine/ui/WidgetManager.h"
#include "game/data/CurrentLevel.h"
#include "game/data/LevelInfo.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/StartSteps.h"
#include "game/ui/ScreenIds.h"
#include "tests/driver/Player.h"

#include <filesystem>

using namespace Tessaro;
using namespace Fluvo;

namespace {

constexpr int kLayoutScreen = 1;

class LayoutScreen final : public GameScreen {
public:
    LayoutScreen() : GameScreen(kLayoutScreen) {}

    void loadPropertyList(const PropertyList& properties) override {
        if (WidgetHelper::loadWidgetsFromFile(properties.getString("Layout"), mWidgets) != kLoaded)
            throw Failure("the layout can't be read");
    }
    void enter() override {}
    void exit() override {}
    void update(bool, float dt) override { mWidgets.update(dt); }
    void draw(int pass) override {
        if (pass == 0)
            return;
        useScreenProjection();
        mBatch.start();
        mWidgets.draw(mBatch);
        mBatch.flush();
    }
    void touchDown(int finger, Vector2 place) override { mWidgets.touchDown(finger, place); }
    void touchMoved(int finger, Vector2 place, Vector2 previous) override {
        mWidgets.touchMoved(finger, place, previous);
    }
    void touchUp(int finger, Vector2 place) override { mWidgets.touchUp(finger, place); }
    WidgetManager* getWidgetManager() override { return &mWidgets; }

private:
    WidgetManager mWidgets;
    SpriteBatch mBatch;
};

ScreenManager::ScreenMaker findLayoutScreen(int id) {
    if (id != kLayoutScreen)
        return nullptr;
    return [] { return std::unique_ptr<GameScreen>(std::make_unique<LayoutScreen>()); };
}

// A loose file is found by its full path, once its folder is known.
std::string findFile(const std::string& path) {
    if (!std::filesystem::exists(path))
        return path;
    const std::filesystem::path full = std::filesystem::canonical(path);
    FileManager::getInstancePtr()->addFileSystemRoot(full.parent_path(), 100);
    return full;
}

void playLooseLevel(const Launch::Level& level, PropertyList properties) {
    std::filesystem::path path = level.name;
    if (path.extension() != ".png")
        path.replace_extension(path.extension() == ".xml" ? ".png" : path.extension().string() + ".png");
    if (!std::filesystem::exists(path))
        throw Failure("neither a level of the game nor a file is called " + level.name);
    GameSettings::CurrentLevel& current = GameSettings::currentLevel();
    current = {};
    current.id = current.focusId = current.name = path.stem();
    current.character = stringToCharacter(level.character);
    if (level.kind == "duckrush") {
        current.type = kDuckRush;
    } else if (level.kind != "normal") {
        current.type = kChallengeLevel;
        current.id = level.kind;
    }
    properties.setValueForKey("Level", findFile(path));
    GameSettings::playLevel(properties);
}

}

void Launch::playLevel(Player& player, const Level& level) {
    StartSteps::runAll();
    PropertyList properties;
    const bool isOfGame = GameSettings::selectLevel(level.name, properties);
    properties.setValueForKey("doPresentation", false);
    properties.setValueForKey("SkipIntro", 1);
    if (isOfGame)
        GameSettings::playLevel(properties);
    else
        playLooseLevel(level, properties);
    player.waitFor(kScreenGame, 10);
}

void Launch::showLayout(Player& player, const std::string& path) {
    StartSteps::runAll();
    ScreenManager::addScreenLoader(findLayoutScreen, kLayoutScreen);
    ScreenManager::popAllScreens();
    ScreenManager::pushScreen(kLayoutScreen, {{"Layout", findFile(path)}});
    ScreenManager::commitScreenChanges();
    player.frame();
}
