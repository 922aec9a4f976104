/*
 * Carries out the game's requests by passing them to the host, the publisher's library, the
 * advertisements or the event log. Events go through logEvent() to GameEvents, which drops them
 * while tracking isn't allowed. The tutorial's progress is kept in the preferences, so that it
 * lasts beyond one run. Screens are loaded on a separate thread with its own graphics context. The
 * constructor must have run before that, because it stores the window that this thread uses.
 */
#include "platform/FluvoGame_iOS.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Device.h"
#include "host/GameService.h"
#include "host/Links.h"
#include "host/Preferences.h"
#include "host/Record.h"
#include "platform/MessageBridge.h"
#include "platform/OdwinGameViewController.h"
#include "platform/Version.h"
#include "publisher/PelloriaAPI.h"

#include <exception>
#include <system_error>
#include <thread>

using namespace Tessaro;

namespace Fluvo {
namespace {

bool mayUseGameService() {
    return GameSettings::allowGameServicesLoginPrompt() &&
           GameSettings::loadAge() >= GameSettings::kAccountAge;
}

Host::Window* sWindow = nullptr;   // has the loading thread's context

}

FluvoGame_iOS::FluvoGame_iOS(OdwinGameViewController& viewController) : mViewController(viewController) {
    // Kept outside the object because launchLoadingThread() is static. The window must outlive the
    // detached threads that use it.
    sWindow = &viewController.getWindow();
}

FluvoGame_iOS::~FluvoGame_iOS() { Host::preferences().synchronize(); }

bool FluvoGame_iOS::messageRx(Message& message) {
    // The base class gets only what the bridge leaves unhandled.
    return MessageBridge::handle(mViewController, message) || FluvoGame::messageRx(message);
}

void FluvoGame_iOS::logEvent(const std::string& name, const PropertyList& properties) {
    mEvents.log(name, properties);
}

// Logs a step once and fills gaps: if 3 is stored and step 6 is reached, 4 and 5 are logged as
// skipped, then 6 is logged and stored. A later call with 6 or less does nothing.
void FluvoGame_iOS::logTutorialStep(int step, const std::string& description, bool final) {
    constexpr const char* kLastStep = "FTUEStepKey";
    Host::Preferences& preferences = Host::preferences();
    const int last = preferences.getInt(kLastStep);
    if (step <= last)
        return;
    for (int skipped = last + 1; skipped < step; ++skipped)
        logEvent("tutorial_step", {{"type", "install"}, {"description", "Skipped"}, {"step", skipped}});
    PropertyList reached{{"type", "install"}, {"description", description}, {"step", step}};
    if (final)
        reached.setValueForKey("final", 1);
    logEvent("tutorial_step", reached);
    // Stored even if the events were dropped because tracking isn't allowed, so these steps aren't
    // logged later.
    preferences.setInt(kLastStep, step);
    preferences.synchronizeSoon();
}

void FluvoGame_iOS::setCrashValue(const std::string& name, const Property& value) {
    // For example, the name "level" and the value 7 give the record "crash level 7".
    Host::Record::add("crash " + name + " " + value.asString());
}

void FluvoGame_iOS::authenticatePlayer() {
    if (mayUseGameService())
        Host::GameService::signIn();
}

void FluvoGame_iOS::loginToGameCenter() {
    // Does nothing if the prompt isn't allowed or the player is too young. A player who is signed
    // in already is still logged below.
    authenticatePlayer();
    if (Host::GameService::isSignedIn()) {
        logEvent("game_action", {{"context", "main_menu"},
                                 {"action", "login"},
                                 {"type", "game_center"},
                                 {"message", Host::GameService::playerId()}});
        Logger::printf("Odwin", Logger::Info, "Player name processed\n");
    }
    // Sent whether or not the player is signed in now.
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kSignInEnded);
}

void FluvoGame_iOS::showAchievements() {
    if (Host::GameService::isSignedIn())
        Host::GameService::showAchievements();
    else
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAchievementsUnavailable);
}

void FluvoGame_iOS::reportAchievement(const PropertyList& properties) {
    Host::GameService::reportAchievement(properties.getString("ach_identifier"),
                                         properties.getFloat("ach_percent"));
}

// A desktop doesn't ask the player for this permission, so the answer to the game's own question counts.
void FluvoGame_iOS::requestTrackingPermission() {
    // Comes first, so that analytics has been started when step 7 is logged. If the player
    // refused, the event is dropped, but the step still counts as reached.
    applyTrackingPermission();
    Logger::printf("Odwin", Logger::Info, "Result request tracking authorization : %d\n",
                   trackingAuthorizationStatus());
    logTutorialStep(7, "Submit ATT", false);
}

int FluvoGame_iOS::trackingAuthorizationStatus() {
    return GameSettings::isTrackingAllowed() ? kTrackingAllowed : kTrackingDenied;
}

void FluvoGame_iOS::applyTrackingPermission() {
    const bool isAllowed = GameSettings::isTrackingAllowed();
    if (isAllowed)
        PelloriaAPI::startAnalytics();
    else
        PelloriaAPI::stopAnalytics();
    mViewController.getAds().getProvider().setTrackingAllowed(isAllowed);
}

void FluvoGame_iOS::showAds(int screen) { mViewController.getAds().showAds(screen); }
void FluvoGame_iOS::hideAdsForScreen(int screen) { mViewController.getAds().hideAdsForScreen(screen); }
bool FluvoGame_iOS::hasBanners() { return GameSettings::shouldShowAds(); }
int FluvoGame_iOS::getBannerHeight() { return mViewController.getAds().getBannerHeight(); }
void FluvoGame_iOS::showPrivacySettings() { mViewController.getAds().changePrivacyCMPSettings(); }

// The popup that asks for a new version can't be closed, so there must be a page to get it from.
bool FluvoGame_iOS::isOutdated() {
    // The page is stored under "link" followed by the number of kStorePage. Without that entry,
    // even an old version isn't reported as outdated.
    return isOlder(kVersion, mViewController.getConfigValue("minimumversion")) &&
           !mViewController.getConfigValue("link" + std::to_string(Messages::kStorePage)).empty();
}

bool FluvoGame_iOS::canWriteToSupport() { return !mViewController.getConfigValue("supportmail").empty(); }

void FluvoGame_iOS::openURL(const std::string& url) { Host::Links::open(url); }
std::size_t FluvoGame_iOS::freeMemoryBytes() { return Host::Device::freeMemoryBytes(); }
std::size_t FluvoGame_iOS::residentMemoryBytes() { return Host::Device::residentMemoryBytes(); }
int FluvoGame_iOS::framesPerSecond() { return mViewController.getFramesPerSecond(); }

// Returns at once if the thread starts, and finished() then runs on that thread. Otherwise both
// functions run on the caller's thread before this returns.
void FluvoGame_iOS::launchLoadingThread(std::function<void()> load, std::function<void()> finished) {
    // If loading fails, the screen is shown as far as it is loaded. Otherwise the game would wait for ever.
    const auto tryToLoad = [load = std::move(load)] {
        // An exception that leaves a thread's function ends the program.
        try {
            load();
        } catch (const std::exception& error) {
            Logger::printf("Odwin", Logger::Error, "A screen couldn't be loaded completely: %s\n",
                           error.what());
        }
    };
    try {
        // Both functions are copied, because the thread outlives this call, and the handler below
        // still needs them if no thread starts.
        std::thread([tryToLoad, finished] {
            sWindow->makeCurrent(Host::Context::Loading);
            tryToLoad();
            // A context can be current on only one thread at a time, so it is released before
            // finished() lets others go on.
            sWindow->makeCurrent(Host::Context::None);
            finished();
        }).detach();
    } catch (const std::system_error& error) {
        Logger::printf("Odwin", Logger::Error, "Can't start a thread that loads the screen: %s\n",
                       error.what());
        // No context is switched here: loading uses the one that the caller has.
        tryToLoad();
        finished();
    }
}

}
