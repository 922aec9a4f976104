/*
 * Chooses a level for the strange duck, puts the duck's widget there and plays its animations. The
 * schedule from GameSettings keeps the duck's state between visits, while this class holds just
 * the widget and its place. build() comes first: it asks _choose() for a new level, makes the
 * widget and returns a mood. For the moods in which the duck arrives or leaves, the map later
 * calls enter() or leave(), and both need the widget that build() made.
 */
#include "game/screens/map/MapStrangeDuck.h"

#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "game/data/DataTableManager.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/progress/SynergyDuckSchedule.h"
#include "host/Clock.h"

#include <algorithm>
#include <cstdlib>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kLayer = 19;   // in front of the basin
constexpr Vector2 kAboveLevel = {0, -27};

// Levels that the player hasn't reached have no duck, although some of them are open.
bool canHaveIt(const MapLocation& location, const LevelPlacementRecord& level) {
    // An empty mysteryLevelID and "-1" both mean that there is no mystery level. The last test is
    // about the mystery level, not the level on the map, so a place whose mystery level has been
    // won isn't chosen again.
    return level.levelType == kNormalLevel && !level.mysteryLevelID.empty() && level.mysteryLevelID != "-1" &&
           GameSettings::isLevelUnlocked(level.id) && location.isReached(level) &&
           !GameSettings::isLevelCompleted(level.mysteryLevelID);
}

}

// The very first strange duck appears at a fixed level. By then, the player has learnt everything that is
// needed to win it.
std::vector<std::string> MapStrangeDuck::_findFirst() const {
    const LevelPlacementRecord* level = mLocation.findByOrder(GameSettings::mysteryDuck().getStamp());
    if (level && canHaveIt(mLocation, *level))
        return {level->id};
    return {};
}

// Levels near the last one that the player has played, but none behind a closed gate that ducks can't open.
std::vector<std::string> MapStrangeDuck::_findNearby() const {
    const LevelPlacementRecord* played = mLocation.findByProgress(GameSettings::getLastPlayedLevel());
    if (!played)
        return {};
    const int range = DataTableManager::getInstance()
                          ->mysteryDuckSettings.getRow("PlacementRange")
                          .getColumn("Value")
                          .asInt();
    std::vector<std::string> found;
    for (const LevelPlacementRecord& level : mLocation.levels) {
        // With a range of 3, and level 10 played last, levels 7 to 13 are near enough.
        if (std::abs(level.levelOrder - played->levelOrder) > range || !canHaveIt(mLocation, level))
            continue;
        const Gate* gate = GateManager::getInstancePtr()->findGateByLevel(level);
        // The search ends here instead of skipping one level, so the levels listed behind the gate
        // are left out, too.
        if (gate && !gate->isOpen() && gate->isConstructionGate())
            break;
        found.push_back(level.id);
    }
    return found;
}

std::vector<std::string> MapStrangeDuck::_findAny() const {
    std::vector<std::string> found;
    for (const LevelPlacementRecord& level : mLocation.levels)
        if (canHaveIt(mLocation, level))
            found.push_back(level.id);
    return found;
}

bool MapStrangeDuck::_choose() const {
    SynergyDuckSchedule& schedule = GameSettings::mysteryDuck();
    const std::int64_t now = Host::Clock::unixTime();
    if (!schedule.isDue(now))
        return false;
    std::vector<std::string> levels;
    if (schedule.isFirst() && mLocation.number() == 1) {
        const Gate* gate = GateManager::getInstancePtr()->getGate(schedule.getFirstGate());
        const LevelPlacementRecord* first = mLocation.findByOrder(schedule.getStamp());
        // The first duck waits for its gate and its level. Returning before choose() and arrive()
        // means that no duck has been placed yet, so a later build() can try again.
        if ((gate && !gate->isOpen()) || (first && !GameSettings::isLevelUnlocked(first->id)))
            return false;
        levels = _findFirst();
    }
    // Each wider search runs only if the ones before it found nothing.
    if (levels.empty())
        levels = _findNearby();
    if (levels.empty())
        levels = _findAny();
    if (!schedule.choose(levels))
        return false;
    // The first duck's arrival is recorded later, when _handleClosedPopup() hears that its notice
    // was read.
    if (!schedule.isFirst())
        schedule.arrive(now);
    return true;
}

MapStrangeDuck::Mood MapStrangeDuck::build() {
    SynergyDuckSchedule& schedule = GameSettings::mysteryDuck();
    // This is read before _choose(), which may change the schedule. The duck's name is read after
    // it, so that a newly chosen level is found.
    const bool isFirst = schedule.isFirst();
    const bool isNew = !mLocation.isExpert && _choose();
    const std::string id = schedule.getDuckName();
    const auto level = std::find_if(mLocation.levels.begin(), mLocation.levels.end(),
                                    [&](const LevelPlacementRecord& other) { return other.id == id; });
    const bool leaves = schedule.isUnlocked();
    // At night, a duck is shown only to let it leave.
    if (level == mLocation.levels.end() || (mLocation.isExpert && !leaves))
        return Absent;
    if (!mDuck) {
        auto duck = std::make_unique<Widget_Animation>(kDuck, Vector2(), Vector2(110, 110));
        duck->idleGroup = isNew ? "FirstIntroIdle" : "Idle";
        duck->setEnabled(false);   // so that taps reach the level behind the duck
        // If loading fails, mDuck stays null, and Absent keeps the map from calling enter() or
        // leave().
        if (!duck->loadActor("/Fluvo/Skeletons/mysteryduck_presentation_MysteryDuck-P-P.skeleton",
                             "/Fluvo/Animations/mysteryduck_presentation_mysteryduck_presentation.xml"))
            return Absent;
        mDuck = mGround.add(std::move(duck), 1);
        mDuck->setLayer(kLayer);
    }
    mPlace = mLocation.placeOf(*level) + kAboveLevel;
    mDuck->setLocalPosition(mPlace);
    return leaves ? Leaves : !isNew ? Sits : isFirst ? ArrivesFirst : Arrives;
}

void MapStrangeDuck::enter(Mood how) {
    mDuck->playAnimation(how == ArrivesFirst ? "FirstIntro" : "NonFirstIntro");
    mDuck->idleGroup = "Idle";
}

void MapStrangeDuck::leave() {
    constexpr int kTowelSound = 288;
    Tessaro::SoundManager::getInstancePtr()->playSound(kTowelSound);
    GameSettings::mysteryDuck().leave();
    mDuck->playAnimation("Outro", [duck = mDuck] { duck->setVisible(false); });
}

}
