/*
 * Builds the widgets of a map from a document, and remembers which widget shows which entry. The
 * constructor does this once: it turns the document into text, reads that as a location, builds
 * the widgets, and then fills mParts and mWaters for the later queries. Callers give places on the
 * ground, but the boxes of widgets are on the screen, so the queries convert between the two.
 * move() shifts only a widget and leaves the document as it is.
 */
#include "game/editors/EditedMap.h"

#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/ui/WidgetHelper.h"
#include "game/data/progress/Gates.h"

#include <algorithm>
#include <string_view>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kWindow = 2;   // the widget that contains the map

MapLocation readMap(const std::string& name, bool isNight, const LocationDocument& document) {
    GateManager::getInstancePtr()->reload();
    MapLocation location;
    location.name = name;
    location.isExpert = isNight;
    location.isEdited = true;
    // The location is read from the document's text and not from a saved file, so the map also
    // shows unsaved changes.
    location.load(readLocationText(name, document.write().write()));
    return location;
}

// Loads the layout, which has the templates of levels and gates, and hides its buttons and counters.
WidgetManager& withLayout(WidgetManager& widgets) {
    // This runs within the initializer of mGround, so the templates are loaded before MapGround
    // gets the widgets.
    WidgetHelper::loadWidgetsFromFile("/Fluvo/Data/SN_LocationMap.xml", widgets);
    for (Node* node = widgets.getRoot().getFirstChild(); node; node = node->getNextSibling())
        if (Widget* widget = node->asWidget(); widget && widget->getWidgetNameAsInt() != kWindow)
            widget->setVisible(false);
    return widgets;
}

// Returns the area in which the editor can select a widget. It is larger than very small or thin widgets.
AABB boxAround(const Widget& widget) {
    constexpr float kSmallest = 60;
    const AABB box = widget.getDrawRect();
    const Vector2 centre = box.centre(), half = box.size() / 2;
    const Vector2 wanted(std::max(half.x, kSmallest / 2), std::max(half.y, kSmallest / 2));
    // A widget of 100 by 10 has the halves 50 and 5. The second one is raised to 30, so the box is
    // 100 by 60 around the same centre.
    return {centre - wanted, centre + wanted};
}

}

// The order of the members matters: the location is read before the ground asks for its width, and
// the ground exists before the parts that are built on it.
EditedMap::EditedMap(const std::string& location, bool isNight, const LocationDocument& document)
    : mLocation(readMap(location, isNight, document)),
      mGround(withLayout(mWidgets), mLocation.content.getWidth()), mDecorations(mGround, mLocation),
      mGates(mGround, mLocation), mNodes(mGround, mLocation), mFilms(mGround, mLocation),
      mFinds(mGround, mLocation), mGubbo(mGround, mLocation) {
    mDecorations.build();
    mGates.build();
    mNodes.build();
    mFilms.build();
    mFinds.build();
    if (const LevelPlacementRecord* last = mLocation.getReached())
        mGubbo.waitAt(*last);

    // `entry` is an index into the document's section of the same name. A widget whose index is
    // past the end gets no part, and so can't be picked.
    for (const Decorations::Shown& shown : mDecorations.getShown())
        if (const auto entries = document.all(shown.section); shown.entry < entries.size())
            mParts.push_back(
                {entries[shown.entry], shown.widget, std::string_view(shown.section) == "Backgrounds"});
    // The game shows only as many water paths as there are levels. The editor also shows the others.
    for (int i = 0; i < int(mLocation.content.waterPaths.size()); ++i) {
        // The id ties a widget to the path with the same index. If the levels have made this
        // widget already, it is used again, and otherwise it is added here.
        const int id = LevelNodes::kFirstWater + i;
        auto* water = mWidgets.getWidget<MapPathObject>(id);
        if (!water) {
            water = mGround.add(std::make_unique<MapPathObject>(id));
            water->setPathPoints(mLocation.content.waterPaths[std::size_t(i)]);
            water->setLayer(LevelNodes::kWaterLayer);
        }
        water->flood();
        mWaters.push_back(water);
    }
}

void EditedMap::update(float dt, Vector2 centre) {
    mWidgets.update(dt);
    // The ground follows only the horizontal place. The vertical one takes effect in draw().
    mGround.jumpTo(centre.x);
    mGround.update(dt);
}

void EditedMap::draw(SpriteBatch& batch, Vector2 centre, Vector2 size) const {
    const Vector2 middle = mGround.toScreen(centre);
    // The negative height turns the vertical axis over.
    useWorldProjection(middle, {size.x, -size.y});
    batch.start();
    mGround.getWidgets().drawWithOffset(batch, Rect::around(middle, size), -1, -1);
    batch.flush();
}

const EditedMap::Entry* EditedMap::pick(Vector2 place, bool amongBackgrounds) const {
    const Part* best = nullptr;
    // With >=, the later of two widgets on the same layer wins.
    for (const Part& part : mParts)
        if (part.isBackground == amongBackgrounds && part.widget->isVisible() &&
            boxAround(*part.widget).contains(mGround.toScreen(place)) &&
            (!best || part.widget->getLayer() >= best->widget->getLayer()))
            best = &part;
    return best ? &best->entry : nullptr;
}

AABB EditedMap::boxOf(Entry entry) const {
    // If several widgets show the same entry, the first one counts, here and in layerOf() and
    // move().
    const auto part = std::ranges::find(mParts, entry, &Part::entry);
    if (part == mParts.end())
        return {};
    const AABB box = boxAround(*part->widget);
    return {mGround.toGround(box.min), mGround.toGround(box.max)};
}

int EditedMap::layerOf(Entry entry) const {
    const auto part = std::ranges::find(mParts, entry, &Part::entry);
    return part != mParts.end() ? part->widget->getLayer() : 0;
}

void EditedMap::move(Entry entry, Vector2 way) const {
    // The method can be const because it changes the widget behind the pointer, and not mParts.
    // Entries without a widget are ignored.
    if (const auto part = std::ranges::find(mParts, entry, &Part::entry); part != mParts.end())
        part->widget->translate(way);
}

int EditedMap::pickWater(Vector2 place) const {
    // Where paths overlap, the one with the highest number is found.
    for (int i = int(mWaters.size()) - 1; i >= 0; --i)
        if (mWaters[std::size_t(i)]->isOnWater(place))
            return i;
    return -1;
}

}
