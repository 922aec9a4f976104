/*
 * Takes the main menu through its phases, from loading to leaving. On the first load, update()
 * does the start steps behind a progress bar, builds the menu, waits for the first questions and
 * the textures, and slides the menu in. On later visits, enter() builds the menu at once, ready
 * for use. mPhase is shared by nearly all methods: it decides which buttons, links and offers work
 * and whether Gubbo is drawn. A tap on Play and a link to the map both go through _play(), which
 * leads to the first film or, by way of handlePushCommand(), to the map.
 */
#include "game/screens/menu/Screen_MainMenu.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/app/PushCommandManager.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/data/AchievementManager.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/SkeletonActorManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Links.h"
#include "game/flow/Navigation.h"
#include "game/flow/StartSteps.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/screens/developer/DeveloperButtons.h"
#include "game/screens/menu/FirstQuestions.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;
using GameSettings::playerPlace;

namespace {

// These numbers are the widgets' names in the layout, and buttonPressed() receives them as ids, so
// they must agree with SN_MainMenu.xml.
enum Widgets {
    kScene = 1,
    kBar = 3,
    kLogo = 5,
    kPlay = 6,
    kButtons = 14,
    kSettings = 16,
    kDucks = 18,
    kSupport = 20,
    kGubboPlace = 22,
    kPrivacy = 31,
    kNewThings = 34
};
enum Sounds { kAmbienceSound = 370, kPlaySound = 613 };
constexpr int kFrontLayer = 20;   // widgets in front of Gubbo
constexpr const char* kGubboSlot = "mainmenu_character";
constexpr const char* kIntroSeen = "HasPlayedIntroVideo";

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

void logNavigation(const char* button, const char* to) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", button}, {"from_location", "screen_main_menu"}, {"to_location", to}});
}

}

Screen_MainMenu::Screen_MainMenu() : WidgetScreen(kScreenMainMenu), MessageReceiver(kGameMessages) {}

void Screen_MainMenu::loadPropertyList(const PropertyList& properties) {
    // Only the presence of the key counts, not its value. The same holds for "ReloadAtlases"
    // below.
    mIsFirstLoad = properties.keyExists("FirstLoad");
    mLink = properties.getString("PauseMenuDeepLinkingURL");
    if (properties.keyExists("ReloadAtlases")) {   // a download has brought new files
        send(Messages::kLanguageChanged);
        send(kReloadContent);
    }
}

void Screen_MainMenu::enter() {
    // The lambda holds a plain pointer to this screen, so it mustn't be called once the screen is
    // gone. exit() therefore calls Links::forgetMap().
    Links::follow([this](const PushCommand& link) { _openMap(link); });
    if (mIsFirstLoad)
        loadLayout("/Fluvo/Data/SN_MainMenu_Loading.xml");
    else
        _showMenu();
}

void Screen_MainMenu::exit() {
    mOffers.setShown(false);
    SkeletonActorManager::getInstancePtr()->unload(kGubboSlot);
    // Null if the screen is left before _playAmbience(), for example during loading.
    if (mAmbience)
        mAmbience->stop();
    Links::forgetMap();
}

// Loading

void Screen_MainMenu::_load() {
    // Does one step in each update, so that the bar can be redrawn between steps. After the last
    // step, _showMenu() follows in the same update and deletes the loading layout together with
    // its bar.
    StartSteps::runNext();
    if (auto* bar = mWidgets.getWidget<Widget_ProgressBar>(kBar))
        bar->setValue(StartSteps::getProgress());
    if (StartSteps::areDone())
        _showMenu();
}

// Builds the menu, called by enter() on a later visit and by _load() on the first. A later visit
// ends in the phase Ready, with offers started and held commands released. The first load ends in
// Asking instead, and leaves both of these to _arrive().
void Screen_MainMenu::_showMenu() {
    mWidgets.deleteAllWidgets();
    mPhase = Phase::Ready;
    if (!loadLayout("/Fluvo/Data/SN_MainMenu.xml"))
        return;
    mWidgets.getActions().play("Live");   // animates drips, steam and notes
    mWidgets.neededWidget(kSupport).setVisible(GameSettings::isAgeOver12());
    _showLocalLogo();
    _loadGubbo();
    _playAmbience();
    _showNewThings();
    AchievementManager::getInstancePtr()->resendProgress();
    send(Messages::kAskConnection);
    // The scene waits one screen width to the right, with a full bar and without its buttons,
    // until _arrive() plays the animation that brings it in.
    if (mIsFirstLoad) {
        mPhase = Phase::Asking;
        mWidgets.neededWidget<Widget_ProgressBar>(kBar).setValue(1);
        mWidgets.neededWidget(kScene).translate({screenMetrics().size.x, 0});
        for (int id : {kButtons, kDucks})
            mWidgets.neededWidget(id).setVisible(false);
        return send(kReloadContent);
    }
    // A released command can reach _openMap(), which does nothing before the phase Ready and then
    // uses the ambience and the menu's animations. So the commands are released last, when all of
    // these are there.
    _startOffers();
    PushCommandManager::getInstancePtr()->releaseHeldCommands();
}

// Starts advertisements and offers, now that the menu can be used.
void Screen_MainMenu::_startOffers() {
    // Sent before the test, so it also goes out for players who see no advertisements.
    send(Messages::kPrepareVideo);
    if (!GameSettings::shouldShowAds())
        return;
    FluvoGame::getInstancePtr()->showAds(kScreenMainMenu);
    mOffers.menuReady();
}

// Puts the logo for the current language on the menu. Spanish, Japanese and Portuguese share the
// English one, so "ja" leads to PFD2_Logo_en.webp. If there is no file for a language, the logo
// from the layout stays.
void Screen_MainMenu::_showLocalLogo() {
    std::string language = TextManager::getCurrentLanguageCode();
    for (const char* readsEnglish : {"es", "ja", "pt"})
        if (language == readsEnglish)
            language = "en";
    const std::string path = "/Fluvo/Textures/PFD2_Logo_" + language + ".webp";
    if (FileManager::getInstancePtr()->fileExists(path))
        mWidgets.neededWidget(kLogo).setTexture(0, TextureManager::getManager()->getTexture(path));
}

void Screen_MainMenu::_loadGubbo() {
    // The slot may still hold an actor with its skeleton. Then the files aren't loaded again, and
    // only the scene and the animation are set.
    mGubbo = SkeletonActorManager::getInstancePtr()->getCharacter(kGubboSlot, "characters");
    if (!mGubbo->getSkeleton())
        mGubbo->load("CHARACTERS", "/Fluvo/Skeletons/MainMenu_gubbo.skeleton",
                     "/Fluvo/Animations/MainMenu_MainMenu.xml");
    // Actors are drawn for a small screen and a y axis that points up, so they must be scaled and flipped.
    const float scale = screenMetrics().size.length() * 0.0008667191f;
    // The scale follows the screen's diagonal: 960 by 640 gives about 1, and 1920 by 1280 about 2.
    mGubbo->setScene(mWidgets.neededWidget(kGubboPlace).getWorldPosition2D(), "MainMenu", {scale, -scale},
                     true);
    mGubbo->playAnimationFromGroup("IdleMain");
}

void Screen_MainMenu::_playAmbience() {
    startMusic();
    // The instance is kept because both _play() and exit() have to stop it.
    mAmbience = SoundManager::getInstancePtr()->requestSoundFromGroup(kAmbienceSound);
    mAmbience->play(1);
}

void Screen_MainMenu::startMusic() { SoundManager::getInstancePtr()->playMusic(GameSettings::kMenuMusic); }

// Frame

void Screen_MainMenu::update(bool isTop, float dt) {
    // Loading, questions, offers and animations all wait while another screen is on top.
    if (!isTop)
        return;
    if (mPhase == Phase::Loading)
        return _load();
    // As long as ask() returns true, the menu waits and the bar is hidden. Once it returns false,
    // the menu still waits until the TextureManager has finished its work, and only then slides
    // in.
    if (mPhase == Phase::Asking) {
        if (FirstQuestions::ask())
            mWidgets.neededWidget(kBar).setVisible(false);
        else if (!TextureManager::getManager()->isBusy())
            _arrive();
    }
    if (mPhase == Phase::Ready) {
        // The location can change while the menu is open, as in _arrive(). The test keeps start()
        // from being called again in every update for the same location.
        if (!mMapPictures.isReading(playerPlace().location))
            mMapPictures.start(playerPlace().location);
        mMapPictures.update(dt);
        mOffers.update(dt);
    }
    if (mGubbo)
        mGubbo->update(dt);
    WidgetScreen::update(isTop, dt);
}

// Slides from the loading scene to the menu. The menu's buttons already work meanwhile.
void Screen_MainMenu::_arrive() {
    // Leaving the phase Asking makes sure that update() calls this only once, and lets draw() show
    // Gubbo from now on.
    mPhase = Phase::Arriving;
    // "Play" leads there, and update() loads the pictures of its map.
    playerPlace().location = GameSettings::getLocationToPlay();
    for (int id : {kButtons, kDucks})
        mWidgets.neededWidget(id).setVisible(true);
    // Asked again, because the answer in _showMenu() came before the first questions.
    mWidgets.neededWidget(kSupport).setVisible(GameSettings::isAgeOver12());
    // Must come after the loop above, since the mark is shown only if the dresser's button is
    // visible.
    _showNewThings();
    // Added before "Arrive" is played, so that it is in place in time. If the player has pressed
    // Play meanwhile, the three messages still go out, but the phase must stay Leaving, and no
    // offers may start over a menu that is going away.
    mWidgets.getActions().addPlayListener("Arrived", [this] {
        mGubbo->playAnimationFromGroup("MainStart");
        send(Messages::kButtonsThere);
        send(Messages::kAskForNotices);
        send(Messages::kAskFriends);
        if (mPhase != Phase::Arriving)
            return;   // the player has already pressed Play
        mPhase = Phase::Ready;
        _startOffers();
        PushCommandManager::getInstancePtr()->releaseHeldCommands();
    });
    mWidgets.getActions().play("Arrive");
}

void Screen_MainMenu::draw(int pass) {
    if (pass == 0)
        return;
    useScreenProjection();
    mBatch.start();
    // Gubbo stands between the widgets: layers 0 to 19 are drawn first, then Gubbo, then the
    // layers from 20 on.
    mWidgets.drawLayers(mBatch, 0, kFrontLayer - 1);
    // There is no Gubbo yet during loading. His position is read from his place in every frame, so
    // he moves along when an animation moves that widget.
    if (mGubbo && mPhase != Phase::Asking) {
        mGubbo->setPosition(mWidgets.neededWidget(kGubboPlace).getWorldPosition2D());
        mGubbo->draw(mBatch);
    }
    mWidgets.drawLayers(mBatch, kFrontLayer, -1);
    mBatch.flush();
}

// Other screens

void Screen_MainMenu::covered() {
    WidgetScreen::covered();
    mOffers.setShown(false);
    FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenMainMenu);
}

// Brings back what covered() has hidden. It also clears mClosing, so that the buttons work again
// after the player has closed the quit question. Once a link has set mNextScreen, the menu is
// about to give way to the map, so the advertisements stay hidden.
void Screen_MainMenu::uncovered() {
    mClosing = false;
    _showNewThings();
    if (GameSettings::shouldShowAds() && mNextScreen.empty())
        FluvoGame::getInstancePtr()->showAds(kScreenMainMenu);
    mOffers.setShown(mPhase == Phase::Ready);
    send(Messages::kPrepareVideo);
}

void Screen_MainMenu::transitionStateChanged(int state) {
    if (state != ScreenTransition::kFinished)
        return;
    // On the first load, _arrive() sends this message instead, after the first questions.
    if (!mIsFirstLoad)
        send(Messages::kAskForNotices);
    // The exchange empties mLink, so the link is followed once, even if another transition
    // finishes later.
    if (!mLink.empty())
        PushCommandManager::getInstancePtr()->pushCommand(std::exchange(mLink, {}), true);
}

void Screen_MainMenu::back() {
    if (mClosing || mPhase == Phase::Leaving || mPhase == Phase::Loading)
        return;
    // Keeps a second press from opening a second question, and locks the menu's buttons until
    // uncovered().
    mClosing = true;
    ScreenSettings::goDialogue({.id = Messages::kQuitQuestion,
                                .type = Dialogue::kYesOrNo,
                                .heading = TextManager::getString("ARE_YOU_SURE_BASIC"),
                                .words = TextManager::getString("QUIT_APP")});
}

// Buttons

void Screen_MainMenu::buttonPressed(int id) {
    // Comes before the test of the phase, so Gubbo reacts even while the other buttons are locked.
    // A tap during a "Tap" animation doesn't restart it.
    if (id == kGubboPlace && !mGubbo->isCurrentAnimationInGroup("Tap"))
        mGubbo->playAnimationFromGroup("Tap");
    if (mClosing || (mPhase != Phase::Arriving && mPhase != Phase::Ready))
        return;
    if (id == kPlay)
        _play();
    else if (id == kSettings)
        _openSettings();
    else if (id == kDucks)
        _openDresser();
    else if (id == kSupport || id == kPrivacy)
        _openPage(id == kSupport ? Messages::kSupportPage : Messages::kPrivacyPage);
    else if (DeveloperButtons::press(id))
        _showNewThings();
}

void Screen_MainMenu::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    const int id = widget.getWidgetNameAsInt();
    if (id != kPlay && id != kGubboPlace)   // these two have their own sounds
        WidgetScreen::playWidgetSound(widget, event);
}

// Leaves the menu, after a tap on Play or for a link from _openMap(). The phase Leaving locks the
// buttons, the links and back(), so this can't run twice. Players who haven't seen the first film
// get it now; for the others, "Leave" is played, and handlePushCommand() opens the map.
void Screen_MainMenu::_play() {
    if (mPhase == Phase::Arriving)   // the other buttons are still sliding in
        for (int id : {kButtons, kDucks})
            mWidgets.neededWidget(id).setVisible(false);
    mPhase = Phase::Leaving;
    mOffers.setShown(false);
    mAmbience->stop();
    SoundManager::getInstancePtr()->playSound(kPlaySound);
    FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenMainMenu);
    if (!GameSettings::getPlayerValue(kIntroSeen).asBool())
        return _startFirstLevel();
    mWidgets.getActions().play("Leave");
    send(Messages::kPlayPressed);
}

void Screen_MainMenu::_startFirstLevel() {
    // Stored before the film starts, so the next tap on Play goes to the map even if the film was
    // broken off.
    GameSettings::setPlayerValue(kIntroSeen, true);
    logNavigation("video", "location1_gubbo");
    FluvoGame::getInstancePtr()->logTutorialStep(10, "FTUE video start");
    // Progress may have come from another device already.
    const bool isNewcomer = DataTableManager::getInstance()->getCompletedLevelProgressRows().empty();
    ScreenSettings::goGame({.file = ScreenSettings::movieFile("location1_gubbo"),
                            .next = isNewcomer ? Film::kFirstLevel : Film::kMap});
}

// Called when the animation "Leave" has ended. It ends where the map of the garden begins, but the other maps
// don't.
bool Screen_MainMenu::handlePushCommand(const PropertyList&) {
    const bool isGarden = playerPlace().location == "location1";
    // mNextScreen is empty after a plain tap on Play. After a link, it holds the id that
    // _openMap() has stored.
    ScreenSettings::goLocationMap(
        {.isNight = false, .transition = "main", .showsReached = true, .nextScreen = mNextScreen},
        isGarden ? ScreenSettings::Cover::None : ScreenSettings::Cover::Fade);
    return false;
}

void Screen_MainMenu::_openSettings() {
    logNavigation("settings", "screen_settings");
    FluvoGame::getInstancePtr()->hideAdsForScreen(kScreenMainMenu);
    ScreenSettings::goSettings();
}

// Marks the dresser's button, if it can be seen and there is something new in the dresser.
void Screen_MainMenu::_showNewThings() {
    // uncovered() can call this in any phase, even before the menu is built, so the mark may be
    // absent. Code that shows or hides the dresser's button must call this afterwards.
    if (Widget* mark = mWidgets.getWidget(kNewThings))
        mark->setVisible(mWidgets.neededWidget(kDucks).isVisible() && ShelfItems::isAnythingNew());
}

void Screen_MainMenu::_openDresser() {
    logNavigation("ducks", "screen_collectibles");
    ScreenSettings::goDresser({.screen = kScreenMainMenu, .widget = kDucks});
}

void Screen_MainMenu::_openPage(int page) {
    if (page == Messages::kSupportPage)
        logNavigation("facebook", "facebook");
    send(Messages::kOpenLink, {{"URLName", page}});
}

// Follows a link to something on the map. Links that come before the menu is ready, while it is
// leaving, or before the first film has been seen are dropped.
void Screen_MainMenu::_openMap(const PushCommand& command) {
    if (mPhase != Phase::Ready || !GameSettings::getPlayerValue(kIntroSeen).asBool())
        return;
    // Must be set before _play(), because uncovered() and handlePushCommand() rely on it once the
    // menu is leaving.
    mNextScreen = command.id;
    _play();
}

bool Screen_MainMenu::messageRx(Message& message) {
    const PropertyList& properties = message.properties;
    if (message.id == Messages::kLater && properties.getInt("ID") == Messages::kDownloadNotice) {
        ScreenSettings::goMainMenu({.reloadAtlases = true});
    } else if (message.id == Messages::kAskForNotices) {
        // Notices need a connection, so the request is only noted here, and the answer kConnection
        // completes it. An answer without a connection leaves the request open for a later one.
        // The flag also tells this request from the one in _showMenu(), which doesn't ask for
        // notices.
        mAsksForNotices = true;
        send(Messages::kAskConnection);
    } else if (message.id == Messages::kConnection && properties.getInt("IsConnected") &&
               std::exchange(mAsksForNotices, false)) {
        send(GameSettings::isAgeOver12() ? Messages::kNoticesForAdults : Messages::kNoticesForChildren);
    } else if (message.id == Messages::kFriendsState &&
               (properties.getBool("isLoggedIn") || !GameSettings::isAgeOver12())) {
        send(Messages::kFriendsOpened);   // children continue without friends
    }
    return false;
}

}
