/*
 * Places doors on the map for the location's gates, and turns an opened gate into an animation
 * that removes its door. build() fills mGateIds, which the lookups, findOpened() and makeOpening()
 * search, so it has to run first. Gates are fetched anew from the GateManager by their id. A gate
 * that is open but not yet shown still gets a door, since makeOpening() needs one to animate.
 */
#include "game/screens/map/MapGates.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/Action_Callback.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_NodeScaleTo.h"
#include "engine/ui/actions/Action_WidgetFade.h"
#include "engine/ui/actions/Action_WidgetVisibleByDelay.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/progress/Gates.h"
#include "game/data/progress/LevelProgress.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/map/Decorations.h"

#include <algorithm>
#include <vector>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kTemplate = 400;
enum Part { kDuck = 5, kCount = 6 };   // added to the door's id

// The duck in the screen's counter, and its copy that flies to the gate.
constexpr int kCounterDuck = 1402;
constexpr int kFlyingDuck = 1410;
constexpr float kFlightSeconds = 0.5f;
constexpr float kOpeningSeconds = 0.875f;
constexpr float kEditedOpacity = 0.7f;   // lets the map editor show the sign behind a door

}

// Positions are stored as fractions of the screen, and x may exceed 1 on a wide map: 1.5 on a
// screen 720 pixels wide is 1080.
Vector2 MapGates::placeOf(const Gate& gate) const { return gate.getMapPosition() * screenMetrics().size; }

// Hides the sign to the next location while there is a door in front of it, since the door is too small to
// cover the sign.
void MapGates::_showSign(bool isDoorGone) const {
    if (Widget* sign = mGround.getWidgets().getWidget(Decorations::kNextLocation))
        sign->setVisible(isDoorGone && MapLocation::isOpen(mLocation.next()));
}

void MapGates::build() {
    int id = kFirstId;
    GateManager* manager = GateManager::getInstancePtr();
    std::vector<Gate*> gates = manager->getMiniGates(mLocation.name);
    if (Gate* wayOn = manager->findGateByLocation(mLocation.next()))
        gates.push_back(wayOn);
    for (Gate* gate : gates) {
        // With steps of 8 from 408, the last id that fits is 496, so there are at most 12 doors.
        if (id > kLastId)
            return;
        if (!mLocation.isEdited && gate->isOpen() && gate->isShown())
            continue;
        Widget* door = mGround.addCopy(kTemplate, id, placeOf(*gate));
        if (!door)
            return;
        WidgetManager& widgets = mGround.getWidgets();
        const bool asksForDucks = gate->getRequiredDucks() > 0 && !gate->isConstructionGate();
        if (Widget* duck = widgets.getWidget(id + kDuck))
            duck->setVisible(asksForDucks);
        if (auto* count = widgets.getWidget<Widget_Label>(id + kCount))
            count->setText(asksForDucks ? std::to_string(gate->getRequiredDucks()) : "");
        mGateIds[id] = gate->getGateId();
        if (mLocation.isEdited)
            door->setOpacity(kEditedOpacity);
        else if (!gate->isMiniGate())
            _showSign(false);
        // Only reached if a door was made, so skipped gates use up no ids.
        id += kIdsPerGate;
    }
}

Gate* MapGates::findGate(int widgetId) const {
    // Rounds down to the door's id: 421 is 5 past 416, so the duck on the second door leads to
    // that door's gate.
    const auto found = mGateIds.find(widgetId - (widgetId - kFirstId) % kIdsPerGate);
    return found != mGateIds.end() ? GateManager::getInstancePtr()->getGate(found->second) : nullptr;
}

// Entries stay after a door has faded out, so this tells whether build() made a door, not whether
// it is still visible.
bool MapGates::hasDoorOf(int gateId) const {
    return std::any_of(mGateIds.begin(), mGateIds.end(),
                       [&](const auto& door) { return door.second == gateId; });
}

const Gate* MapGates::findOpened() const {
    for (const auto& [id, gateId] : mGateIds) {
        const Gate* gate = GateManager::getInstancePtr()->getGate(gateId);
        if (!gate || !gate->isOpen() || gate->isShown())
            continue;
        // The challenges of the level before the gate lead to the gate, too.
        const auto leadsThere = [&](const LevelPlacementRecord& level) {
            // For a gate with level order 12, one completed level of order 11 is enough.
            return level.levelOrder == gate->getLevelOrder() - 1 && GameSettings::isLevelCompleted(level.id);
        };
        const LevelPlacementRecord* behind = mLocation.findByOrder(gate->getLevelOrder());
        if (gate->isMiniGate() && behind && std::ranges::any_of(mLocation.levels, leadsThere)) {
            GameSettings::unlockLevel(behind->id);
            GameSettings::setFurthestNormalLevel(behind->id);
        }
        // Returned even if nothing was unlocked. The gate isn't marked as shown here, so until
        // that happens, another call finds it again.
        return gate;
    }
    return nullptr;
}

// The opening takes 0.5 seconds for the flight and twice 0.4375 for the door. It is empty, not
// null, if the gate has no door. Its callbacks use this object, which must outlive it.
SharedPtr<IAction> MapGates::makeOpening(const Gate& gate) {
    auto opening = std::make_shared<ActionSequence>();
    for (const auto& [id, gateId] : mGateIds) {
        if (gateId != gate.getGateId())
            continue;
        WidgetManager& widgets = mGround.getWidgets();
        Widget* door = widgets.getWidget(id);
        const Widget* counter = widgets.getWidget(kCounterDuck);
        if (counter) {
            Widget* duck = mGround.add(counter->clone(kFlyingDuck));
            duck->setVisible(false);
            // The counter's place is converted when the animation starts, not now, because the map
            // may have scrolled in between.
            opening->add<Action_Callback>([this, duck, counter] {
                duck->setLocalPosition(mGround.toGround(counter->getWorldPosition2D()));
                duck->setVisible(true);
            });
            auto flight = std::make_shared<ActionConcurrent>();
            flight->add<Action_NodeLerpTo>(*duck, placeOf(gate), kFlightSeconds);
            flight->add<Action_NodeScaleTo>(*duck, Vector2(2, 2), kFlightSeconds, true);
            flight->add<Action_WidgetInvisibleByDelay>(*duck, kFlightSeconds);
            opening->addAction(flight);
        }
        opening->add<Action_Bounce>(*door, kOpeningSeconds / 2);
        // Comes before the fade, so that the sign already stands behind the door while it
        // disappears.
        if (!gate.isMiniGate())
            opening->add<Action_Callback>([this] { _showSign(true); });
        opening->add<Action_WidgetFadeOut>(*door, kOpeningSeconds / 2);
    }
    return opening;
}

}
