/*
 * Brings the program to its first drawn frame by running a table of steps from top to bottom, each
 * a function that gets the view controller. The steps share no state of their own: they work on
 * the controller and on the engine's singletons, and later ones use what earlier ones have set up.
 * Work that can wait is put into a second list, which StartSteps gets shortly before the first
 * screen is shown. No step returns a result to run(), so it goes on even after openDatabases() has
 * logged an error.
 */
#include "platform/StartUp.h"

#include "engine/app/PushCommandManager.h"
#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/core/Random.h"
#include "engine/data/AchievementManager.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileManager.h"
#include "engine/files/Tweakables.h"
#include "engine/render/RenderStatusNotifier.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/AssetPathTable.h"
#include "game/data/DataTableManager.h"
#include "game/data/Databases.h"
#include "game/data/Fonts.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/progress/FriendsManager.h"
#include "game/data/rewards/Inventory.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/GraphicsQuality.h"
#include "game/data/settings/Languages.h"
#include "game/data/settings/Rating.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/EditorScreens.h"
#include "game/flow/Navigation.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/OrbTransition.h"
#include "game/flow/StartSteps.h"
#include "game/play/LevelRehearsal.h"
#include "host/Clock.h"
#include "host/Folders.h"
#include "platform/FluvoGame_iOS.h"
#include "platform/OdwinGameViewController.h"
#include "platform/ScreenList.h"
#include "platform/Version.h"
#include "publisher/PelloriaAPI.h"

#include <filesystem>

using namespace Tessaro;

namespace Fluvo {
namespace {

using Controller = OdwinGameViewController;

void makeFolders(Controller&) { Host::folders().make(); }

// The publisher's library sends nothing without its settings in the configuration, nor before the player has
// agreed.
void startPublisher(Controller& controller) {
    PelloriaAPI::Fields settings = {{"debug", false},
                                    {"client_version", kVersion},
                                    {"dev_client_version", kBuildNumber},
                                    {"defer_analytics", true}};
    // A key whose value is empty is left out, so the library gets no entry for it instead of an
    // empty text. None of these keys occurs above, so nothing there is overwritten.
    for (const char* key : {"pell_analytics_id", "pell_analytics_key", "analytics_domain", "adjust.app_token",
                            "adjust.environment", "adjust.sale", "adjust.install", "adjust.session"})
        if (const std::string& value = controller.getConfigValue(key); !value.empty())
            settings[key] = value;
    PelloriaAPI::initialize(settings);
}

void readConfiguration(Controller& controller) {
    controller.readConfiguration();
    // Needs the configuration that the line above has read. The key is "link" and the number of
    // the message: if kStorePage were 7, it would be "link7". Without such a link there is no
    // rating page.
    GameSettings::setRatingPage(
        !controller.getConfigValue("link" + std::to_string(Messages::kStorePage)).empty());
}

void makeGame(Controller& controller) { controller.makeGame(); }

// Relies on the game object, which the step before this one makes.
void startModules(Controller&) { FluvoGame::getInstancePtr()->getAppFlowManager()->appStart(); }

void announceRendering(Controller&) {
    RenderStatusNotifier::getInstancePtr()->notifyContextCreated();
    RenderStatusNotifier::getInstancePtr()->notifyRenderingReady();
}

void seedChance(Controller&) {
    // Both generators get the same seed, the Unix time in whole seconds, so it changes from one
    // start to the next unless both fall into the same second.
    const auto now = std::uint64_t(Host::Clock::unixTime());
    Chance::level().seed(now);
    Chance::show().seed(now);
}

void announceStart(Controller&) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kStartUpBegins);
}

// Downloaded files take precedence over those of the bundle.
void mountFiles(Controller&) {
    const std::string downloads = Host::folders().library + "/RVT/RVTAssets";
    FileManager* files = FileManager::getInstancePtr();
    files->setDeviceClass(true, false);   // the window counts as a phone of high resolution
    // The number is the place in the search, lowest first: the downloads have 1 and 2, the bundle
    // 50 and the archive of textures 51. A file that is in the downloads and in the bundle is thus
    // taken from the downloads.
    files->addFileSystemRoot(Host::folders().bundle + "/Content", 50, "fileManifest.txt");
    files->addFileSystemRoot(downloads + "/Content", 1);
    files->addFileSystemRoot(downloads, 2);
    for (const std::string name : {"testex", "tsrtex"}) {   // the archive of textures may have either name
        const std::string file = Host::folders().bundle + "/Content/Fluvo/" + name + ".bin";
        // With the error code as an argument, exists() doesn't throw if the path can't be
        // examined; that name is then skipped like a missing one. An archive called "testex" is
        // registered as "testex_zip".
        if (std::error_code error; std::filesystem::exists(file, error))
            files->addArchive(file, 51, "/Fluvo/Textures/", name + "_zip");   // searched after the folders
    }
    files->addArchivesIn(Host::folders().bundle + "/Content");
    EditorFiles::mount();
}

void nameFiles(Controller&) { AssetPathTable::registerAssets(); }

void openDatabases(Controller&) {
    // The prefix is needed: inside the unnamed namespace the step of the same name hides the
    // function that it calls.
    if (!Fluvo::openDatabases())
        Logger::printf("StartUp", Logger::Error, "The game's databases can't be opened\n");
}

// Links wait in the database until the menu or the map can follow them, so that they outlast the program.
void keepLinks(Controller&) {
    // Must come after the databases have been opened, since the held links are kept in
    // kPlayerTables.
    PushCommandManager* links = PushCommandManager::getInstancePtr();
    links->setHeldCommandDatabase(kPlayerTables);
    links->holdCommands();
}

void restoreProgress(Controller& controller) { controller.restoreProgress(); }

void applyTrackingPermission(Controller& controller) { controller.getGame().applyTrackingPermission(); }

void switchAdvertisements(Controller& controller) {
    // getAds() dereferences an optional, so the mediation must have been created by an earlier
    // step.
    GameSettings::setAdsShown(controller.getAds().getProvider().exists());
}

void countInventories(Controller&) {
    GameSettings::powerups().reset();
    GameSettings::hints().reset();
}

void readTexts(Controller&) {
    GameSettings::loadTexts();
    GameSettings::chooseLanguage();
}

void readTextureSettings(Controller&) {
    TextureManager::getManager()->loadTextureSettings("/Fluvo/Data/textureSettings.xml");
}

void loadFonts(Controller&) { GameSettings::loadFonts(); }

void chooseGraphics(Controller&) { GraphicsQuality::load(); }

void readTweakables(Controller&) { Tweakables::loadFromFile("/Fluvo/Data/tweakables.csv"); }

void prepareScreens(Controller&) {
    ScreenManager::setDrawPassCount(2);
    // Each lookup returns null for an id that it doesn't know, so that several can stand side by
    // side.
    ScreenManager::addScreenLoader(ScreenList::find, 50);
    ScreenManager::addScreenLoader(EditorScreens::find, 60);
    addTransitionLoader(makeOrb);
    ScreenManager::setLoadingThread(FluvoGame_iOS::launchLoadingThread, kScreenLoadingOverlay);
}

void showFirstScreen(Controller& controller) {
    ScreenSettings::goMainMenu({.firstLoad = true});
    // Uses the two halves and not drawFrame(), which runs in real time. The menu requested above
    // gets one update in which no time passes, and is then drawn.
    controller.update(0);
    controller.draw();
}

bool loadAchievements() {
    DataTableManager* tables = DataTableManager::getInstance();
    AchievementManager* achievements = AchievementManager::getInstancePtr();
    // The folder and the listener are set before the tables are loaded, so that they are in force
    // for whatever the loading reports.
    achievements->setImageFolder("/Fluvo/Textures/Achievements/");
    achievements->setListener(
        [](const AchievementNotification& earned) { ScreenSettings::goAchievementEarnedPopup(earned.id); });
    achievements->loadAchievements(tables->achievements, tables->achievementProgress);
    NotificationSingleton::getInstancePtr()->watchScreens();
    achievements->resendProgress();   // the game service may have missed some
    // There is no condition, so the event goes out whenever this step runs, with the number of
    // ducks collected so far as its message.
    FluvoGame::getInstancePtr()->logEvent(
        "game_action",
        {{"context", "HUB"}, {"action", "first_boot"}, {"message", tables->getTotalDucksCollected()}});
    return true;
}

bool loadSounds() {
    GameSettings::loadAudioSettings();
    return true;
}

bool findFriends() {
    // The result isn't used; the step is there only for the effect of asking for the instance.
    FriendsManager::getInstance();
    return true;
}

bool announceEnd() {
    // Answers the kStartUpBegins of announceStart(). As the last of the later steps it comes after
    // the achievements, sounds and friends, so listeners to either message can count on them.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kStartUpEnds);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kGameLoaded);
    return true;
}

// These run one per frame, while the main menu shows a progress bar.
void listLaterSteps(Controller&) {
    // Has to come before showFirstScreen(), as the main menu shows the progress of this list.
    StartSteps::setList({
        {"achievements", loadAchievements},
        {"sounds", loadSounds},
        {"friends", findFriends},
        {"a level", rehearseLevel},
        {"end message", announceEnd},
    });
}

// The name serves only the log in run().
struct Step {
    const char* name;
    void (*run)(Controller&);
};
// The order matters. The publisher takes its settings from the configuration, the XML and CSV
// files can be read only once the files are mounted, and progress and links come after the
// databases. Before moving a row, check what it takes from those above it.
constexpr Step kSteps[] = {
    {"folders", makeFolders},
    {"configuration", readConfiguration},
    {"publisher", startPublisher},
    {"game object", makeGame},
    {"modules", startModules},
    {"rendering", announceRendering},
    {"chance", seedChance},
    {"start message", announceStart},
    {"files", mountFiles},
    {"names of files", nameFiles},
    {"databases", openDatabases},
    {"progress", restoreProgress},
    {"links", keepLinks},
    {"tracking", applyTrackingPermission},
    {"advertisements", switchAdvertisements},
    {"inventories", countInventories},
    {"texts", readTexts},
    {"texture settings", readTextureSettings},
    {"fonts", loadFonts},
    {"graphics quality", chooseGraphics},
    {"tweakables", readTweakables},
    {"screens", prepareScreens},
    {"later steps", listLaterSteps},
    {"first screen", showFirstScreen},
};

}

void StartUp::run(OdwinGameViewController& viewController) {
    for (const Step& step : kSteps) {
        const double start = Host::Clock::seconds();
        step.run(viewController);
        // Written after the step has returned: 0.0123 seconds appear as 12.3 ms. If the start
        // hangs, the culprit is the step after the last one logged.
        Logger::printf("StartUp", Logger::Verbose, "%s: %.1f ms\n", step.name,
                       (Host::Clock::seconds() - start) * 1000);
    }
}

}
