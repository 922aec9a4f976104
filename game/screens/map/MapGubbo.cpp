/*
 * Keeps Gubbo and his duck beside a level and builds the animation that takes them to another one.
 * waitAt() creates both widgets on its first call, and until then makeWayTo() returns null. Both
 * take the target from _placeAt(), so the animation leads to the spot where waitAt() would put
 * him.
 */
#include "game/screens/map/MapGubbo.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/NamedActionPlayer.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_NodeScaleTo.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/progress/Collection.h"
#include "game/screens/map/Action_Bounce.h"
#include "game/screens/map/MapGround.h"
#include "game/screens/map/MapLocation.h"
#include "game/screens/map/MapSprite.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kLayer = 12;
constexpr Vector2 kScale = {1, 1};           // of Gubbo's pictures and of the duck beside him
constexpr Vector2 kDuckPlace = {-66, -26};   // pixels, relative to Gubbo
constexpr Vector2 kDuckSize = {76, 76};
// Offset from the level, as fractions of the screen's height.
constexpr Vector2 kBesideLevel = {-0.1031f, 0.0219f};

}

// A standing from the map's content wins over the default offset. Both parts of that offset are
// scaled by the height: on a screen 1000 pixels high, he stands 103.1 pixels left of the level and
// 21.9 below it.
Vector2 MapGubbo::_placeAt(const LevelPlacementRecord& level) const {
    const auto& standings = mLocation.content.standings;
    const auto own = standings.find(level.levelOrder);
    return own != standings.end()
               ? own->second
               : mLocation.placeOf(level) + kBesideLevel * mGround.getWidgets().getScreenSize().y;
}

void MapGubbo::showDuck() {
    if (Widget* duck = mGround.getWidgets().getWidget(kDuck))
        duck->setTexture(0, TextureManager::getManager()->getTexture(
                                "/Fluvo/Textures/" + GameSettings::getCurrentMyDuckieTexture()));
}

void MapGubbo::waitAt(const LevelPlacementRecord& level) {
    if (!mGubbo) {
        mGubbo = mGround.add(std::make_unique<MapSprite>(kBurrow, Vector2(), "GubboOnMap.sprite", "1"));
        mGubbo->setLayer(kLayer);
        mGubbo->setLocalScale(kScale);
        auto duck = std::make_unique<Widget_PushButton>(kDuck, kDuckPlace, kDuckSize);
        duck->clipToBounds = false;
        duck->silent = true;   // the duck has its own sound
        duck->setLayer(kLayer + 1);
        // As a child of Gubbo, the duck shrinks, moves and grows with him in makeWayTo().
        mGround.getWidgets().addWidget(std::move(duck), 1, *mGubbo);
        mGround.getWidgets().getActions().play("DuckWaits");
        // showDuck() finds the duck by its id, so the widget manager must have it by now.
        showDuck();
    }
    mGubbo->setLocalPosition(_placeAt(level));
}

SharedPtr<IAction> MapGubbo::makeWayTo(const LevelPlacementRecord& level) {
    const Vector2 place = _placeAt(level);
    if (!mGubbo || mGubbo->getLocalPosition2D() == place)
        return nullptr;
    constexpr float kSeconds = 0.25f;
    auto way = std::make_shared<ActionSequence>();
    way->add<Action_NodeScaleTo>(*mGubbo, Vector2(0, 0), kSeconds, true);
    // The move takes no time and comes while the scale is zero, so he isn't seen sliding across
    // the map.
    way->add<Action_NodeLerpTo>(*mGubbo, place, 0.f);
    way->add<Action_NodeScaleTo>(*mGubbo, kScale, kSeconds, true);
    way->add<Action_Bounce>(*mGubbo, 2 * kSeconds, 0.6f);
    return way;
}

}
