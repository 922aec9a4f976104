/*
 * Owns the game with its ads, cloud, friends and progress, and runs them frame by frame. The
 * constructor only prepares OpenGL; makeGame() must have filled mGame and mAds before frames,
 * touches or a suspension arrive, whereas mProgress may still be empty then. drawFrame() updates
 * everything by a limited time step and presents a picture only if draw() has drawn something.
 * Between suspended() and backFromSuspension(), mIsBackground stops both. readConfiguration() has
 * to come before makeGame(), which chooses the ads by it.
 */
#include "platform/OdwinGameViewController.h"

#include "engine/app/PushCommandManager.h"
#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/FrameTrace.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/MoviePlayer.h"
#include "engine/scene/SkeletonActorManager.h"
#include "engine/scene/SpriteManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/FriendsManager.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/flow/overlay/ShortNotice.h"
#include "host/Clock.h"
#include "host/Folders.h"
#include "host/OpenGL.h"
#include "platform/StartUp.h"
#include "platform/advertising/HouseAds.h"
#include "publisher/PelloriaAPI.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>
#include <utility>
#include <vector>

using namespace Tessaro;

namespace Fluvo {
namespace {

std::string trimmed(const std::string& text) {
    // For " ~/My Games \r", first is 1 and the last character kept is at 10, so 10 characters
    // remain: "~/My Games". Text of nothing but blanks must be caught, as there is no first
    // position to cut from.
    const std::size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") + 1 - first);
}

constexpr float kLongestFrame = 1 / 15.f;   // seconds; the game's time never advances more per frame

}

OdwinGameViewController::OdwinGameViewController(Host::Window& window) : mWindow(window), mView(window) {
    mView.setFramebuffer();
    for (GLenum state : {GL_DITHER, GL_ALPHA_TEST, GL_STENCIL_TEST, GL_FOG, GL_DEPTH_TEST, GL_CULL_FACE})
        glDisable(state);
}

OdwinGameViewController::~OdwinGameViewController() {
    // A screen that is still loading may use the managers that are destroyed below, so the
    // destructor waits for it.
    while (ScreenManager::isLoading())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    ScreenManager::shutDown();   // if a level is open, this saves and reports what the player has won
    PelloriaAPI::shutdown();
    // Has to follow ScreenManager::shutDown(), so that what the player won in an open level is
    // included in the data sent.
    mCloud.updateLocalPlayerDataAndSendToCloud();
    mAds.reset();
    SkeletonActorManager::getInstancePtr()->unloadAll();
    // The program may end before makeGame() was called.
    if (mGame)
        mGame->getAppFlowManager()->appShutdown();
    SoundManager::destroyInstance();   // closes the sound device before static objects are destroyed
    FriendsManager::destroyInstance();
    GateManager::destroyInstance();
    mProgress.reset();
    // The databases close last, after the screens and managers that might still read them.
    for (int database : {kGameDatabase, kLevelDatabase})
        DatabaseManager::closeDatabase(database);
}

void OdwinGameViewController::initializeGame() { StartUp::run(*this); }

void OdwinGameViewController::drawFrame() {
    if (mIsBackground)
        return PelloriaAPI::update();
    const double now = Host::Clock::seconds();
    // A zero mPreviousTime means that there is no earlier frame to measure from. Time in the
    // background isn't subtracted: after a pause of 3 seconds, passed is 3, and update() cuts it
    // to 1/15.
    const double passed = mPreviousTime == 0 ? kLongestFrame : now - mPreviousTime;
    mPreviousTime = now;
    update(float(passed));
    if (draw())
        mView.presentFramebuffer();
    else
        mWindow.keepFrame();
}

// draw() calls this several times for one picture, so drawing must not change any state, or the
// passes would differ. The ads come second and thus lie on top of the game.
void OdwinGameViewController::_drawAll() {
    mGame->draw();
    mAds->getProvider().draw();
}

void OdwinGameViewController::update(float dt) {
    if (mIsBackground)
        return;
    dt = std::min(dt, kLongestFrame);
    PelloriaAPI::update();
    MoviePlayer::getInstancePtr()->update(dt);
    if (MoviePlayer::getInstancePtr()->takeEnded())
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kMovieEnded);
    mAds->update(dt);
    // While an ad covers the game, mGame gets no update, so a level doesn't go on behind it.
    if (mAds->getProvider().coversGame())
        SoundManager::getInstancePtr()->update();   // for the sound of the film that covers the game
    else
        mGame->update(dt);
    mCloud.update();
    // mProgress is empty until restoreProgress() has run. While a screen loads, the progress is
    // left alone here and in suspended().
    if (mProgress && !ScreenManager::isLoading()) {
        mFriends.update();
        mProgress->endFrame();
        // std::exchange() is reached only if the store has to wait; it then sets the flag and
        // returns the old value, so the notice isn't repeated in every frame.
        if (mProgress->hasToWait() && !std::exchange(mHasToldOfDisk, true))
            NotificationSingleton::getInstancePtr()->post(TextManager::getString("PROGRESS_NOT_SAVED"),
                                                          ShortNotice::kLong);
    }
    constexpr float kSmoothing = 0.4f;
    // The new frame counts 0.6 and the past 0.4. With a former value of 0.02 and a frame of 0.05
    // seconds, the result is 0.03 + 0.008 = 0.038.
    mSmoothedFrameTime = (1 - kSmoothing) * dt + kSmoothing * mSmoothedFrameTime;
}

bool OdwinGameViewController::draw() {
    mView.setFramebuffer();
    FrameTrace::begin(mView.getFramebuffer().width(), mView.getFramebuffer().height());
    // This first pass serves to find out which parts have to be drawn; the loop below then draws
    // everything once for each part. If there are none, the result is false and drawFrame() keeps
    // the picture that the window shows.
    _drawAll();
    const std::vector<FrameTrace::Part> parts = FrameTrace::end();
    for (const FrameTrace::Part& part : parts) {
        // Stays in force until the end of the loop's body, so both the clearing and the drawing
        // happen within it.
        const FrameTrace::Drawing drawing(part);
        glClearColor(0, 0, 0, 1);
        if (!part.isCovered)
            glClear(GL_COLOR_BUFFER_BIT);
        _drawAll();
    }
    return !parts.empty();
}

void OdwinGameViewController::suspended() {
    if (mIsBackground)
        return;
    mIsBackground = true;
    // The focus is lost before the app is suspended; backFromSuspension() goes through the two
    // steps in reverse.
    mGame->getAppFocusNotifier()->notifyFocusLost();
    mGame->getAppFlowManager()->appSuspend();
    mCloud.updateLocalPlayerDataAndSendToCloud();
    SoundManager::getInstancePtr()->pauseAll(true);
    if (mProgress && !ScreenManager::isLoading()) {
        mProgress->endFrame();   // the process may be killed before the next frame
        mProgress->makeBackup();
    }
}

void OdwinGameViewController::backFromSuspension() {
    // The window can gain the focus without having lost it before; there is nothing to resume
    // then.
    if (!mIsBackground)
        return;
    mIsBackground = false;
    mGame->getAppFlowManager()->appResume();
    mGame->getAppFocusNotifier()->notifyFocusGained();
    SoundManager::getInstancePtr()->pauseAll(false);
    mAds->backFromSuspension();
}

void OdwinGameViewController::touch(const Host::Event& event) {
    // The ads get touches first, and the game only those that they don't take. back() follows the
    // same order.
    if (!mAds->getProvider().touch(event))
        mView.touch(event);
}

void OdwinGameViewController::back() {
    if (!mAds->getProvider().back())
        ScreenManager::requestBack();
}

void OdwinGameViewController::didReceiveMemoryWarning() {
    SpriteManager::getInstancePtr()->releaseUnused();
    TextureManager::getManager()->memoryWarning(1);
    SoundManager::getInstancePtr()->freeAllGroups(true);
}

bool OdwinGameViewController::handleURL(const std::string& url) {
    if (!PushCommand::parse(url))
        return false;
    // The command is only queued here; text that can't be parsed as a command is refused above and
    // leaves the queue as it was.
    PushCommandManager::getInstancePtr()->pushCommand(url);
    return true;
}

void OdwinGameViewController::makeGame() {
    // The place and the video handler exist outside this object, so they are reset lest a new game
    // start with the state of a former one.
    GameSettings::playerPlace() = {};
    VideoAdsHandler::getInstancePtr()->reset();
    mDataTables.emplace();
    mGame.emplace(*this);
    const bool hasHouse = getConfigValue("advertising") == "house";
    mAds.emplace(hasHouse ? std::make_unique<HouseAds>() : Host::openAdvertising(),
                 AdMediation::Keys{.application = getConfigValue("adkey"),
                                   .videoOpened = getConfigValue("adjust.video"),
                                   .interstitialOpened = getConfigValue("adjust.interstitial")});
}

void OdwinGameViewController::restoreProgress() {
    mProgress.emplace(Host::folders().library + ProgressStore::kFile);
    mProgress->restore();
}

// Lines are "key=value". Spaces are dropped except in the names of folders; other lines are ignored.
void OdwinGameViewController::_readConfiguration(const std::string& path) {
    // If the file is missing, the loop ends at once and the configuration stays as it is.
    std::ifstream file(path);
    if (file)
        Logger::printf("Odwin", Logger::Info, "Found the config file for all server endpoints: %s\n",
                       path.c_str());
    for (std::string line; std::getline(file, line);) {
        // Taken before the blanks are removed: "cloudfolder = ~/My Games" keeps " ~/My Games"
        // here, while the line becomes "cloudfolder=~/MyGames". Without a "=", npos + 1 wraps to 0
        // and the whole line is copied, but such a line is skipped below.
        const std::string folder = line.substr(std::min(line.size(), line.find('=') + 1));
        std::erase_if(line, [](char c) { return c == ' ' || c == '\t' || c == '\r'; });
        const std::size_t equals = line.find('=');   // a value may contain others, as addresses and keys do
        // A key with nothing after it is skipped, so an empty entry in config.txt can't erase a
        // value that ships with the game.
        if (equals == line.npos || equals == 0 || equals + 1 == line.size())
            continue;
        const std::string key = line.substr(0, equals);
        const bool isFolder = key.ends_with("folder");
        std::string& value = mConfiguration[key];
        value = isFolder ? Host::fullPath(trimmed(folder)) : line.substr(equals + 1);
        if (isFolder && value.empty())
            Logger::printf("Odwin", Logger::Error,
                           "%s: %s isn't used, because it must begin with / or ~/: %s\n", path.c_str(),
                           key.c_str(), folder.c_str());
    }
}

// The player's config.txt takes precedence over what ships with the game.
void OdwinGameViewController::readConfiguration() {
    // Must be read first, because _readConfiguration() overwrites keys that are already present.
    // The cloud and the friends follow last, as their folders may come from either file.
    _readConfiguration(Host::folders().bundle + "/Content/Fluvo/Data/services.txt");
    _readConfiguration(Host::folders().documents + "/config.txt");
    mCloud.initiCloudAvailability(getConfigValue("cloudfolder"));
    mFriends.open(getConfigValue("friendsfolder"));
}

const std::string& OdwinGameViewController::getConfigValue(const std::string& key) const {
    // Gives the reference something lasting to refer to if the key is unknown. find() is used
    // because operator[] would add the key, and isn't allowed in a const method.
    static const std::string sNothing;
    const auto found = mConfiguration.find(key);
    return found == mConfiguration.end() ? sNothing : found->second;
}

}
