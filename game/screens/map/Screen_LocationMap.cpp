/*
 * Builds the map of a location when it opens, and lines up what is new there as steps that
 * update() runs. loadPropertyList() must come before enter(), which loads the location named
 * there, creates mParts, places the camera and queues the steps. Popups opened by steps report
 * back through messages, which end the step and may queue more. While steps run or the ground
 * scrolls, new touches are dropped. exit() keeps the view in sLastMap for the next map.
 */
#include "game/screens/map/Screen_LocationMap.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/NamedActionPlayer.h"
#include "engine/app/PushCommandManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/AdSettings.h"
#include "game/data/progress/Achievements.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/settings/AudioSettings.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/data/settings/Rating.h"
#include "game/flow/Navigation.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/screens/collection/ShelfItem.h"
#include "game/screens/map/MapParts.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kMargin = 160;   // pixels between important places and the sides of the screen

// The last map: its location, the x in the middle of the view, and whether it was night. The next map may
// start with the same values.
struct {
    // This is empty until a map has been left, so the first map doesn't count as one that the
    // player comes back to.
    std::string location;
    float x = 0;
    bool isExpert = false;
} sLastMap;

// When the player comes from the menu, the view starts this many pixels to the left of the map.
float wayInOf(const LocationContent& content) {
    // Starting from 0 means that only pictures that reach past the left edge count. One with its
    // centre at 100 and a width of 600 starts at -200, which gives 200.
    float left = 0;
    for (const LocationContent::Picture& picture : content.pictures)
        if (picture.role == "rock_overlay")
            left = std::min(left, picture.centre.x - picture.size.x / 2);
    return -left;
}

}

Screen_LocationMap::Screen_LocationMap()
    : WidgetScreen(kScreenLocationMap), MessageReceiver(kGameMessages | kGateMessages) {}

Screen_LocationMap::~Screen_LocationMap() {
    // The choice between the two lists must match the one in enter(), so mLocation.isExpert has to
    // stay the same while this screen exists. To change between day and night, _switchExpertMode()
    // opens another map.
    const LocationContent& content = mLocation.content;
    for (const std::string& atlas : mLocation.isExpert ? content.expertAtlases : content.atlases)
        TextureManager::getManager()->unloadAtlas(atlas);
}

void Screen_LocationMap::loadPropertyList(const PropertyList& properties) {
    mVisit = fromProperties<MapVisit>(properties);
    mLocation.name = mVisit.location.empty() ? GameSettings::playerPlace().location : mVisit.location;
    // A visit that says day or night is obeyed. Otherwise the night goes on from the last map,
    // unless the player comes from the main menu or the night isn't open at this location.
    mLocation.isExpert = mVisit.isNight.value_or(sLastMap.isExpert && mVisit.transition != "main" &&
                                                 GameSettings::isNightOpen(mLocation.name));
    // This is stored so that a later visit that names no location opens this one.
    GameSettings::playerPlace().location = mLocation.name;

    FluvoGame* game = FluvoGame::getInstancePtr();
    game->setCrashValue("location", mLocation.name);
    game->setCrashValue("locationOrder", GameSettings::getLocationIDFromName(mLocation.name));
    game->logEvent("page_view", {{"location", mLocation.name}});
}

void Screen_LocationMap::enter() {
    GateManager::getInstancePtr()->reload();
    mLocation.load(mVisit.readsFile ? readLocationFile(mLocation.name) : readLocationTables(mLocation.name));
    for (const std::string& atlas :
         mLocation.isExpert ? mLocation.content.expertAtlases : mLocation.content.atlases)
        TextureManager::getManager()->loadAtlas(atlas);
    loadLayout("/Fluvo/Data/SN_LocationMap.xml");
    mParts = std::make_unique<Parts>(mWidgets, mLocation, mLocation.content.getWidth());

    // The order matters from here on. Levels are unlocked before the strange duck looks for an
    // unlocked one, and the nodes are built before _placeFriend(), _placeCamera() and
    // _queueSteps(), which all ask them for the newest level.
    _openFirstLevels();
    mParts->decorations.build();
    mParts->gates.build();
    _queueOpenedGate();
    mParts->nodes.build();
    mParts->films.build();
    mParts->ducks.setPending(mLocation.countNewDucks());
    _showModeSwitch();
    _placeFriend();
    _placeCamera();
    _queueSteps();
    mParts->friends.build();
    startMusic();

    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskConnection);
    VideoAdsHandler::getInstancePtr()->queryVideoAvailable(VideoReward::kMap);
    _checkAds();
    if (GameSettings::shouldShowAds())
        FluvoGame::getInstancePtr()->showAds(getScreenId());
}

// Unlocks the levels before the first gate, or all levels at night. By day, each further level is unlocked
// when the one before it is won.
void Screen_LocationMap::_openFirstLevels() {
    if (mLocation.isExpert) {
        // Only levels that are played at night are unlocked, under their own expert id, so
        // progress by day isn't touched.
        for (const LevelPlacementRecord& level : mLocation.levels)
            if (mLocation.isPlayed(level) && !GameSettings::isLevelUnlocked(level.expertModeLevelID))
                GameSettings::unlockLevel(level.expertModeLevelID);
        return;
    }
    // In a location that isn't open yet, even the levels before the first gate stay locked.
    if (!MapLocation::isOpen(mLocation.name))
        return;
    for (const LevelPlacementRecord& level : mLocation.levels)
        if (mLocation.isOpenFromStart(level) && !GameSettings::isLevelUnlocked(level.id))
            GameSettings::unlockLevel(level.id);
}

// Shows the button that changes between day and night. Its sign is the moon or the sun. The moon moves until
// the player has seen the night.
void Screen_LocationMap::_showModeSwitch(bool isNightNew) {
    Widget* button = mWidgets.getWidget(kNightSwitch);
    Widget* sign = mWidgets.getWidget(kNightSign);
    if (!button || !sign)
        return;
    // When the moon rises, isNightOpen() is still false, because openNight() is called only after
    // the card has been read. That is why isNightNew must show the button by itself.
    button->setVisible(mLocation.isExpert || isNightNew || GameSettings::isNightOpen(mLocation.name));
    if (mLocation.isExpert)
        sign->setTexture(0,
                         TextureManager::getManager()->getTexture("/Fluvo/Textures/PFD2_UI_sign_day.webp"));
    else if (isNightNew || GameSettings::isNightUnseen(mLocation.name))
        mWidgets.getActions().play("MoonCalls");
}

const LevelPlacementRecord* Screen_LocationMap::_lastPlayed() const {
    // A level stored with the player's place goes before the one played last. The result is null
    // if this location doesn't have the level.
    const std::string& chosen = GameSettings::playerPlace().level;
    return mLocation.findByProgress(chosen.empty() ? GameSettings::getLastPlayedLevel() : chosen);
}

// Gubbo waits at the next level. If this level has just opened, he is still at the level before it.
void Screen_LocationMap::_placeFriend() {
    const LevelPlacementRecord* next = mLocation.getNext();
    if (!next)
        return;
    const LevelPlacementRecord* before = mLocation.findByOrder(next->levelOrder - 1);
    // If level 8 is next and has just opened, he waits at level 7, and _queueNewLevel() later lets
    // him walk to 8. Without a level before it, he waits at 8 at once.
    mParts->gubbo.waitAt(mParts->nodes.getNewest() && before ? *before : *next);
}

void Screen_LocationMap::_checkAds() const {
    // Challenge levels don't count. If levels 3 and 5 and a challenge level 9 are completed, this
    // becomes 5; if none is completed, it stays 0. Phases that are already active aren't checked
    // again.
    int furthest = 0;
    for (const LevelPlacementRecord& level : mLocation.levels)
        if (level.levelType != kChallengeLevel && GameSettings::isLevelCompleted(level.id))
            furthest = std::max(furthest, level.levelOrder);
    for (GameSettings::AdsPhase phase : {GameSettings::kAdsStart, GameSettings::kAdsRestart})
        if (!GameSettings::isAdsPhaseActive(phase))
            GameSettings::checkAdsPhase(phase, furthest);
}

void Screen_LocationMap::_placeCamera() {
    constexpr float kWaySeconds = 1.5f;
    MapGround& ground = mParts->ground;
    // The old view is restored only if the player returns to the same location and there is
    // nothing to point out. A visit with a transition or with showsReached, or a new level, moves
    // the view to the next level.
    const bool comesBack = mVisit.transition.empty() && sLastMap.location == mLocation.name &&
                           !mVisit.showsReached && !mParts->nodes.getNewest();
    // A player who comes back from the location after this one enters at the right end; others
    // start at the left.
    ground.jumpTo(comesBack ? sLastMap.x : mVisit.transition == "end" ? mLocation.content.getWidth() : 0);
    const bool comesFromNeighbour = mVisit.transition == "start" || mVisit.transition == "end";
    if (!comesBack)
        _showNextLevel(comesFromNeighbour ? kWaySeconds : 0);
    // This must follow _showNextLevel(), which jumps for this transition, so that getX() is
    // already the x where the arrival ends.
    if (mVisit.transition == "main")
        ground.arrive(wayInOf(mLocation.content), ground.getX(), kWaySeconds);
}

void Screen_LocationMap::_showNextLevel(float seconds) {
    MapGround& ground = mParts->ground;
    const LevelPlacementRecord* next = mLocation.getNext();
    // If there is no next level, the goal is the left end of the map.
    const Vector2 goal = next ? mLocation.placeOf(*next) : Vector2();
    if (!ground.isInView(goal, kMargin))
        seconds > 0 ? ground.scrollTo(goal.x, seconds) : ground.jumpTo(goal.x);
}

void Screen_LocationMap::_queueSteps() {
    // Push commands that were held back are released by this step, so it is added on each visit,
    // even if there is nothing new to show.
    mSteps.add(kIntroStep, {.seconds = 0.5f, .isQuiet = true, .begins = [] {
                                PushCommandManager::getInstancePtr()->releaseHeldCommands();
                            }});
    _queueAchievement();
    _queueNight();
    _queueStrangeDuck();
    _queueFinds();
    mSteps.add(kAchievementStep,
               {.seconds = 0.3f, .isQuiet = true, .begins = [] {
                    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kShowAchievements);
                }});
    _queueNewLevel();
    if (!mVisit.nextScreen.empty())
        mSteps.add(kNextScreenStep, {.seconds = 0, .begins = [this] { _openNextScreen(); }});
    if (!GameSettings::getRemovedEnergyScreenFlag())
        mSteps.add(kRemoveEnergyStep, {.begins = [] {
                       GameSettings::setRemovedEnergyScreenFlag(true);   // it is shown only once
                       ScreenSettings::goRemoveEnergy();
                   }});
    if (mVisit.goesNext || mVisit.goesFirst)
        mSteps.add(kGoNextStep, {.seconds = 0, .begins = [this] { _goNextLevel(); }});
}

// Shows an achievement that the player has earned, and the duck that it brings home. When their cards are
// closed, the next achievement follows.
void Screen_LocationMap::_queueAchievement() {
    mSteps.add(kLocationCompleteStep,
               {.isQuiet = true, .begins = [this] {
                    // The first award that succeeds stops the others, so just one card is shown at
                    // a time. The step then stays open until _handleClosedPopup() ends it and
                    // calls this method again for the next one.
                    if (GameSettings::awardPlayAchievement() ||
                        GameSettings::awardLocationAchievement(mLocation.name, mLocation.isExpert))
                        return;
                    // The program may have ended before the player saw the card of a new duck.
                    const std::vector<ShelfItem> ducks = ShelfItems::ducks();
                    const auto duck = std::ranges::find_if(ducks, &ShelfItem::isNew);
                    if (duck != ducks.end())
                        return ScreenSettings::goDialogue(ShelfItems::makeNewDuckCard(*duck));
                    // Nothing was opened, so no message will come from a popup, and the step has
                    // to end itself.
                    mSteps.end(kLocationCompleteStep);
                }});
}

void Screen_LocationMap::_queueVisit(StepKind there, StepKind back, float x) {
    constexpr float kWaySeconds = 1;
    // If a way back is already waiting, mBeforeVisit keeps its value, so that the map returns to
    // where the player was and not to the last thing shown.
    const bool isFirst = !mSteps.has(back);
    // The position is read when the step begins, not when it is queued, because earlier steps may
    // have scrolled the map. No seconds are needed for the scrolling, since update() holds the
    // steps until it is over.
    mSteps.add(there, {.seconds = 0, .begins = [this, x, isFirst] {
                           if (isFirst)
                               mBeforeVisit = mParts->ground.getX();
                           if (!mParts->ground.isInView({x, 0}, kMargin))
                               mParts->ground.scrollTo(x, kWaySeconds);
                       }});
    mSteps.add(back, {.seconds = 0, .begins = [this] {
                          if (mParts->ground.getX() != mBeforeVisit)
                              mParts->ground.scrollTo(mBeforeVisit, kWaySeconds);
                      }});
}

void Screen_LocationMap::_queueFinds() {
    mParts->finds.build();
    if (const MapFinds::Reveal found = mParts->finds.takeReveal(); found.count > 0)
        mSteps.add(kDecorationStep,
                   {.seconds = MapFinds::kSeconds * float(found.count), .action = found.action});
}

// Shows how the strange duck appears or disappears. For the very first duck, there is also a notice.
void Screen_LocationMap::_queueStrangeDuck() {
    constexpr float kFirstSeconds = 2, kSeconds = 1, kLeavingSeconds = 2.8f;
    // build() is needed even if no step follows, because it also makes a duck that just sits
    // there. It sets the place that getPlace() returns below, too.
    const MapStrangeDuck::Mood mood = mParts->strangeDuck.build();
    if (mood == MapStrangeDuck::Absent || mood == MapStrangeDuck::Sits)
        return;
    _queueVisit(kScrollToUnlockStep, kScrollFromUnlockStep, mParts->strangeDuck.getPlace().x);
    if (mood == MapStrangeDuck::Leaves) {
        mSteps.add(kUnlockStep,
                   {.seconds = kLeavingSeconds, .begins = [this] { mParts->strangeDuck.leave(); }});
        return;
    }
    const bool isFirst = mood == MapStrangeDuck::ArrivesFirst;
    mSteps.add(kUnlockStep, {.seconds = isFirst ? kFirstSeconds : kSeconds,
                             .begins = [this, mood] { mParts->strangeDuck.enter(mood); }});
    // This step has no seconds. It ends when the notice has been read, and only then is the duck's
    // arrival recorded.
    if (isFirst)
        mSteps.add(kMysteryDuckStep, {.begins = [] { ScreenSettings::goMysteryDuckPopup(); }});
}

// The moon rises, and a card says what it is for. The night counts as open once the player has read the card.
void Screen_LocationMap::_queueNight() {
    // At night there is nothing to announce, since the player is already there.
    if (mLocation.isExpert || !GameSettings::isNightDue(mLocation.name))
        return;
    mSteps.add(kMoonRisesStep, {.seconds = 1, .begins = [this] {
                                    _showModeSwitch(true);
                                    mWidgets.getActions().play("MoonRises");
                                }});
    mSteps.add(kExpertModeStep, {.begins = [] { ScreenSettings::goExpertModePopup(); }});
}

// Water runs to the new level while the ducks fly. It arrives when the level's basin turns over.
void Screen_LocationMap::_queueNewLevel() {
    const bool hasNewLevel = mParts->nodes.getNewest() != nullptr;
    const SharedPtr<IAction> flights = makeDuckFlights(mParts->ground, mLocation);
    // Either reason is enough for this step. Ducks may fly although no level has opened, and a
    // level may open without new ducks, in which case there are no flights.
    if (flights || hasNewLevel)
        mSteps.add(kDuckFlightStep, {.seconds = 0.75f, .action = flights, .begins = [this] {
                                         mParts->ducks.startCounting();
                                         mParts->nodes.startWater();
                                     }});
    if (!hasNewLevel)
        return;
    // The basin turns over while Gubbo walks, so that both belong to one step. He may have no way
    // to go, and then the basin turns alone.
    auto reveal = std::make_shared<ActionConcurrent>();
    reveal->addAction(mParts->nodes.takeReveal());
    if (const SharedPtr<IAction> way = mParts->gubbo.makeWayTo(*mLocation.getNext()))
        reveal->addAction(way);
    mSteps.add(kNodeRevealStep, {.seconds = 0.5f, .action = reveal});
}

// Shows one opened gate. Its gifts are given when the player closes its notice, and then the next one
// follows.
void Screen_LocationMap::_queueOpenedGate() {
    // One notice at a time. After it has been read, _handleClosedPopup() marks the gate as shown
    // and calls _queueWhatOpened(), which looks for the next gate.
    if (mSteps.has(kGatePopupStep))
        return;
    const Gate* gate = mParts->gates.findOpened();
    if (!gate)
        return;
    _queueVisit(kScrollToGateStep, kScrollFromGateStep, mParts->gates.placeOf(*gate).x);
    mSteps.add(kGateOpensStep, {.seconds = 2.875f, .action = mParts->gates.makeOpening(*gate)});
    const GateNotice notice = {.gate = gate->getGateId(), .gifts = gate->describeReward()};
    // The step holds its own copy of the notice and of the kind of gate, so it doesn't need the
    // gate itself when it begins.
    mSteps.add(kGatePopupStep, {.begins = [notice, isMini = gate->isMiniGate()] {
                   constexpr int kNewLocation = 604;
                   if (isMini)
                       return ScreenSettings::goGateUnlockedPopup(notice);
                   SoundManager::getInstancePtr()->playSound(kNewLocation);
                   ScreenSettings::goLocationUnlockedPopup(notice);
               }});
}

// _handleRating() ends this step when the player has answered.
void Screen_LocationMap::_queueRating() {
    if (!GameSettings::isRatingDue())
        return;
    mSteps.add(kRatingStep, {.begins = [] {
                   // The question is marked as asked when it appears, so one that was queued but
                   // never shown doesn't count.
                   GameSettings::markRatingAsked();
                   ScreenSettings::goDialogue({.id = Messages::kRatingQuestion,
                                               .type = Dialogue::kYesNoOrLater,
                                               .heading = TextManager::getString("RATE_TITLE"),
                                               .words = TextManager::getString("RATE_PROMPT")});
               }});
}

void Screen_LocationMap::exit() {
    mAmbience->stop();
    FluvoGame::getInstancePtr()->hideAdsForScreen(getScreenId());
    // The ground must still exist here, because the next map may start from its x.
    sLastMap = {mLocation.name, mParts->ground.getX(), mLocation.isExpert};
}

void Screen_LocationMap::covered() {
    WidgetScreen::covered();
    // Fingers that are down now are forgotten, so when they move or lift later, the widgets don't
    // hear of it.
    mFingers.clear();
    FluvoGame::getInstancePtr()->hideAdsForScreen(getScreenId());
}

void Screen_LocationMap::uncovered() {
    // The screen that the player left for is gone, so taps must work again. Without this, the map
    // would stay busy for good.
    mIsLeaving = false;
    if (!mLevelStarted && GameSettings::shouldShowAds())
        FluvoGame::getInstancePtr()->showAds(getScreenId());
    _queueWhatOpened();
}

void Screen_LocationMap::_queueWhatOpened() {
    _queueOpenedGate();
    // The nodes are brought up to date before _queueNewLevel() asks them for the newest level.
    mParts->nodes.refresh();
    _queueNewLevel();
}

void Screen_LocationMap::startMusic() {
    SoundManager* sounds = SoundManager::getInstancePtr();
    sounds->playMusic(GameSettings::getLocationSoundGroup("location", true, mLocation.number()));
    // The ambience is only requested here. update() starts it, and starts it again whenever it has
    // stopped.
    mAmbience = sounds->requestSoundFromGroup(GameSettings::getLocationSoundGroup(
        mLocation.isExpert ? "ambient_night" : "ambient_day", false, mLocation.number()));
}

void Screen_LocationMap::update(bool isTop, float dt) {
    if (mAmbience->getState() == SoundEffectInstance::Stopped)
        mAmbience->play();
    MapGround& ground = mParts->ground;
    // Steps wait while the map scrolls, so a step that scrolls needs no time of its own. Only
    // during the arrival from the menu are they updated all the same, with a flag that tells them
    // about it.
    if (isTop && (ground.isArriving() || !ground.isScrolling()))
        mSteps.update(dt, !ground.isArriving());
    WidgetScreen::update(isTop, dt);
    ground.liftTo(float(FluvoGame::getInstancePtr()->getBannerHeight()));
    mParts->update(dt);
    // The number is replaced by -1 as it is used; otherwise the ducks would be opened again in
    // each frame.
    if (mVisit.duck >= 0)
        ScreenSettings::goMyDuckies({.duck = std::exchange(mVisit.duck, -1)});
}

bool Screen_LocationMap::_isBusy() const {
    return mIsLeaving || mSteps.isRunning() || mParts->ground.isScrolling();
}

void Screen_LocationMap::touchDown(int finger, Vector2 position) {
    if (_isBusy())
        return;
    // Only a finger that went down while the map was free is remembered. If it went down during a
    // step, its moves and its release are ignored as well, even when the step is over by then.
    mFingers.push_back(finger);
    WidgetScreen::touchDown(finger, position);
}

void Screen_LocationMap::touchMoved(int finger, Vector2 position, Vector2 previous) {
    if (std::count(mFingers.begin(), mFingers.end(), finger))
        WidgetScreen::touchMoved(finger, position, previous);
}

void Screen_LocationMap::touchUp(int finger, Vector2 position) {
    // std::erase returns how many entries it removed, so this forgets the finger and tells whether
    // the widgets know it. The release is passed on even if the map has become busy since the
    // touch began.
    if (std::erase(mFingers, finger))
        WidgetScreen::touchUp(finger, position);
}

void Screen_LocationMap::back() {
    if (_isBusy())
        return;
    // A second press is ignored until uncovered() resets this.
    mIsLeaving = true;
    ScreenSettings::goMainMenu();
}

}
