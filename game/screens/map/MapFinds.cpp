/*
 * Places pictures of the collectibles from the location's levels on the map, and animates those
 * unlocked since they were last shown. build() reads the game database and fills mThings, on which
 * findThing() and takeReveal() rely, so it has to run first. Whether a thing is new depends on the
 * columns Unlocked and Animated of the collectible table. build() hides new things, and the action
 * from takeReveal() makes them visible.
 */
#include "game/screens/map/MapFinds.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/Action_BroadcastMessage.h"
#include "engine/actions/Action_Callback.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/data/DatabaseManager.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "engine/ui/actions/Action_WidgetFadeByCurve.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/screens/map/Action_Bounce.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kSide = 84 / 1280.0f;   // as a fraction of the screen's height; used if the table has no size
constexpr int kLayer = 12, kInFrontOfLevels = 20;

// Keeps the stored height and multiplies the width by the aspect ratio: 100 by 100 with a ratio of
// 3 to 2 becomes 150 by 100.
Vector2 sizeOf(Vector2 stored, Vector2 ratio) {
    if (stored.x <= 0 || stored.y <= 0)
        return Vector2(kSide, kSide) * screenMetrics().size.y;
    return ratio.y > 0 ? Vector2(stored.x * ratio.x / ratio.y, stored.y) : stored;
}

Property& progressOf(int thing, const char* column) {
    return DataTableManager::getInstance()->getCollectibleRow(thing).getColumn(column);
}

}

void MapFinds::build() {
    const Vector2 screen = mGround.getWidgets().getScreenSize();
    for (const LevelPlacementRecord& level : mLocation.levels)
        for (DatabaseIterator row(
                 kGameDatabase,
                 "SELECT CollectibleID, Texture, SilhouetteTexture, MapPosition, Size, Layer,"
                 " AspectRatio, ParallaxValue FROM CollectibleInfo WHERE LevelID = ? ORDER BY CollectibleID",
                 {level.id});
             row.next();) {
            // The number of entries gives the next id, which works because each pass adds exactly
            // one. After 99 things, the rest are left out.
            const int id = kFirstId + int(mThings.size());
            if (id > kLastId)
                return;
            const int thing = row.getIntAtIndex(0);
            const std::string picture = row.getStringAtIndex(progressOf(thing, "Unlocked").asBool() ? 1 : 2);
            const auto pairAt = [&](int column) {
                return Property(row.getStringAtIndex(column)).asVector2();
            };
            const Vector2 place = GameSettings::placeOnMap(pairAt(3)) * screen;
            Widget* widget = mGround.add(
                std::make_unique<Widget_PushButton>(
                    id, place, sizeOf(pairAt(4) * screen, pairAt(6)),
                    TextureManager::getManager()->getTexture("/Fluvo/Textures/" + picture), false),
                1);
            widget->setLayer(row.getIntAtIndex(5) > 0 ? row.getIntAtIndex(5) : kLayer);
            if (const Vector2 parallax = pairAt(7); parallax != Vector2())
                mGround.addParallax(*widget, parallax);
            mThings[id] = {thing, widget, place, &level};
            // Until the action from takeReveal() shows it, there is neither an outline nor a
            // picture at its place.
            if (_isNew(mThings[id]) && !mLocation.isEdited)
                widget->setVisible(false);
        }
}

bool MapFinds::_isNew(const Thing& thing) const {
    return progressOf(thing.id, "Unlocked").asBool() && !progressOf(thing.id, "Animated").asBool();
}

int MapFinds::findThing(int widgetId) const {
    const auto found = mThings.find(widgetId);
    return found != mThings.end() ? found->second.id : -1;
}

MapFinds::Reveal MapFinds::takeReveal() {
    constexpr float kPopSeconds = 1, kFadeSeconds = 0.33f, kWaySeconds = 0.9f;
    const auto grow = CurveManager::getManager()->getCurve("/Fluvo/Curves/zero_to_one_with_bounce.xml");
    const auto fade = CurveManager::getManager()->getCurve("/Fluvo/Curves/ease_in_out.xml");
    Reveal reveal;
    auto all = std::make_shared<ActionSequence>();
    for (const auto& [id, thing] : mThings) {
        if (!_isNew(thing))
            continue;
        // Saved before anything moves, so an animation that is cut short isn't repeated, and a
        // second call finds nothing new.
        progressOf(thing.id, "Animated") = true;
        DataTableManager::getInstance()->getCollectibleRow(thing.id).save();
        ++reveal.count;
        // Runs only when the sequence gets here, so a thing stays hidden until the one before it
        // has landed.
        all->add<Action_Callback>([widget = thing.widget, from = mLocation.placeOf(*thing.level)] {
            widget->setLocalPosition(from);
            widget->setLayer(kInFrontOfLevels);
            widget->setVisible(true);
        });
        // Growing takes 1 second and the way 0.9, which keeps each thing within kSeconds.
        auto pop = std::make_shared<ActionConcurrent>();
        pop->add<Action_NodeScaleByCurve>(*thing.widget, grow, 1.0f, kPopSeconds);
        pop->add<Action_WidgetFadeByCurve>(*thing.widget, fade, kFadeSeconds);
        all->addAction(pop);
        all->add<Action_NodeLerpTo>(*thing.widget, thing.place, kWaySeconds);
        // The layer is read now, before the callback above has raised it, so this restores the one
        // from build().
        all->add<Action_Callback>(
            [widget = thing.widget, layer = thing.widget->getLayer()] { widget->setLayer(layer); });
        all->add<Action_BroadcastMessage>(kGameMessages, Messages::kFindArrives);
    }
    // Without new things, the action stays null.
    if (reveal.count > 0)
        reveal.action = all;
    return reveal;
}

}
