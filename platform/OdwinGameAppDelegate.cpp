/*
 * Turns the events of the desktop into the life cycle of a phone app. handle() sends each event to
 * one of the application methods or straight to the view controller. Losing the focus already
 * suspends the game; hiding the window only adds the reminders and a last chance for held links.
 * Links are held when the window is shown again, and released when the focus returns or the window
 * is hidden, provided that a suitable screen is on top. openEditor() leads to the editors instead
 * of the normal start.
 */
#include "platform/OdwinGameAppDelegate.h"

#include "engine/app/PushCommandManager.h"
#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/EditorScreens.h"
#include "game/flow/Navigation.h"
#include "game/flow/StartSteps.h"
#include "game/ui/DeveloperTools.h"
#include "game/ui/ScreenIds.h"
#include "host/Notices.h"
#include "platform/Reminders.h"
#include "publisher/PelloriaAPI.h"

using namespace Tessaro;

namespace Fluvo {
namespace {

void broadcast(int id, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, properties);
}

// Links wait until the menu or the map is on top, because they would interrupt a level or a film.
void followHeldLinks() {
    // Before the start steps are done, the top screen counts as missing. The links then stay held
    // until the next time that the window gains the focus or is hidden.
    const GameScreen* top = StartSteps::areDone() ? ScreenManager::peekTop() : nullptr;
    if (top && (top->getScreenId() == kScreenMainMenu || top->getScreenId() == kScreenLocationMap))
        PushCommandManager::getInstancePtr()->releaseHeldCommands();
}

}

void OdwinGameAppDelegate::applicationDidFinishLaunching() {
    // openEditor() must come after this, as it allows the tools again; in the reverse order the
    // key for the debug menu would do nothing.
    DeveloperTools::allow(false);
    Host::Notices::requestPermission();
    mViewController.initializeGame();
}

void OdwinGameAppDelegate::applicationWillResignActive() {
    PelloriaAPI::applicationWillResignActive();
    PelloriaAPI::applicationDidEnterBackground();   // the game pauses, even if its window is still visible
    mViewController.suspended();
    broadcast(Messages::kFocusLost);
}

void OdwinGameAppDelegate::applicationDidEnterBackground() {
    followHeldLinks();
    Reminders::schedule();
}

void OdwinGameAppDelegate::applicationWillEnterForeground() {
    PushCommandManager::getInstancePtr()->holdCommands();
}

void OdwinGameAppDelegate::applicationDidBecomeActive() {
    PelloriaAPI::applicationWillEnterForeground();
    // The game resumes before kFocusGained goes out, so that its receivers deal with a running
    // game.
    mViewController.backFromSuspension();
    broadcast(Messages::kFocusGained);
    Reminders::clear();
    followHeldLinks();
}

void OdwinGameAppDelegate::applicationWillTerminate() {
    // Quitting is left to the callback, so hasEnded() may still be false when this method returns.
    // The callback uses this object, which must live until then.
    EditorScreens::close([this] { mViewController.quit(); });
}

bool OdwinGameAppDelegate::applicationOpenURL(const std::string& url) {
    PelloriaAPI::willOpenUrl(url);
    // Upper and lower case are ignored for "pause" but count for "request_ids". A link with both
    // words gets only the message for the pause menu. In each case the link also goes to
    // handleURL(), which alone decides the result.
    if (StringHelper::contains(StringHelper::toLowerCase(url), "pause"))
        broadcast(Messages::kLinkInLevel, {{"PauseMenuDeepLinkingURL", url}});
    else if (StringHelper::contains(url, "request_ids"))
        PushCommandManager::getInstancePtr()->pushCommand("pfd2://LocationMapPopup:Inbox");
    return mViewController.handleURL(url);
}

void OdwinGameAppDelegate::openEditor(const std::string& level) {
    DeveloperTools::allow(true);
    StartSteps::runAll();
    EditorFiles::mountChanges();
    const auto row = GameSettings::findLevel(level);
    // A level that the game knows is opened from the file named in its row. An unknown name such
    // as "test" is tried as /Fluvo/Levels/test.png, so a level without a row can be edited, too.
    const std::string soil = row ? row->fileName + ".png" : "/Fluvo/Levels/" + level + ".png";
    FileManager& files = *FileManager::getInstancePtr();
    // Locations are looked up first, so a name shared by a location and a level opens the
    // location. A name that fits neither is logged and leads to the list of levels, as an empty
    // one does without the log.
    if (files.fileExists("/Fluvo/Locations/" + level + ".xml"))
        ScreenSettings::goLocationMapEditor(level);
    else if (!level.empty() && files.fileExists(soil))
        ScreenManager::change({.closesAll = true, .opens = {{kScreenEditor, {{"Level", soil}}}}});
    else {
        if (!level.empty())
            Logger::printf("Editor", Logger::Error, "There is no level or location named %s\n",
                           level.c_str());
        ScreenSettings::goLevelSelect({{"EditMode", true}});
    }
}

void OdwinGameAppDelegate::handle(const Host::Event& event) {
    // Without a default label, compilers can warn if a new kind of event is forgotten here.
    switch (event.kind) {
    case Host::Event::TouchDown:
    case Host::Event::TouchMoved:
    case Host::Event::TouchUp:
        return mViewController.touch(event);
    case Host::Event::Wheel:
        return ScreenManager::turnWheel(event.y);
    case Host::Event::DeveloperKey:
        // The check for an open menu keeps repeated presses from stacking several of them.
        if (DeveloperTools::areAllowed() && !ScreenManager::getScreenWithName(kScreenDebugMenu))
            ScreenSettings::goPopup(kScreenDebugMenu, {{"ShowVersion", 1}});
        return;
    case Host::Event::Back:
        return mViewController.back();
    case Host::Event::FocusLost:
        return applicationWillResignActive();
    case Host::Event::FocusGained:
        return applicationDidBecomeActive();
    case Host::Event::Hidden:
        return applicationDidEnterBackground();
    case Host::Event::Shown:
        return applicationWillEnterForeground();
    case Host::Event::LowMemory:
        return mViewController.didReceiveMemoryWarning();
    case Host::Event::Quit:
        return applicationWillTerminate();
    case Host::Event::Typed:
    case Host::Event::Erased:
    case Host::Event::Entered:
        return;   // the game's screens take no text
    }
}

}
