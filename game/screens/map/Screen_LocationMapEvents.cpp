// How the map reacts to taps and messages.

#include "engine/actions/ActionTimeline.h"
#include "engine/actions/Action_Callback.h"
#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/DataTableManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/advertising/VideoReward.h"
#include "game/data/levels/LevelChoice.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/data/settings/Rating.h"
#include "game/flow/LevelLaunch.h"
#include "game/flow/Navigation.h"
#include "game/screens/developer/DeveloperButtons.h"
#include "game/screens/map/MapParts.h"
#include "host/Clock.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Sound {
    kTrayTapped = 10,
    kTapped = 140,
    kLocked = 143,
    kNodeChosen = 144,
    kWaterRuns = 410,
    kDuckTapped = 602,
    kFindArrives = 606
};
constexpr int kLeaveTrack = 1;

void playSound(int sound) { SoundManager::getInstancePtr()->playSound(sound); }

// Each entry names this map as the place that the player leaves; only the button and the
// destination differ.
void logWay(const std::string& button, const std::string& to) {
    FluvoGame::getInstancePtr()->logEvent(
        "navigation_action",
        {{"button_pressed", button}, {"from_location", "screen_location_map"}, {"to_location", to}});
}

// All questions are answered with the same three messages, so the "ID" property must tell which
// one was meant. If it is missing, -1 is compared.
bool isAnswerTo(Messages::Question question, const Message& message) {
    const bool isAnswer =
        message.id == Messages::kYes || message.id == Messages::kNo || message.id == Messages::kLater;
    return isAnswer && message.properties.getInt("ID", -1) == question;
}

}

void Screen_LocationMap::buttonPressed(int id) {
    // Both ends of a range belong to it: ids 1200 to 1205 all go to _pressEnergy(). The first id
    // mustn't be greater than the last, or the range matches nothing.
    const struct {
        int first, last;
        void (Screen_LocationMap::*press)(int id);
    } kButtons[] = {
        {MapGates::kFirstId, MapGates::kLastId, &Screen_LocationMap::_pressGate},
        {kEnergyTray, kEnergyTrayEnd, &Screen_LocationMap::_pressEnergy},
        {kNextArrow, kPreviousArrow, &Screen_LocationMap::_leaveForNeighbour},
        {MapFinds::kFirstId, MapFinds::kLastId, &Screen_LocationMap::_pressFind},
        {kNightSwitch, kNightSign, &Screen_LocationMap::_switchExpertMode},
        {FilmButtons::kFirstId, FilmButtons::kLastId, &Screen_LocationMap::_pressFilm},
        {Decorations::kPreviousLocation, Decorations::kNextLocation, &Screen_LocationMap::_leaveForNeighbour},
        {LevelNodes::kFirstId, LevelNodes::kLastId, &Screen_LocationMap::_pressNode},
    };
    if (id == kBack)
        return back();
    if (id == Decorations::kAllLocations)
        return ScreenSettings::goOverWorldMapV2();
    if (id == kDuckTray) {
        // The sound is played only if nudge() reports success.
        if (mParts->ducks.nudge())
            playSound(kTrayTapped);
        return;
    }
    if (DeveloperButtons::press(id))
        return;
    if (id == MapGubbo::kDuck) {
        playSound(kDuckTapped);
        return ScreenSettings::goDresser({.screen = kScreenLocationMap, .widget = MapGubbo::kDuck});
    }
    // The loop goes on after a match, so ranges that overlap would run two handlers for one tap.
    for (const auto& button : kButtons)
        if (id >= button.first && id <= button.last)
            (this->*button.press)(id);
}

void Screen_LocationMap::onWidgetFingerEvent(Widget& widget, WidgetFingerEvent event) {
    if (event == kFingerDown)
        mParts->decorations.touched(widget);
    WidgetScreen::onWidgetFingerEvent(widget, event);
}

// Levels and gates have their own sounds, which tell whether they are open.
void Screen_LocationMap::playWidgetSound(Widget& widget, WidgetFingerEvent event) {
    // _pressNode() and _showClosedGate() choose between kTapped and kLocked instead. The usual
    // sound would be heard on top of theirs.
    const int id = widget.getWidgetNameAsInt();
    if ((id < LevelNodes::kFirstId || id > LevelNodes::kLastId) &&
        (id < MapGates::kFirstId || id > MapGates::kLastId))
        WidgetScreen::playWidgetSound(widget, event);
}

void Screen_LocationMap::_pressNode(int id) {
    const LevelPlacementRecord* level = mParts->nodes.findLevel(id);
    // _goNextLevel() comes here as well, without a tap, so an id without a level must do no harm.
    // Levels that aren't played in the present mode, by day or at night, don't react.
    if (!level || mIsLeaving || !mLocation.isPlayed(*level))
        return;
    if (mLocation.isUnlocked(*level)) {
        playSound(kTapped);
        return _openLevel(*level);
    }
    _showWayTo(*level);
}

// Tells the player what opens a locked level. If other levels on the way there are locked, too, it is about
// the first of them.
void Screen_LocationMap::_showWayTo(const LevelPlacementRecord& level) {
    // The method calls itself with the level before until that one's predecessor is unlocked. If
    // level 9 is the last unlocked one and the player taps 12, it goes from 12 to 11 to 10, and
    // the popup is about 10.
    const LevelPlacementRecord* before = mLocation.findByOrder(level.levelOrder - 1);
    if (before && !mLocation.isUnlocked(*before))
        return _showWayTo(*before);
    // A closed gate is the better answer, so it goes before the words about the level to win.
    const Gate* gate = GateManager::getInstancePtr()->findGateByLevel(level);
    if (gate && !gate->isOpen())
        return _showClosedGate(*gate);
    playSound(kLocked);
    // Without a level before this one there is no level to name, so the player only hears the
    // sound.
    if (!before)
        return;
    // The popup names the level that has to be won, not the locked one, and counts it across
    // locations instead of using levelOrder.
    const int number = GameSettings::getGlobalLevelNumber(before->id);
    ScreenSettings::goDialogue(
        {.heading = TextManager::getString("GATE_LOCKED_HEADER_NOT_REACHED"),
         .words = StringHelper::replaceTokens(TextManager::getString("LEVEL_LOCKED"), {{"l", number}})});
}

void Screen_LocationMap::_openLevel(const LevelPlacementRecord& level) {
    const Vector2 place = mLocation.placeOf(level);
    logWay("level_node",
           "screen_level_popup_" + std::to_string(GameSettings::getGlobalLevelNumber(level.id)));
    // A film is offered only by day and only until it has been played. An outro isn't offered
    // before its level.
    const bool hasMovie = !mLocation.isExpert && !level.videoType.empty() && level.videoType != "outro" &&
                          !GameSettings::getLevelProgress(level.id).hasPlayedVideo;
    const Vector2 screen = mWidgets.getScreenSize();
    // The map scrolls at one screen per second: on a screen 1200 wide, a level 600 away takes half
    // a second. The scroll aims to bring the level to the middle, so the popup's origin below uses
    // half the screen's width.
    mParts->ground.scrollTo(place.x, std::fabs(place.x - mParts->ground.getX()) / screen.x);
    // The wish to go on has been fulfilled. If it stayed set, _showClosedGate() would later scroll
    // to the next level for no reason.
    mVisit.goesNext = false;
    ScreenSettings::goLevelPopup(
        {.level = {.id = level.id,
                   .version = mLocation.isExpert ? LevelVersion::Expert : LevelVersion::Normal},
         .film = hasMovie ? level.location + "_" + level.videoType : "",
         .origin = Vector2(screen.x / 2, place.y)});
}

// Opens the level that comes after the one that was played last (with mVisit.goesFirst, the one that was
// played last), as if the player had tapped it. After the last level of a location, the player goes on to the
// next location, but not at night.
void Screen_LocationMap::_goNextLevel() {
    const LevelPlacementRecord* played = _lastPlayed();
    // goesFirst is used up here, so it counts for one call. If no played level is found in this
    // location, there is no next one either, and by day the player is sent on to the next
    // location.
    const LevelPlacementRecord* next = !played                                  ? nullptr
                                       : std::exchange(mVisit.goesFirst, false) ? played
                                                                                : mLocation.findNext(*played);
    // The next level may still be locked; _pressNode() then shows what opens it.
    if (next)
        _pressNode(mParts->nodes.findNode(next->id));
    else if (!mLocation.isExpert)
        _leaveForNeighbour(Decorations::kNextLocation);
}

void Screen_LocationMap::_pressGate(int id) {
    // An open gate doesn't react to taps, and neither does an id without a gate.
    if (const Gate* gate = mParts->gates.findGate(id); gate && !gate->isOpen())
        _showClosedGate(*gate);
}

void Screen_LocationMap::_showClosedGate(const Gate& gate) {
    playSound(kLocked);
    logWay("gate", "screen_locked_popup");
    MapGround& ground = mParts->ground;
    const Vector2 place = mParts->gates.placeOf(gate);
    // With a margin of 0, the map moves only if the gate is out of view, and then at one screen
    // per second.
    if (!ground.isInView(place, 0))
        ground.scrollTo(place.x, ground.getDistanceTo(place.x) / mWidgets.getScreenSize().x);
    // The popup with the video is used only if messageRx() has heard that one is available.
    ScreenSettings::goPopup(mIsFilmOffered ? kScreenKeyGateLockedPopup : kScreenGateLockedPopup,
                            toProperties(GateNotice{gate.getGateId(), ground.toScreen(place)}));
    // The player wanted to go on, but the gate stopped them. The map may have scrolled to the
    // gate, so afterwards it goes to the next level. The flag is cleared so that this happens
    // once.
    if (std::exchange(mVisit.goesNext, false))   // once the popup is closed
        mSteps.add(kGoNextStep, {.seconds = 0, .begins = [this] { _showNextLevel(1); }});
}

void Screen_LocationMap::_pressFilm(int id) {
    // This sets the flag and tests its old value at once, so a second tap can't start the film
    // again.
    if (std::exchange(mIsLeaving, true))
        return;
    const std::string& film = mParts->films.findFilm(id);
    FluvoGame::getInstancePtr()->logEvent(
        "game_action",
        {{"context", film + ".mp4"}, {"action", "replay"}, {"type", ""}, {"level", ""}, {"message", ""}});
    logWay("video", film + ".mp4");
    logWay("video_button", "screen_video");
    ScreenSettings::goGame({.file = ScreenSettings::movieFile(film), .location = mLocation.name});
}

void Screen_LocationMap::_pressEnergy(int id) {
    logWay("energy_button", "screen_fail_screen");
    ScreenSettings::goEnergy({.origin = mWidgets.neededWidget(id).getWorldPosition2D()});
}

void Screen_LocationMap::_pressFind(int id) {
    logWay("collectible", "screen_collectible_popup");
    ScreenSettings::goCollectiblePopup(mParts->finds.findThing(id));
}

void Screen_LocationMap::_switchExpertMode(int) {
    // showsReached is needed because the location stays the same. Without it, _placeCamera() could
    // treat this as a return and restore the old view.
    ScreenSettings::goLocationMap(
        {.location = mLocation.name, .isNight = !mLocation.isExpert, .showsReached = true});
}

void Screen_LocationMap::_leaveForNeighbour(int id) {
    // The arrows of the layout and the signs among the decorations both lead here. Whatever isn't
    // one of the two ids for the next location means the previous one.
    const bool isNext = id == Decorations::kNextLocation || id == kNextArrow;
    if (mIsLeaving)
        return;
    const std::string next = GameSettings::getLocationName(mLocation.number() + (isNext ? 1 : -1));
    // If a closed gate is in the way, its popup explains that. If there is no such gate, nothing
    // happens. mIsLeaving isn't set yet, so the map stays usable in both cases.
    if (!MapLocation::isOpen(next)) {
        const Gate* gate = GateManager::getInstancePtr()->findGateByLocation(next);
        if (gate && !gate->isOpen())
            _showClosedGate(*gate);
        return;
    }
    mIsLeaving = true;
    constexpr float kLongestWay = 1.5f;   // seconds
    const float end = isNext ? mParts->ground.getWidth() : 0;
    const float screens = mParts->ground.getDistanceTo(end) / mWidgets.getScreenSize().x;
    // The way takes one second per screen, but never more than kLongestWay: half a screen takes
    // 0.5 seconds, four screens take 1.5.
    const float seconds = std::min(screens, kLongestWay);
    mParts->ground.scrollTo(end, seconds);
    const std::string film = ScreenSettings::movieFile(next + "_intro");
    // A film is shown only on the way forward to a location that is still new, and only if its
    // file exists. It starts without waiting for the scrolling.
    if (isNext && MapLocation::isNew(next) && FileManager::getInstancePtr()->fileExists(film)) {
        logWay("video", next + "_intro");
        return ScreenSettings::goGame({.file = film, .location = next});
    }
    // The night goes on only if it is open at the neighbour, too. The transition names the end at
    // which the player comes in: "start" on the way forward, "end" on the way back.
    const MapVisit there = {.location = next,
                            .isNight = mLocation.isExpert && GameSettings::isNightOpen(next),
                            .transition = isNext ? "start" : "end",
                            .showsReached = true};
    // The new map opens when the scrolling is due to end. The callback runs after this method has
    // returned, so it needs its own copy of the visit.
    mTimeline.add<Action_DelayedCallback>(kLeaveTrack, seconds,
                                          [there] { ScreenSettings::goLocationMap(there); });
}

// Links to the inbox do nothing, since it is always empty.
void Screen_LocationMap::_openNextScreen() {
    if (mVisit.nextScreen == "MyDuckie")
        ScreenSettings::goMyDuckies();
}

void Screen_LocationMap::_handleRating(const Message& message) {
    const bool isYes = message.id == Messages::kYes, isNo = message.id == Messages::kNo;
    if (!isAnswerTo(Messages::kRatingQuestion, message))
        return;
    // Each answer ends the step, but kLater doesn't mark the question as answered.
    mSteps.end(kRatingStep);
    if (isYes || isNo)
        GameSettings::markRatingAnswered();
    if (isYes)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kOpenLink,
                                                      {{"URLName", Messages::kStorePage}});
}

// When a popup that a step has opened is closed, the step ends.
void Screen_LocationMap::_handleClosedPopup(const Message& message) {
    const struct {
        int message;
        StepKind step;
    } kClosed[] = {{Messages::kGateNoticeRead, kGatePopupStep},
                   {Messages::kMysteryDuckRead, kMysteryDuckStep},
                   {Messages::kExpertModeRead, kExpertModeStep},
                   {Messages::kEnergyRemovalRead, kRemoveEnergyStep}};
    // The steps end before the rest of this method runs. _queueOpenedGate() refuses to add a gate
    // while kGatePopupStep is still there, so the next gate would otherwise be left out.
    for (const auto& closed : kClosed)
        if (message.id == closed.message)
            mSteps.end(closed.step);
    if (message.id == Messages::kExpertModeRead)
        GameSettings::openNight(mLocation.name);
    // This makes up for _choose(), which doesn't record the arrival of the very first duck.
    if (message.id == Messages::kMysteryDuckRead)
        GameSettings::mysteryDuck().arrive(Host::Clock::unixTime());
    if (message.id == Messages::kAchievementRead || isAnswerTo(Messages::kNewDuckNotice, message)) {
        // The old step has to end before a new one of the same kind is queued. The new one looks
        // for another achievement and ends itself if there is none.
        mSteps.end(kLocationCompleteStep);
        _queueAchievement();
    }
    if (message.id == Messages::kGateNoticeRead) {
        Gate* gate = GateManager::getInstancePtr()->getGate(message.properties.getInt("gateID", -1));
        // isShown() keeps a repeated message from giving the gifts twice. The gate is marked
        // before the call below looks for another one.
        if (gate && gate->isOpen() && !gate->isShown())
            gate->grantRewardAndMarkShown();
        _queueWhatOpened();
    }
}

bool Screen_LocationMap::messageRx(Message& message) {
    // Messages can come before enter() has created the parts, and the handlers below use them.
    if (!mParts)
        return false;

    // The answer to the query in enter() comes as a message. Until then, closed gates show the
    // popup without a video, and they keep doing so for players to whom isAgeOver12() doesn't
    // apply.
    if (message.id == Messages::kVideoAvailable &&
        message.properties.getInt("internalID") == VideoReward::kMap)
        mIsFilmOffered = message.properties.getBool("available") && GameSettings::isAgeOver12();

    // enter() asks for the connection, and the rating question is queued only once the answer is
    // yes.
    if (message.id == Messages::kConnection && message.properties.getInt("IsConnected") == 1)
        _queueRating();
    _handleRating(message);
    _handleClosedPopup(message);

    const struct {
        int message, sound;
    } kSounds[] = {{Messages::kNodeUncovered, kWaterRuns},
                   {Messages::kNodeArrives, kWaterRuns},
                   {Messages::kFindArrives, kFindArrives},
                   {Messages::kNodeChosen, kNodeChosen}};
    for (const auto& heard : kSounds)
        if (message.id == heard.message)
            playSound(heard.sound);

    if (message.id == Messages::kDuckChosen)
        mParts->gubbo.showDuck();
    if (message.id == kProgressReloaded) {
        mParts->ducks.setPending(mLocation.countNewDucks());
        // The nodes come first, because _placeFriend() and _queueNewLevel() both depend on the
        // newest level.
        mParts->nodes.refresh();
        _placeFriend();
        _queueNewLevel();
    } else if (message.id == Messages::kGateOpened && ScreenManager::peekTop() == this) {
        // A gate without a door on this map can't be shown opening here, so its popup is opened
        // directly.
        if (const int id = message.properties.getInt("gateID", -1); !mParts->gates.hasDoorOf(id))
            ScreenSettings::goGateLockedPopup({.gate = id});
        _queueWhatOpened();
    }
    return false;
}

}
