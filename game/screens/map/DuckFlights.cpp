/*
 * Builds one action that holds a flight for each new duck, all started together but each with its
 * own wait, so that the ducks follow one another. A flight places a hidden copy of the counter's
 * duck at its level, lets it bounce and fade, then moves it to the counter and hides it. Progress
 * is updated while the action is built, not when it has played.
 */
#include "game/screens/map/DuckFlights.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/Action_Callback.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_WidgetFadeByCurve.h"
#include "engine/ui/actions/Action_WidgetVisibleByDelay.h"
#include "game/data/progress/LevelProgress.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kCounterDuck = 1402;
constexpr int kFirstFlier = 50000;
constexpr float kAllSeconds = 0.6818181f;   // for all flights together
constexpr float kPop = 0.1f;   // how long a duck bounces before it flies, as a fraction of a flight

SharedPtr<IAction> makeFlight(MapGround& ground, Widget& duck, Vector2 from, Vector2 to, float wait,
                              float seconds) {
    auto flight = std::make_shared<ActionSequence>();
    // The start is converted to screen coordinates when the wait is over, so it fits where the map
    // is by then. The ground and the duck are held by reference and must live until the flight
    // ends.
    flight->add<Action_DelayedCallback>(wait, [&ground, &duck, from] {
        duck.setLocalPosition(ground.toScreen(from));
        duck.setVisible(true);
    });
    auto pop = std::make_shared<ActionConcurrent>();
    pop->add<Action_Bounce>(duck, kPop * seconds);
    pop->add<Action_WidgetFadeByCurve>(
        duck, CurveManager::getManager()->getCurve("/Fluvo/Curves/ease_in_out.xml"), kPop * seconds);
    flight->addAction(pop);
    auto move = std::make_shared<ActionConcurrent>();
    move->add<Action_NodeLerpTo>(duck, to, seconds);
    // Ends together with the movement, so the duck vanishes as it arrives.
    move->add<Action_WidgetInvisibleByDelay>(duck, seconds);
    flight->addAction(move);
    return flight;
}

}

SharedPtr<IAction> makeDuckFlights(MapGround& ground, const MapLocation& location) {
    WidgetManager& widgets = ground.getWidgets();
    const Widget* counter = widgets.getWidget(kCounterDuck);
    const int count = location.countNewDucks();
    // Without a counter, progress isn't touched, so the ducks remain new for another visit.
    if (!counter || count == 0)
        return nullptr;
    // More ducks fly faster. With 4, a flight takes 0.17 s and its bounce a tenth of that, so they
    // start at 0, 0.19, 0.38 and 0.56 s, and the last lands after 0.75 s.
    const float seconds = kAllSeconds / float(count);
    auto flights = std::make_shared<ActionConcurrent>();
    int flier = 0;
    for (const LevelPlacementRecord& level : location.levels) {
        if (!location.isPlayed(level))
            continue;
        const std::string& id = location.progressId(level);
        const LevelProgress progress = GameSettings::getLevelProgress(id);
        if (progress.ducksAnimated >= progress.ducks)
            continue;
        const LevelPlacementRecord* start =
            location.findByOrder(level.levelOrder);   // for a challenge, the level that it belongs to
        const Vector2 place = location.placeOf(start ? *start : level);
        // With 1 duck animated out of 3, two fly. `flier` isn't reset between levels, which keeps
        // ids unique and waits in sequence.
        for (int i = progress.ducksAnimated; i < progress.ducks; ++i, ++flier) {
            Widget* duck = widgets.addWidget(counter->clone(kFirstFlier + flier));
            duck->setLayer(counter->getLayer() + 2);
            duck->setVisible(false);
            flights->addAction(makeFlight(ground, *duck, place, counter->getWorldPosition2D(),
                                          float(flier) * seconds * (1 + kPop), seconds));
        }
        // If the caller drops the action, these ducks won't fly later.
        GameSettings::changeLevelProgress(id,
                                          [](LevelProgress& level) { level.ducksAnimated = level.ducks; });
    }
    return flights;
}

}
