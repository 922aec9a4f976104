/*
 * Builds a map from table records, with a set of widgets for each location, and turns taps on them
 * into navigation. enter() must run first: it reads the records, creates the parts that update()
 * and the tap handlers use, and fills mPlaces, whose entries point into the records. The index of
 * an entry is also the offset of its widget ids, which is how buttonPressed() finds the place
 * again. Gate messages make messageRx() compare the stored state with the progress data and
 * animate the places that have opened since. Leaving by back() or through an open place sets
 * mIsLeaving, which blocks a second exit.
 */
#include "game/screens/map/Screen_OverWorldMap.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/ActionTimeline.h"
#include "engine/actions/Action_Callback.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_WidgetFade.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/data/settings/AudioSettings.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/screens/map/Decorations.h"
#include "game/screens/map/MapCounters.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapPathObject.h"

#include <algorithm>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Ids of the first location's widgets. The next locations have the next ids, in the order of the table.
enum FirstId { kPictures = 201, kVeils = 301, kGates = 401, kWaters = 501, kButtons = 801 };
enum Button { kBack = 0, kDuckies = 901, kStamps = 902, kEnergyTray = 1200, kDuckTray = 1401 };
// Upper limit for the places that can be tapped. The id ranges start at least 100 apart, so 99
// pictures use 201 to 299 and stay clear of the veils at 301.
constexpr int kPerKind = 99;
constexpr int kFriend = 700;

enum Layer { kWaterLayer = 6, kVeilLayer = 7, kGateLayer = 13, kButtonLayer = 17 };
constexpr Vector2 kButtonSize = {116, 116}, kGateSize = {180, 176};   // for a map that is 1280 pixels high
constexpr float kBedWidth = 62;

constexpr float kGateSeconds = 0.5f, kVeilSeconds = 0.4f;

// An empty name gives a null texture without asking the manager for the bare folder.
SharedPtr<Texture> picture(const std::string& name) {
    return name.empty() ? nullptr : TextureManager::getManager()->getTexture("/Fluvo/Textures/" + name);
}

}

struct Screen_OverWorldMap::Parts {
    Parts(WidgetManager& widgets, const MapLocation& map)
        : ground(widgets, map.content.getWidth()), decorations(ground, map), ducks(widgets, map),
          energy(widgets), scale(widgets.getScreenSize().y / 1280) {}

    // Members are constructed in the order of their declaration, so ground must stay above
    // decorations, which is constructed from it.
    MapGround ground;
    Decorations decorations;
    DuckCounter ducks;
    EnergyTray energy;
    // A screen 1920 high gives 1.5, so a button of 116 becomes 174.
    const float scale;
};

Screen_OverWorldMap::Screen_OverWorldMap(int screenId)
    : WidgetScreen(screenId), MessageReceiver(kGateMessages) {}

// Defaulted here because unique_ptr needs the complete Parts to delete it, and the header only
// declares that type.
Screen_OverWorldMap::~Screen_OverWorldMap() = default;

void Screen_OverWorldMap::enter() {
    loadLayout("/Fluvo/Data/SN_OverworldMapv2.xml");
    mMap.name.clear();
    mMap.content = readOverworldTables();
    // The tables must be read by now, because the ground takes its width from the content.
    mParts = std::make_unique<Parts>(mWidgets, mMap);
    mParts->decorations.build();
    mParts->ducks.refresh();
    // Fills mPlaces, which _placeFriend() searches and _showNext() walks, so both must come after
    // this loop.
    for (const LocationContent::Place& record : mMap.content.places)
        _addPlace(record);
    _placeFriend();
    _showNext();
    startMusic();
}

void Screen_OverWorldMap::startMusic() {
    SoundManager::getInstancePtr()->playMusic(GameSettings::kMenuMusic);
}

// Creates the widgets of one record and appends its Place. The record is kept by address, so
// mMap.content.places must not be reallocated or replaced while mPlaces is in use.
void Screen_OverWorldMap::_addPlace(const LocationContent::Place& record) {
    // Taken before the push_back at the end: the first place gets 0 and thus the ids 201, 401 and
    // 801, the second 202, 402 and 802.
    const int index = int(mPlaces.size());
    MapGround& ground = mParts->ground;
    const float scale = mParts->scale;
    const auto add = [&](FirstId first, Vector2 centre, Vector2 size, const std::string& texture, int layer) {
        auto* button = ground.add(
            std::make_unique<Widget_PushButton>(first + index, centre, size, picture(texture), false), 1);
        button->pressed.face = {226, 214, 214, 255};
        button->setLayer(layer);
        ground.addParallax(*button, record.parallax);
        return button;
    };
    Place place = {.record = &record};
    place.isOpen = MapLocation::isOpen(record.location);
    place.picture = add(kPictures, record.centre, record.size, record.texture, record.layer);
    if (!record.lockedTexture.empty() && !place.isOpen)
        place.veil = add(kVeils, record.centre, record.size, record.lockedTexture, kVeilLayer);
    // A closed place must get its gate here, because _open() dereferences the pointer without a
    // check.
    if (!place.isOpen)
        place.gate = add(kGates, record.gate, kGateSize * scale, "overworld_gate.webp", kGateLayer);
    const bool isHere = record.location == GameSettings::playerPlace().location;
    place.button = add(kButtons, record.centre + record.button, kButtonSize * scale,
                       !place.isOpen ? "PFD2_ui_ingame_levelnode_locked.png"
                       : isHere      ? "overworld_here.webp"
                                     : "overworld_open.webp",
                       kButtonLayer);
    // A bed needs at least two points. It is full from the start at an open place; at a closed one
    // it waits for _open().
    if (record.water.size() > 1) {
        place.water = ground.add(std::make_unique<MapPathObject>(kWaters + index));
        place.water->setWidth(kBedWidth * scale);
        place.water->setPathPoints(record.water);
        place.water->setLayer(kWaterLayer);
        if (place.isOpen)
            place.water->flood();
    }
    mPlaces.push_back(place);
}

// Shows Gubbo at the location where the player was last.
void Screen_OverWorldMap::_placeFriend() {
    constexpr Vector2 kInRoom = {100, -32};
    constexpr float kSize = 0.5f;   // the menu shows him twice as large
    constexpr int kLayer = 8;
    const auto here = std::find_if(mPlaces.begin(), mPlaces.end(), [](const Place& place) {
        return place.record->location == GameSettings::playerPlace().location;
    });
    if (here == mPlaces.end())
        return;
    // Aims halfway between the centres of the picture and the button: with a centre at x = 1000
    // and a button offset of 200, the map jumps to 1100.
    mParts->ground.jumpTo(here->record->centre.x + here->record->button.x / 2);
    auto gubbo = std::make_unique<Widget_Animation>(kFriend, here->record->centre + kInRoom * mParts->scale,
                                                    Vector2(1, 1));
    gubbo->idleGroup = "IdleMain";
    gubbo->setEnabled(false);
    // On failure the unique_ptr deletes the widget before it joins the ground. The jump above has
    // been made by then, so the map still starts at the right place.
    if (!gubbo->loadActor("/Fluvo/Skeletons/MainMenu_gubbo.skeleton",
                          "/Fluvo/Animations/MainMenu_MainMenu.xml"))
        return;
    Widget_Animation* widget = mParts->ground.add(std::move(gubbo));
    widget->setLocalScale(Vector2(kSize, kSize));
    widget->setLayer(kLayer);
}

void Screen_OverWorldMap::_showNext() {
    // Stays true up to and including the first closed place. With open, open, closed, closed, the
    // first three places are shown and the fourth is hidden. The water isn't touched here.
    bool isNear = true;
    for (const Place& place : mPlaces) {
        for (Widget* widget : {static_cast<Widget*>(place.picture), place.veil, place.gate,
                               static_cast<Widget*>(place.button)})
            if (widget)
                widget->setVisible(isNear);
        isNear = isNear && place.isOpen;
    }
}

// Animates how a location opens: the gate lifts, water fills the bed, and then the location becomes bright.
void Screen_OverWorldMap::_open(Place& place) {
    constexpr float kLift = 90;
    // Set before the animation starts, so that a repeated message doesn't open the place twice and
    // _showNext() already counts it as open.
    place.isOpen = true;
    auto opening = std::make_shared<ActionSequence>();
    auto gate = std::make_shared<ActionConcurrent>();
    gate->add<Action_NodeLerpTo>(*place.gate, place.record->gate - Vector2(0, kLift * mParts->scale),
                                 kGateSeconds);
    gate->add<Action_WidgetFadeOut>(*place.gate, kGateSeconds);
    opening->addAction(gate);
    // Captures the widget pointer by value and not the Place reference. A place without a bed
    // skips the flow, but the next step still waits for the same time.
    opening->add<Action_Callback>([water = place.water] {
        if (water)
            water->startFlow(MapPathObject::kSecondsToPlace);
    });
    // Runs when the water has had time to arrive. Only now does the next place appear, because
    // _showNext() sees this one as open.
    opening->add<Action_DelayedCallback>(MapPathObject::kSecondsToPlace, [this, button = place.button] {
        button->setTexture(Widget_PushButton::kNormal, picture("overworld_open.webp"));
        _showNext();
    });
    if (place.veil)
        opening->add<Action_WidgetFadeOut>(*place.veil, kVeilSeconds);
    mTimeline.addActionToTrack(0, opening);
}

bool Screen_OverWorldMap::messageRx(Message& message) {
    // The receiver exists from construction on, but mParts only from enter() on, so an earlier
    // message is ignored.
    if (message.id != Messages::kGateOpened || !mParts)
        return false;
    mParts->ducks.refresh();
    // The loop doesn't read from the message which gate opened. It looks for places stored as
    // closed that the progress data now calls open, so several can open at once.
    for (Place& place : mPlaces)
        if (!place.isOpen && MapLocation::isOpen(place.record->location))
            _open(place);
    return false;
}

void Screen_OverWorldMap::update(bool isTop, float dt) {
    WidgetScreen::update(isTop, dt);
    mParts->ground.update(dt);
    mParts->decorations.update(dt);
    mParts->ducks.update(dt);
    mParts->energy.update(dt);
}

void Screen_OverWorldMap::back() {
    // exchange() returns the old value, so a second call, or one after _press() has begun to
    // leave, does nothing.
    if (std::exchange(mIsLeaving, true))
        return;
    // With another screen below, closing this one is enough. Otherwise the main menu has to be
    // opened.
    if (ScreenManager::getStackSize() > 1)
        ScreenSettings::startFade(false, ScreenSettings::kFadeSeconds, {.closes = {this}});
    else
        ScreenSettings::goMainMenu();
}

void Screen_OverWorldMap::_press(const Place& place) {
    const std::string& location = place.record->location;
    if (place.isOpen) {
        if (std::exchange(mIsLeaving, true))
            return;
        // Stored before leaving, because _addPlace() and _placeFriend() read it to mark the
        // player's place when the map is next built.
        GameSettings::playerPlace().location = location;
        return ScreenSettings::goLocationMap({.location = location, .isNight = false, .showsReached = true});
    }
    // A popup doesn't leave the map, so mIsLeaving stays unset and the map can still be left
    // later. If no gate is found, the tap has no effect.
    if (const Gate* gate = GateManager::getInstancePtr()->findGateByLocation(location))
        ScreenSettings::goGateLockedPopup(
            {.gate = gate->getGateId(), .origin = place.button->getWorldPosition2D()});
}

void Screen_OverWorldMap::buttonPressed(int id) {
    // Picture, veil, gate and button of a place all act alike. Id 403 is out of range for pictures
    // (202) and veils (102), but gives index 2 for gates. Id 901 gives 100 for buttons, which the
    // limit of 99 rejects, so it reaches the switch below.
    for (int first : {kPictures, kVeils, kGates, kButtons})
        if (const int index = id - first; index >= 0 && index < std::min(int(mPlaces.size()), kPerKind))
            return _press(mPlaces[std::size_t(index)]);
    switch (id) {
    case kBack:
        return back();
    case kDuckies:
        return ScreenSettings::goMyDuckies();
    case kStamps:
        return ScreenSettings::goStampCard();
    case kEnergyTray:
        return ScreenSettings::goEnergy({.origin = mWidgets.neededWidget(id).getWorldPosition2D()});
    case kDuckTray:
        mParts->ducks.nudge();
    }
}

}
