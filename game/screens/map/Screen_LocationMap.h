#pragma once

#include "engine/core/Message.h"
#include "game/flow/LevelLaunch.h"
#include "game/screens/map/MapLocation.h"
#include "game/screens/map/MapSteps.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessaro {
class SoundEffectInstance;
}

namespace Fluvo {

class Gate;

// The map of a location, where the player chooses a level. It owns the parts of the map, and shows one
// after another what is new there: ducks, gates, levels.
class Screen_LocationMap final : public WidgetScreen, public LevelLaunchWatcher, Tessaro::MessageReceiver {
public:
    Screen_LocationMap();
    ~Screen_LocationMap() override;

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void covered() override;
    void uncovered() override;
    void startMusic() override;
    void update(bool isTop, float dt) override;
    void touchDown(int finger, Vector2 position) override;
    void touchMoved(int finger, Vector2 position, Vector2 previous) override;
    void touchUp(int finger, Vector2 position) override;
    void back() override;
    void levelLaunched() override { mLevelStarted = true; }

private:
    struct Parts;
    enum Widgets {
        kBack = 1,
        kEnergyTray = 1200,
        kEnergyTrayEnd = 1205,
        kDuckTray = 1401,
        kNextArrow = 1803,   // a layout may have these two arrows to the neighbouring locations
        kPreviousArrow = 1804,
        kNightSwitch = 2900,
        kNightSign = 2901,   // on the switch
    };

    // Parts of enter().
    void _openFirstLevels();
    void _showModeSwitch(bool isNightNew = false);
    void _placeFriend();
    void _checkAds() const;
    void _placeCamera();
    void _showNextLevel(float seconds);   // scrolls to it if it is out of view; 0: jumps there
    void _queueSteps();
    void _queueAchievement();
    void _queueNight();
    void _queueStrangeDuck();
    void _queueFinds();
    // Scrolls to x if it is out of view, and later back.
    void _queueVisit(StepKind there, StepKind back, float x);
    void _queueOpenedGate();
    void _queueNewLevel();
    void _queueWhatOpened();   // for gates and levels that open while the map is shown
    void _queueRating();

    void buttonPressed(int id) override;
    void onWidgetFingerEvent(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    bool messageRx(Tessaro::Message& message) override;
    void _handleRating(const Tessaro::Message& message);
    void _handleClosedPopup(const Tessaro::Message& message);

    bool _isBusy() const;   // true while something is shown; touches are then ignored
    void _pressNode(int id);
    void _showWayTo(const LevelPlacementRecord& level);   // opens a popup that says what opens this level
    void _pressGate(int id);
    void _showClosedGate(const Gate& gate);   // opens the popup that says what opens the gate
    void _pressFilm(int id);
    void _pressEnergy(int id);
    void _pressFind(int id);
    void _leaveForNeighbour(int id);
    void _switchExpertMode(int id);
    void _openLevel(const LevelPlacementRecord& level);
    void _goNextLevel();
    void _openNextScreen();
    const LevelPlacementRecord* _lastPlayed() const;

    MapVisit mVisit;
    MapLocation mLocation;
    std::unique_ptr<Parts> mParts;
    MapSteps mSteps{mTimeline};
    std::vector<int> mFingers;   // fingers whose touches are passed to the widgets
    Tessaro::SharedPtr<Tessaro::SoundEffectInstance> mAmbience;
    float mBeforeVisit = 0;        // the map's x before it scrolled to something
    bool mIsFilmOffered = false;   // the player can watch a video to open a gate
    bool mLevelStarted = false;
    bool mIsLeaving = false;
};

}
